/** The luck of a day in five levels. Where the server has none, chance picks one. */
import type { DailyFortune } from '@/api/modules/game'
import type { Random } from '@/game-kit/rules/random'
import { hasOwn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { isOneOf, keysOf } from '@/utils/tables'

const say = textsOf('fortuneTodayPage')

export const FORTUNE_LEVEL_ICONS = {
  daji: 'star-filled',
  ji: 'star',
  ping: 'star-filled',
  xiong: 'cloud-download',
  daxiong: 'fire-filled',
} as const
const LEVELS = keysOf(FORTUNE_LEVEL_ICONS)
export const levelIcon = (level: string): string => (isOneOf(LEVELS, level) ? FORTUNE_LEVEL_ICONS[level] : 'eye')

/** The sky of such a day. A level that only the server knows has a plain one. */
export const skyOf = (level: string): string =>
  resolveImageUrl(`/static/images/fortune/sky_${hasOwn(FORTUNE_LEVEL_ICONS, level) ? level : 'ping'}.png`)

export function drawLocally(random: Random): DailyFortune {
  const level = LEVELS[Math.floor(random() * LEVELS.length)]!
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
