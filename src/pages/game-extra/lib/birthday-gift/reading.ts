/** What a birthday unwraps to. The server tells it; what it leaves out, chance fills in. */
import type { BirthdayFortune } from '@/api/modules/game'
import { inOwnWords } from '@/components/game/fortune/own-words'
import { hasOwn, type Foreign } from '@/utils/fields'
import {
  BIRTHDAY_COLOURS,
  BIRTHDAY_ELEMENTS,
  BIRTHDAY_FLOWERS,
  BIRTHDAY_STONES,
  BIRTHDAY_TITLES,
  type Names,
} from '@/game-kit/birthday/gifts'
import type { Random } from '@/game-kit/rules/random'
import { t } from '@/utils/i18n'

export interface BirthdayReading {
  iconKey: string
  title: string
  element: string
  desc: string
  luckyColors: string[]
  luckyStone: string
  luckyFlower: string
  luckyNumbers: string[]
  points: number
}

const ICONS = ['gift', 'balloon', 'celebrate', 'confetti', 'hearts']
const USUAL_COLOURS = ['#E8463A', '#EDAA45', '#4B3FE3']

const textOf = (...values: unknown[]): string => String(values.find((value) => value !== undefined && value !== null && value !== '') ?? '')

function luckyColour(value: unknown): string {
  const name = typeof value === 'string' ? value : textOf((value as { name?: unknown } | undefined)?.name)
  return hasOwn(BIRTHDAY_COLOURS, name) ? BIRTHDAY_COLOURS[name]! : name
}

export function normalizeBirthdayReading(answer?: Foreign<BirthdayFortune> | null, random: Random = Math.random): BirthdayReading {
  const toldFortune = answer ?? {}
  const pick = (list: string[]) => list[Math.floor(random() * list.length)]!
  const oneOf = (names: Names) => pick(Object.keys(names))
  const element = textOf(toldFortune.element) || oneOf(BIRTHDAY_ELEMENTS)
  const numbers = Array.isArray(toldFortune.luckyNumbers)
    ? (toldFortune.luckyNumbers as unknown[])
    : [textOf(toldFortune.lucky_number, toldFortune.luckyNumber)]
  return {
    iconKey: textOf(toldFortune.iconKey) || pick(ICONS),
    title: textOf(toldFortune.title, toldFortune.zodiac) || oneOf(BIRTHDAY_TITLES),
    element,
    desc:
      textOf(toldFortune.desc, toldFortune.blessing, toldFortune.content) ||
      t('gameBirthdayGiftPage.usualDesc', { element: inOwnWords(BIRTHDAY_ELEMENTS, element) }),
    luckyColors:
      Array.isArray(toldFortune.luckyColors) && toldFortune.luckyColors.length
        ? toldFortune.luckyColors.map(String)
        : [luckyColour(toldFortune.lucky_color), ...USUAL_COLOURS].filter(Boolean),
    luckyStone: textOf(toldFortune.luckyStone, toldFortune.lucky_stone) || oneOf(BIRTHDAY_STONES),
    luckyFlower: textOf(toldFortune.luckyFlower, toldFortune.lucky_flower) || oneOf(BIRTHDAY_FLOWERS),
    luckyNumbers: numbers.map((number) => textOf(number)).filter(Boolean),
    points: Number(toldFortune.points) || 0,
  }
}

const BANNERS: Record<string, string> = {
  木: '#15A877, #00B983',
  火: '#E8463A, #FF6B45',
  土: '#EDAA45, #F2A90C',
  金: '#F2A90C, #FFD700',
}
export const bannerOf = (element: string): string => `linear-gradient(135deg, ${BANNERS[element] ?? '#4B3FE3, #6A6FFF'})`
