/** Where a member stands on the ladder of levels, made of the server's two answers about it. */
import type { LevelRecord, UserLevelRecord } from '@/api/modules/level'
import { figureIn, isPlainObject, isYes, numberOf, recordOf, textOf, type Foreign } from '@/utils/fields'

export type LevelStatus = 'current' | 'completed' | 'locked'

/**
 * `requiredGrowth` is the same figure as `minGrowth`, and `id` falls back on `value`. `status` is
 * relative to the member for whom the ladder was read.
 */
export interface MemberLevelEntry {
  id: number
  value: number
  name: string
  minGrowth: number
  /** Null for the last level, which has no end. */
  maxGrowth: number | null
  requiredGrowth: number
  icon: string
  color: string
  exchangeRatio: number
  privilegeCount: number
  status: LevelStatus
}

/** What the server leaves out stays unknown. */
export interface MemberLevelMetrics {
  pointsBalance?: number
  growthValue: number
  experienceValue?: number
  creditScore?: number
  creditLevelText: string
}

/**
 * A null `nextMin` means that no next level is known, and `isMax` is then true.
 */
export interface MemberLevelSummary {
  levelValue: number
  levelName: string
  currentGrowth: number
  currentMin: number
  currentMax: number | null
  nextLevelValue: number
  nextLevelName: string
  nextMin: number | null
  /** Whole percent. */
  progress: number
  remaining: number
  isMax: boolean
  levels: MemberLevelEntry[]
  metrics: MemberLevelMetrics
}

/** Servers write "no upper bound" as a number that nobody reaches. */
export const ENDLESS_GROWTH = 99_999_999

/**
 * 0 and false count as present, so a bound of 0 that the server sends is kept and not replaced.
 */
const isPresent = (value: unknown) => value !== null && value !== undefined && value !== ''
export const firstPresent = (...values: unknown[]): unknown => values.find(isPresent)

/**
 * `Number` turns null and "" into 0, so these are sorted out first. "2000" gives 2000; "abc",
 * infinite and missing values give the fallback, which may be null where unknown must differ from
 * 0.
 */
export function toNumberOr<Fallback = number>(value: unknown, fallback: Fallback | number = 0): Fallback | number {
  const number = isPresent(value) ? Number(value) : Number.NaN
  return Number.isFinite(number) ? number : fallback
}

/**
 * 150 becomes 100, -40 becomes 0, and what isn't a number becomes 0.
 */
export const clampPercent = (value: unknown): number => Math.min(100, Math.max(0, Math.round(toNumberOr(value))))

/** Some answers come wrapped once more. */
type Wrapped<T> = T | { data?: T }
/**
 * Takes off one layer only. When `data` is null, missing or "", the answer itself comes back, so
 * an answer that was never wrapped passes through unchanged.
 */
export function unwrapData<T>(answer: Wrapped<T>): T {
  const rawAnswer: unknown = answer
  return (isPlainObject(rawAnswer) && isPresent(rawAnswer.data) ? rawAnswer.data : rawAnswer) as T
}

/** The number of the member's own level. */
export function levelValueIn(answer: Foreign<UserLevelRecord>): number {
  // The nested level is looked at before the flat fields of the answer.
  const current: Foreign<LevelRecord> = recordOf(answer.current_level)
  return numberOf(current.value, current.level, answer.current_level_value, answer.level)
}

type LevelRow = Foreign<LevelRecord> | null
/** The ladder alone, or under one of two names. */
type LevelList = LevelRow[] | { list?: LevelRow[]; levels?: LevelRow[] }

function levelRows(answer: Wrapped<LevelList>): LevelRow[] {
  const body = unwrapData(answer)
  const { list, levels } = recordOf(body) as { list?: LevelRow[]; levels?: LevelRow[] }
  // The first array wins, even an empty one: with `list: []` the rows under `levels` are not read.
  // Without any array the ladder is empty.
  return [body, list, levels].find((rows) => Array.isArray(rows)) ?? []
}

/**
 * Each row is kept, also a malformed one, and the result is sorted by level number. The status
 * comes from comparing each number with `levelValue`.
 */
function readLevels(answer: Wrapped<LevelList>, levelValue: number): MemberLevelEntry[] {
  return levelRows(answer)
    .map((row, index) => {
      // Null rows become empty records, so the reads below have something to read from.
      const level: Foreign<LevelRecord> = recordOf(row)
      // The fallback is the row's place in the server's order, before sorting: a second row
      // without a number becomes level 2.
      const value = toNumberOr(firstPresent(level.value, level.level, level.level_value), index + 1)
      const minGrowth = numberOf(level.min_growth, level.growth_min, level.min_points)
      const maxGrowth = numberOf(level.max_growth, level.growth_max, level.max_points)
      // When the member's level is 0, levels from 1 up are all locked.
      const status: LevelStatus = value === levelValue ? 'current' : value < levelValue ? 'completed' : 'locked'
      return {
        id: toNumberOr(level.id, value),
        value,
        name: textOf(level.name, level.level_name, `V${value}`),
        minGrowth,
        maxGrowth: maxGrowth > 0 && maxGrowth < ENDLESS_GROWTH ? maxGrowth : null,
        requiredGrowth: minGrowth,
        icon: textOf(level.icon),
        color: textOf(level.color),
        exchangeRatio: numberOf(level.exchange_ratio, level.exchangeRate),
        privilegeCount: Object.keys(level.privileges ?? {}).length,
        status,
      }
    })
    .sort((a, b) => a.value - b.value)
}

/** Never fails: what is missing or malformed has a number or a name to stand in for it. */
export function buildMemberLevelSummary(
  levelAnswer: Wrapped<Foreign<UserLevelRecord>> = {},
  levelsAnswer: Wrapped<LevelList> = [],
): MemberLevelSummary {
  // Both the outer answer and `current_level` may be missing, and empty records let the rest run
  // without checks.
  const answer: Foreign<UserLevelRecord> = recordOf(unwrapData(levelAnswer))
  const current: Foreign<LevelRecord> = recordOf(answer.current_level)
  const next = recordOf(answer.next_level)
  const levelValue = levelValueIn(answer)
  const levels = readLevels(levelsAnswer, levelValue)
  // Undefined when the ladder lacks the member's level. Fields then come from the level's own
  // answer or from the fallbacks.
  const entry = levels.find(({ value }) => value === levelValue)
  // With the usual fallback of 0, a missing next level would match a ladder row numbered 0; -1
  // stands for none.
  const nextEntry = levels.find(({ value }) => value === toNumberOr(next.value, -1))

  const currentGrowth = toNumberOr(answer.current_growth)
  const currentMin = numberOf(current.growth_min, entry?.minGrowth)
  // Null and not 0, because a missing threshold has to be told apart from one at zero.
  const nextMin = toNumberOr(firstPresent(next.growth_min, nextEntry?.minGrowth), null)
  // Negative figures count as 0 in the arithmetic, while the summary still reports them as they
  // came.
  const [grown, from] = [Math.max(0, currentGrowth), Math.max(0, currentMin)]
  // Past this test `nextMin` lies above `from`, so the division below cannot be by zero.
  const isTop = nextMin === null || nextMin <= from
  // From 1000 to 3000, growth of 1500 gives 500 / 2000, so 25 percent and 1500 remaining.
  const computed = isTop
    ? { progress: 100, remaining: 0 }
    : { progress: clampPercent(((grown - from) / (nextMin - from)) * 100), remaining: Math.max(0, nextMin - grown) }

  const metrics = recordOf(answer.metrics)
  // The member's own answer goes before the ladder, and the ladder before made-up names. The
  // server's progress and remainder also go before the computed ones, except that at the top the
  // progress is 100.
  return {
    levelValue,
    levelName: textOf(current.name, entry?.name, answer.level_name, `V${levelValue || 1}`),
    currentGrowth,
    currentMin,
    currentMax: toNumberOr(firstPresent(current.growth_max, entry?.maxGrowth), null),
    nextLevelValue: toNumberOr(next.value),
    nextLevelName: textOf(next.name, nextEntry?.name),
    nextMin,
    progress: isTop ? 100 : clampPercent(answer.upgrade_progress ?? computed.progress),
    remaining: Math.max(0, toNumberOr(firstPresent(answer.upgrade_remaining, next.need_growth), computed.remaining)),
    isMax: isYes(answer.is_max_level) || isTop,
    levels,
    metrics: {
      pointsBalance: figureIn(metrics, 'points_balance', 'pointsBalance'),
      growthValue: toNumberOr(firstPresent(metrics.growth_value, metrics.growthValue), currentGrowth),
      experienceValue: figureIn(metrics, 'experience_value', 'experienceValue'),
      creditScore: figureIn(metrics, 'credit_score', 'creditScore'),
      creditLevelText: textOf(metrics.credit_level_text, metrics.creditLevelText),
    },
  }
}

/** What the growth is counted against: "2,360 / 5,000". */
export const levelDisplayTarget = ({ isMax, currentGrowth, currentMax, nextMin }: MemberLevelSummary): number =>
  isMax ? currentGrowth : (currentMax ?? nextMin ?? currentGrowth)

/** How much of what any level offers the member's own one has. */
export const countPrivileges = (levels: MemberLevelEntry[]) => ({
  unlocked: levels.find(({ status }) => status === 'current')?.privilegeCount ?? 0,
  total: Math.max(0, ...levels.map(({ privilegeCount }) => privilegeCount)),
})
