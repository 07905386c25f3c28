/** The ladder of creator levels, and where the member stands on it. Answers come wrapped or not, and any may be missing. */
import type { CreatorDashboard, CreatorLevel, CreatorLevels, OwnCreatorLevel } from '@/api/modules/daren'
import { figureIn, isPlainObject, numberOf, recordOf, rowsOf, textOf, type Foreign, type PlainRecord } from '@/utils/fields'
import { textsOf, type KeyPart } from '@/utils/i18n'
import { groupedYuan } from '@/utils/money'
import { dashboardFigures } from '../figures/dashboard'

const say = textsOf('darenLevelPage')
/**
 * One of these keys inside `data` marks it as the record; without any, the outer object is read
 * even if it has a `data`.
 */
const WRAPPED = ['is_daren', 'basic_info', 'levels', 'level_info']

/** Some answers carry the record in their `data`. */
type Answer<T> = Foreign<T> | { data?: Foreign<T> } | undefined
function recordIn<T>(answer: Answer<T>): Foreign<T> {
  const record: PlainRecord = recordOf<unknown>(answer)
  const { data } = record
  return (isPlainObject(data) && WRAPPED.some((name) => name in data) ? data : record) as Foreign<T>
}
/** Undefined where an answer doesn't speak of it; "nothing" is a no. */
const switchIn = ({ withdraw_enabled, income }: Foreign<Pick<CreatorDashboard, 'withdraw_enabled' | 'income'>>) =>
  withdraw_enabled ?? (isPlainObject(income) && 'withdraw_enabled' in income ? (income.withdraw_enabled ?? false) : undefined)

/**
 * Gathered by readLadder from three answers; goalsOf compares the three counts with what the level
 * one step up requires.
 */
export interface Ladder {
  levels: CreatorLevel[]
  /** 0 for who is no creator. */
  level: number
  /**
   * More than a level above 0: one known from the dashboard alone also needs is_daren to be 1.
   */
  isCreator: boolean
  fans: number
  contents: number
  likes: number
  canWithdraw: boolean
}

/**
 * Anything but an object, null included, becomes undefined, because the defaults in goalsOf and
 * privilegesOf step in for undefined only.
 */
const numbersIn = (record: unknown) =>
  isPlainObject(record) ? Object.fromEntries(Object.entries(record).map(([name, value]) => [name, numberOf(value)])) : undefined

/**
 * Builds a new entry from the fields named here and drops the rest. Numbers sent as texts must be
 * converted, since privilegesOf compares with `=== 1` and "1" would fail.
 */
const levelOf = (entry: Foreign<CreatorLevel>): CreatorLevel => ({
  name: textOf(entry.name),
  description: textOf(entry.description),
  level: numberOf(entry.level),
  // Without a word on it, commission is paid once.
  commission_rate: numberOf(entry.commission_rate) || undefined,
  task_priority: numberOf(entry.task_priority),
  brand_cooperation: numberOf(entry.brand_cooperation),
  data_analysis: numberOf(entry.data_analysis),
  daily_withdraw_limit: numberOf(entry.daily_withdraw_limit),
  benefits: numbersIn(entry.benefits),
  requirements: numbersIn(entry.requirements),
})

/**
 * Missing numbers arrive here as 0, and places fill them: 0, 4 becomes 1, 4. Once a level 1 exists
 * the list stays as it is, or 0, 1 would end up with two entries numbered 1.
 */
function numbered(levels: CreatorLevel[]): CreatorLevel[] {
  if (levels.some(({ level }) => level === 1)) return levels
  return levels.map((entry, index) => ({ ...entry, level: entry.level || index + 1 }))
}

export function readLadder(
  levelsAnswer: Answer<CreatorLevels>,
  ownAnswer: Answer<OwnCreatorLevel>,
  dashboardAnswer: Answer<CreatorDashboard>,
): Ladder {
  const all = recordIn<CreatorLevels>(levelsAnswer)
  const ownRecord = recordIn<OwnCreatorLevel>(ownAnswer)
  const dashboard = recordIn<CreatorDashboard>(dashboardAnswer)
  const { levels } = all
  const { basic_info, content } = dashboard
  // These are the fallback: the dashboard's own fans_count and the content's publish_count come
  // before them below.
  const { fans = 0, contents = 0 } = dashboardFigures(dashboard)
  // The last answer that says whether money can be taken out decides.
  const switches = [all, ownRecord, dashboard].map(switchIn).filter((value) => value !== undefined)
  // A missing level turns into 0, and 0 falls through to the dashboard's level on the next line,
  // so an own answer of 0 never hides a known level.
  const ownLevel = numberOf(ownRecord.level)
  const knownLevel = ownLevel || numberOf(basic_info?.daren_level)
  return {
    levels: numbered(rowsOf(levels).map(levelOf)),
    level: knownLevel,
    isCreator: ownLevel > 0 || (knownLevel > 0 && numberOf(basic_info?.is_daren) === 1),
    // Levels may count in a way of their own.
    fans: figureIn(dashboard, 'fans_count') ?? fans,
    contents: figureIn(content, 'publish_count') ?? contents,
    likes: numberOf(content?.like_count),
    canWithdraw: switches.at(-1) === true,
  }
}

/** 15000 → 1.5w, 10000 → 1w, 1000 → 1k */
export function plainCount(count: number): string {
  const short = (value: number, sign: string) => `${value.toFixed(1).replace(/\.0$/, '')}${sign}`
  // The unit is picked before rounding, so 9999 gives 10k and not 1w. Below 1000 the number is
  // shown as it is.
  return count >= 10_000 ? short(count / 10_000, 'w') : count >= 1000 ? short(count / 1000, 'k') : String(count)
}

/**
 * Requirements of 0 or none are left out; if nothing remains, the joined text is empty and
 * openReached takes its place.
 */
export function requirementsText({ requirements }: CreatorLevel): string {
  const { min_fans = 0, min_content_count = 0, min_total_likes = 0 } = requirements ?? {}
  const parts = [
    min_fans > 0 && say('reqFan', { n: plainCount(min_fans) }),
    min_content_count > 0 && say('reqPost', { n: min_content_count }),
    min_total_likes > 0 && say('reqLike', { n: plainCount(min_total_likes) }),
  ].filter(Boolean)
  return parts.join(' · ') || say('openReached')
}

/**
 * Searches by number, not by place in the list, so a gap in the ladder gives undefined.
 */
export const levelAt = ({ levels }: Pick<Ladder, 'levels'>, number: number) => levels.find(({ level }) => Number(level) === number)

/** What is missing to the next level; nothing where there is none. */
export function goalsOf(ladder: Ladder) {
  // Just the very next number is tried. A next level without requirements ends like a missing one,
  // with no goals, while an empty requirements object gives three goals with a gap of 0.
  const needs = levelAt(ladder, ladder.level + 1)?.requirements
  if (!needs) return []
  return (
    [
      ['darenLevelPage.goalFan', needs.min_fans, ladder.fans],
      ['darenLevelPage.goalPost', needs.min_content_count, ladder.contents],
      ['darenLevelPage.goalLike', needs.min_total_likes, ladder.likes],
    ] as const
  ).map(([label, need = 0, have]) => ({ label, need, have, gap: Math.max(0, need - have) }))
}

/**
 * Counts goals met, not how near they are: a gap of 1 weighs as much as one of 5000. Two of three
 * give 67, and an empty list gives 0 instead of a division by zero.
 */
export const progressOf = (goals: { gap: number }[]) =>
  goals.length ? Math.round((goals.filter(({ gap }) => !gap).length / goals.length) * 100) : 0

export interface Privilege {
  icon: string
  name: string
  desc?: string
  value?: string
}

/** 5000 → "¥5,000", 99.5 → "¥99.50" */
const limitText = (yuan: number) => groupedYuan(yuan).replace(/\.00$/, '')

/**
 * Each condition that fails leaves a false in the list, which the filter at the end removes, so
 * the order stays fixed. Commission has no condition, hence the result is never empty.
 */
export function privilegesOf(level: CreatorLevel, canWithdraw: boolean): Privilege[] {
  // The default for benefits catches undefined but not null; levels from readLadder meet this, as
  // numbersIn has already replaced null.
  const { benefits = {}, commission_rate, task_priority = 0, daily_withdraw_limit = 0 } = level
  const named = (icon: string, key: KeyPart<'darenLevelPage', 'priv', 'Desc'>, value?: string): Privilege => ({
    icon,
    name: say(`priv${key}Name`),
    desc: say(`priv${key}Desc`),
    value,
  })
  const once = benefits.withdraw_limit ?? 0
  return [
    named('wallet-filled', 'Commission', `×${commission_rate ?? 1}`),
    task_priority > 1 && named('flag-filled', 'Priority'),
    canWithdraw && once > 0 && named('redo-filled', 'Quota', `${limitText(once)}${say('perWithdraw')}`),
    level.brand_cooperation === 1 && named('chatbubble-filled', 'Coop'),
    level.data_analysis === 1 && named('eye-filled', 'Data'),
    benefits.priority_support === 1 && named('hand-up-filled', 'Support'),
    benefits.marketing_support === 1 && named('fire-filled', 'Marketing'),
    canWithdraw &&
      daily_withdraw_limit > 0 && {
        icon: 'wallet',
        name: say('privDailyName'),
        value: limitText(daily_withdraw_limit),
      },
  ].filter((privilege): privilege is Privilege => !!privilege)
}
