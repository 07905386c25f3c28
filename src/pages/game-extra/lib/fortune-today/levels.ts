/** The luck of a day in five levels. Where the server has none, chance picks one. */
import type { DailyFortune } from '@/api/modules/game'
import type { Random } from '@/game-kit/rules/random'
import { hasOwn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'

const say = textsOf('fortuneTodayPage')

export const FORTUNE_LEVEL_ICONS: Record<string, string> = {
  daji: 'star-filled',
  ji: 'star',
  ping: 'star-filled',
  xiong: 'cloud-download',
  daxiong: 'fire-filled',
}
export const levelIcon = (level: string): string => (hasOwn(FORTUNE_LEVEL_ICONS, level) ? FORTUNE_LEVEL_ICONS[level]! : 'eye')

/** The sky of such a day. A level that only the server knows has a plain one. */
export const skyOf = (level: string): string =>
  resolveImageUrl(`/static/images/fortune/sky_${hasOwn(FORTUNE_LEVEL_ICONS, level) ? level : 'ping'}.png`)

export function drawLocally(random: Random): DailyFortune {
  const levels = Object.keys(FORTUNE_LEVEL_ICONS)
  const level = levels[Math.floor(random() * levels.length)]!
  const stars = () => 3 + Math.floor(random() * 3)
  return {
    level,
    level_name: say(level),
    name: say('todayName'),
    desc: say(`${level}Desc`),
    love_stars: stars(),
    career_stars: stars(),
    wealth_stars: stars(),
    health_stars: stars(),
  }
}
