/** Who follows a creator: the server's figures take the place of samples, part by part. */
import type { CreatorStatistics } from '@/api/modules/daren'
import { numberOf, recordOf, rowsOf, textOf, type PlainRecord } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'

export type Audience = Required<Omit<CreatorStatistics, 'fans_list'>>
type Figure = keyof Audience['profile']
/** What may be known of an audience; each of its headline figures stands for itself. */
export type AudiencePart = Exclude<keyof Audience, 'profile'> | Figure

const FIGURES: Figure[] = ['totalFans', 'monthGrowth', 'weekNew', 'activeRate', 'interactionAvg']
const LISTS: (keyof Audience & AudiencePart)[] = ['age', 'region', 'tags', 'activeHours', 'weekTrend', 'monthTrend', 'active_fans']

/** Bars compare their values. */
const counted = (rows: unknown) => rowsOf(rows as PlainRecord[]).map((row) => ({ ...row, value: numberOf(row.value) }))

const isTold = (value: unknown) => value !== undefined && value !== null

/** Who is not the one is the other. */
function genderIn(value: unknown): Audience['gender'] | undefined {
  const { female, male }: PlainRecord = recordOf(value)
  if (!isTold(female) && !isTold(male)) return undefined
  return {
    female: isTold(female) ? numberOf(female) : 100 - numberOf(male),
    male: isTold(male) ? numberOf(male) : 100 - numberOf(female),
  }
}

/** `real` names the parts that the answer had. */
export function mergeAudience(shown: Audience, answer: PlainRecord): { audience: Audience; real: AudiencePart[] } {
  const profile: PlainRecord = recordOf(answer.profile)
  const figures = FIGURES.filter((figure) => isTold(profile[figure]))
  const gender = genderIn(answer.gender)
  const lists = LISTS.filter((part) => Array.isArray(answer[part]))
  const isDated = isTold(answer.updateTime)
  return {
    audience: {
      ...shown,
      ...Object.fromEntries(lists.map((part) => [part, counted(answer[part])])),
      updateTime: isDated ? textOf(answer.updateTime) : shown.updateTime,
      profile: { ...shown.profile, ...Object.fromEntries(figures.map((figure) => [figure, numberOf(profile[figure])])) },
      gender: gender ?? shown.gender,
    },
    real: [...figures, ...(gender ? (['gender'] as const) : []), ...lists, ...(isDated ? (['updateTime'] as const) : [])],
  }
}

/** Of equal bands the earlier one; empty where there is none. */
export function mainAge(age: Audience['age']): string {
  const most = Math.max(0, ...age.map(({ value }) => value))
  return (most && age.find(({ value }) => value === most)?.label) || ''
}

export const sumOf = (points: { value: number }[]) => points.reduce((sum, { value }) => sum + numberOf(value), 0)

/** Regions come as weights, and show as per cent of them all. */
export function regionShares(region: Audience['region']): Audience['region'] {
  const all = sumOf(region) || 1
  return region.map(({ name, value }) => ({ name, value: Math.round((value / all) * 100) }))
}

/** In per cent with one decimal; nobody can say how fast nothing grows. */
export const growthRate = (grown: number, total = 0): string => (total ? ((grown / total) * 100).toFixed(1) : '')

const SHADES: [from: number, to: number, shade: number][] = [
  [20, 22, 1],
  [18, 19, 0.76],
  [12, 13, 0.76],
  [14, 17, 0.56],
  [7, 11, 0.4],
]
/** Evenings are darkest, nights lightest. */
export const shadeOf = (hour: number): number => SHADES.find(([from, to]) => hour >= from && hour <= to)?.[2] ?? 0.24

const TINTS = ['sand', 'pond', 'sky', 'clay', 'plum', 'moss']
const SIZES = [32, 30, 28, 28, 26, 26, 24, 24, 22, 22]

/** The look that a tag brings, or the one of its place. */
export const tagStyle = ({ size, padding, bgColor, textColor }: Audience['tags'][number], index: number): string => {
  const letters = size ?? SIZES[index] ?? 22
  const ground = bgColor ?? `var(--still-${TINTS[index % TINTS.length]})`
  return `font-size:${letters}rpx;padding:${(padding ?? letters - 8) / 2}rpx ${padding ?? letters - 8}rpx;background:${ground};color:${textColor ?? 'var(--theme-text)'}`
}

const words = (key: TextKeys['darenFansPage']) => t(`darenFansPage.${key}`).split('|')
const points = (labels: string[], values: number[]) => values.map((value, i) => ({ label: labels[i] ?? '', value }))

/** What an audience may look like, for whoever cannot see their own yet. */
export const sampleAudience = (): Audience => ({
  profile: { totalFans: 12568, monthGrowth: 2356, weekNew: 856, activeRate: 68, interactionAvg: 128 },
  gender: { female: 65, male: 35 },
  age: points(words('sampleAges'), [8, 28, 42, 15, 7]),
  region: [58, 22, 12, 8, 20].map((value, i) => ({ name: words('sampleCities')[i]!, value })),
  tags: [85, 72, 68, 65, 55, 52, 45, 42, 38, 35].map((value, i) => ({ name: words('sampleTags')[i]!, value })),
  activeHours: [12, 8, 5, 4, 3, 5, 12, 25, 38, 42, 48, 60, 72, 65, 50, 46, 48, 55, 68, 78, 92, 100, 75, 36].map((value, hour) => ({
    hour,
    value,
  })),
  weekTrend: points(words('weekdays'), [45, 52, 38, 65, 78, 95, 82]),
  monthTrend: points(words('weeks'), [120, 156, 189, 235]),
  updateTime: t('darenFansPage.sampleTime'),
  active_fans: [],
})

/** The same for the page of plain statistics. */
export const sampleStatistics = (): Audience => ({
  ...sampleAudience(),
  gender: { male: 42, female: 58 },
  age: points(['18-24', '25-34', '35-44', '45+'], [35, 40, 18, 7]),
  region: [25, 18, 15, 12, 10, 20].map((value, i) => ({ name: words('sampleProvinces')[i]!, value })),
  weekTrend: points(words('weekdays'), [120, 180, 150, 220, 260, 200, 310]),
  active_fans: [128, 96, 85, 72, 68].map((interactions, i) => ({
    id: -i - 1,
    nickname: words('sampleNames')[i]!,
    interactions,
    points: interactions * 20,
  })),
})
