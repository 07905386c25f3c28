/** Eight characters of birth, drawn for fun: chance decides, not the day. */
import type { Random } from '@/game-kit/rules/random'

/** Each character with its element. */
const STEMS = ['甲木', '乙木', '丙火', '丁火', '戊土', '己土', '庚金', '辛金', '壬水', '癸水']
const BRANCHES = ['子水', '丑土', '寅木', '卯木', '辰土', '巳火', '午火', '未土', '申金', '酉金', '戌土', '亥水']

/**
 * The form keeps the chosen label itself, found by its index here, so the order must match the
 * picker's.
 */
export const HOURS = [
  '子时 (23:00-01:00)',
  '丑时 (01:00-03:00)',
  '寅时 (03:00-05:00)',
  '卯时 (05:00-07:00)',
  '辰时 (07:00-09:00)',
  '巳时 (09:00-11:00)',
  '午时 (11:00-13:00)',
  '未时 (13:00-15:00)',
  '申时 (15:00-17:00)',
  '酉时 (17:00-19:00)',
  '戌时 (19:00-21:00)',
  '亥时 (21:00-23:00)',
]

export interface Pillar {
  gan: string
  zhi: string
  /** The element of the stem, then that of the branch. */
  wuxing: string
}
export const PILLARS = ['year', 'month', 'day', 'hour'] as const
export type Chart = Record<(typeof PILLARS)[number], Pillar> & { dayMaster: string; dayMasterWuxing: string }

/**
 * Chance must lie in [0, 1) and the list must hold something; otherwise the result is undefined
 * despite the type.
 */
const pick = <T,>(list: readonly T[], random: Random): T => list[Math.floor(random() * list.length)]!

/**
 * Taking a string apart yields its characters, so '甲木' gives the stem 甲 and the element 木. Stem
 * and branch are drawn independently, which allows all 120 pairs.
 */
function drawPillar(random: Random): Pillar {
  const [gan = '', ofGan = ''] = pick(STEMS, random)
  const [zhi = '', ofZhi = ''] = pick(BRANCHES, random)
  return { gan, zhi, wuxing: ofGan + ofZhi }
}

/**
 * The day master is the stem of the day, and its element is the first character of that pillar's
 * wuxing: '木水' becomes '木命'.
 */
export function drawChart(random: Random): Chart {
  const [year, month, day, hour] = [drawPillar(random), drawPillar(random), drawPillar(random), drawPillar(random)]
  return { year, month, day, hour, dayMaster: day.gan, dayMasterWuxing: `${day.wuxing[0]}命` }
}

export const ELEMENTS = [
  { name: '金', color: '#C0C0C0' },
  { name: '木', color: '#15A877' },
  { name: '水', color: '#2D9CDB' },
  { name: '火', color: '#E8463A' },
  { name: '土', color: '#EDAA45' },
]
/**
 * Splitting at a name gives one part more than it occurs: '木水木水木水木水' falls into five parts at 木,
 * so the count is 4. An absent element stays in the list with 0.
 */
export function countElements(chart: Chart) {
  const all = PILLARS.map((pillar) => chart[pillar].wuxing).join('')
  return ELEMENTS.map(({ name, color }) => ({ name, color, count: all.split(name).length - 1 }))
}

export const ASPECTS = ['wealth', 'love', 'career', 'health'] as const
/** Stars, and which of its four sentences. */
export type Ratings = Record<(typeof ASPECTS)[number], { stars: number; words: 0 | 1 | 2 | 3 }>

/**
 * Stand until the first reading replaces them.
 */
export const FIRST_RATINGS: Ratings = {
  wealth: { stars: 4, words: 0 },
  love: { stars: 4, words: 0 },
  career: { stars: 3, words: 0 },
  health: { stars: 4, words: 0 },
}
/**
 * Gives 3, 4 or 5 stars: chance of 0.5 makes 3 + 1 = 4.
 */
const rate = (random: Random) => ({ stars: 3 + Math.floor(random() * 3), words: pick([0, 1, 2, 3] as const, random) })
export const drawRatings = (random: Random): Ratings => ({
  wealth: rate(random),
  love: rate(random),
  career: rate(random),
  health: rate(random),
})

export const LUCKY_COLOURS = [
  { key: 'red', code: '#E8463A' },
  { key: 'purple', code: '#4B3FE3' },
] as const
