/** What each member level gives, as the server keeps it, put into words. */
import type { LevelPrivilegeSet, LevelRecord } from '@/api/modules/level'
import type { WithdrawRule } from '@/api/modules/wallet'
import { figureIn, isNo, isPlainObject, numberIn, textOf, type Foreign } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { getLocale, t, textsOf, type TextKeys } from '@/utils/i18n'
import { ENDLESS_GROWTH, toNumberOr, unwrapData } from './member-level'

export interface LevelTabRecord {
  level: number
  name: string
  min_points: number
  max_points: number
  description: string
  badge_color: string
  integral_rate: number
  exchange_ratio: number
  privileges: LevelPrivilegeSet
}

export interface PrivilegeItem {
  name: string
  desc: string
  value: string
  isOpen: boolean
}

export interface PrivilegeSection {
  title: string
  items: PrivilegeItem[]
  /** What stands there when the level has nothing of the kind. */
  emptyText: string
}

const word = textsOf('levelPrivilegesPage')

/** The number of a level, under whichever name it comes. */
export const levelNumberIn = (level: Foreign<LevelRecord>) => toNumberOr(level.level ?? level.level_value ?? level.value)

/**
 * A row may name the same thing in several ways. A row whose number is missing ends as level 0,
 * for which `sectionsOf` gives no sections. Called with just a level, it makes a plain record with
 * rate 1, ratio 0.5 and no privileges.
 */
export const tabOf = (row: Foreign<LevelRecord>): LevelTabRecord => {
  // Read first because the name falls back on it: a nameless row of level 3 becomes "V3".
  const level = levelNumberIn(row)
  return {
    level,
    name: textOf(row.name, row.level_name, `V${level}`),
    min_points: numberIn(row, 'min_points', 'min_growth', 'growth_min'),
    max_points: numberIn(row, 'max_points', 'max_growth', 'growth_max'),
    description: String(row.description ?? ''),
    badge_color: String(row.badge_color ?? ''),
    integral_rate: toNumberOr(row.integral_rate, 1),
    exchange_ratio: toNumberOr(row.exchange_ratio, 0.5),
    privileges: isPlainObject(row.privileges) ? (row.privileges as LevelPrivilegeSet) : {},
  }
}

/**
 * Takes a bare array or an object with `list`, either of them also inside `data`. Any other answer
 * gives an empty list, and the server's order is kept.
 */
export function readTabs(answer: unknown): LevelTabRecord[] {
  const body = unwrapData(answer) as { list?: unknown } | undefined
  const rows = Array.isArray(body) ? body : Array.isArray(body?.list) ? body.list : []
  // `tabOf` reads fields straight from the row, so null and other non-objects have to go before it
  // runs.
  return rows.filter(isPlainObject).map(tabOf)
}

/**
 * `rulesByLevel` replaces these fields with the figures it reads, because `withdrawalItem`
 * compares them with 0.
 */
const RULE_FIGURES = ['min_integral', 'max_integral', 'daily_limit', 'fee_rate'] as const

/** Later rules take the place of earlier ones for the same level. Some servers write their figures as text. */
export const rulesByLevel = (rules: unknown): Map<number, WithdrawRule> =>
  new Map(
    (Array.isArray(rules) ? (rules as WithdrawRule[]) : [])
      .filter((rule) => rule?.vip_level !== undefined && rule.vip_level !== null)
      .map((rule) => [
        Number(rule.vip_level),
        { ...rule, ...Object.fromEntries(RULE_FIGURES.map((name) => [name, figureIn(rule, name)])) },
      ]),
  )

/**
 * `Number` drops a trailing ".0": 50000 by 10000 gives "5.0" and then "5万", while 12345 gives
 * "1.2万".
 */
const shorten = (amount: number, unit: number, sign: string) => `${Number((amount / unit).toFixed(1))}${sign}`

/** 50000 is "5万" to a Chinese reader and "50K" to others. */
export function formatShortAmount(amount: unknown): string {
  const number = toNumberOr(amount)
  // Missing, malformed and negative amounts all end here as "0".
  if (number <= 0) return '0'
  const [unit, sign] = getLocale() === 'zh-CN' ? ([10_000, '万'] as const) : ([1000, 'K'] as const)
  // Below the unit the amount is written in full. 1500 stays "1500" in zh-CN but becomes "1.5K"
  // elsewhere, and 9999 rounds up to "10K".
  return number >= unit ? shorten(number, unit, sign) : String(number)
}

/**
 * A maximum of 0, or one no higher than the minimum, counts as no end. From 5000 to 0 therefore
 * reads as 5000 to ∞.
 */
export const growthRange = ({ min_points, max_points }: LevelTabRecord) =>
  word('growthRange', {
    min: formatCount(min_points),
    // The last level has no end, however that is written.
    max: max_points > min_points && max_points < ENDLESS_GROWTH ? formatCount(max_points) : '∞',
  })

/** Says what the level means to this member. */
export function heroLine({ level, name, description }: LevelTabRecord, memberLevel: number): string {
  if (level === 0) return ''
  // Without a description the second half stands alone.
  if (level === memberLevel) return (description + word('heroAllRights')).replace(/^[，. ]+/, '')
  // Equal levels were dealt with above, so whatever isn't higher is a level the member has passed.
  if (memberLevel > 0) return word(level > memberLevel ? 'heroUpgrade' : 'heroHistory', { name })
  // With a member level of 0 there is nothing to compare with, so the description stands as it is.
  return description
}

/**
 * The amount of `service_level` is a grade and not a count, so it picks a text here. A grade
 * without an entry gets an empty description.
 */
const SERVICE_GRADES: Record<number, TextKeys['levelPrivilegesPage']> = { 1: 'svcOnline', 2: 'svcOnlineHuman', 3: 'svcButler' }

/**
 * An empty `desc` makes `sectionsOf` look the text up in `SERVICE_GRADES`. Without `value` the
 * item shows an empty value.
 */
type Words = [name: TextKeys['levelPrivilegesPage'], desc: TextKeys['levelPrivilegesPage'] | '', value?: (n: number) => string]
/**
 * Shown when the amount is above 0. The order here is the order on the page, and `FLAGS` follow
 * after these.
 */
const AMOUNTS: [keyof LevelPrivilegeSet, Words][] = [
  ['trial_monthly_quota', ['freeTrialName', 'freeTrialDesc', (n) => word('perMonthTimes', { n })]],
  ['ad_watch_daily_quota', ['adWatchQuotaName', 'adWatchQuotaDesc', (n) => word('perDayTimes', { n })]],
  ['service_level', ['serviceName', '']],
  ['birthday_integral', ['birthdayName', 'birthdayDesc', (n) => `+${n}`]],
  ['sign_bonus', ['signBonusName', 'signBonusDesc', (n) => word('plusPerDay', { n })]],
]
/**
 * Shown only when the privilege reads as exactly 1, so 1, "1" and true count, but 2 does not.
 */
const FLAGS: [keyof LevelPrivilegeSet, Words][] = [
  ['priority_service', ['priorityChannelName', 'priorityChannelDesc']],
  ['dedicated_service', ['dedicatedName', 'dedicatedDesc']],
  ['exclusive_product', ['exclusiveName', 'exclusiveDesc']],
  ['free_shipping', ['freeShippingName', 'freeShippingDesc']],
]

function withdrawalItem(rule: WithdrawRule | undefined, isOpen: boolean): PrivilegeItem {
  const name = word('wdName')
  if (!rule) return { name, desc: word('wdGenericDesc'), value: '', isOpen }
  // A rule that is switched off closes the item even for a member whose level would open it.
  if (isNo(rule.is_enabled)) return { name, desc: word('wdDisabledDesc'), value: word('wdNotOpen'), isOpen: false }
  const [min, max] = [formatShortAmount(rule.min_integral), formatShortAmount(rule.max_integral)]
  // With both bounds above 0 the text names both, and with the minimum alone it says "from". A
  // minimum that `isNo` accepts reads as unlimited; otherwise nothing is said about the range.
  const range =
    rule.min_integral > 0
      ? rule.max_integral > 0
        ? word('wdRangeBoth', { min, max })
        : word('wdRangeFrom', { min })
      : isNo(rule.min_integral)
        ? t('memberLevelsPage.unlimited')
        : ''
  // Each unknown part goes in as an empty string, so that it can be dropped below. "A ·  · B"
  // splits into "A", "" and "B" and is joined again as "A · B".
  const desc = word('wdDesc', {
    range,
    limit: rule.daily_limit > 0 ? word('wdDailyTimes', { n: rule.daily_limit }) : isNo(rule.daily_limit) ? word('wdTimesUnlimited') : '',
    fee: rule.fee_rate > 0 ? word('wdFee', { n: rule.fee_rate }) : '',
    svc: rule.service_time ?? '',
    arr: rule.arrival_desc ?? '',
    to: rule.pay_channel ? word('wdChannelTo') + rule.pay_channel : '',
  })
  // What a rule leaves out leaves no gap between its neighbours.
  return {
    name,
    desc: desc.split(' · ').filter(Boolean).join(' · '),
    value: rule.min_integral > 0 ? word('wdMinValue', { min }) : '',
    isOpen,
  }
}

/**
 * Here `isOpen` is the switch for withdrawals as a whole: false removes the section for every
 * level. `rules` is keyed by level number.
 */
export interface Withdrawals {
  isOpen: boolean
  rules: Map<number, WithdrawRule>
}

/**
 * Builds the growth, service and withdrawal groups in the order in which they are shown.
 * Everything is derived from the arguments, so a change of the member's level only needs another
 * call.
 */
export function sectionsOf(
  { level, integral_rate, exchange_ratio, privileges }: LevelTabRecord,
  memberLevel: number,
  withdrawals: Withdrawals,
): PrivilegeSection[] {
  if (level === 0) return []
  // A member of level 2 has levels 1 and 2 open and 3 closed. At member level 0 nothing is open.
  const isOpen = memberLevel > 0 && level <= memberLevel
  const item = (name: TextKeys['levelPrivilegesPage'], desc: string, value = ''): PrivilegeItem => ({
    name: word(name),
    desc,
    value,
    isOpen,
  })
  // `tabOf` lets a rate of 0 through, and here it counts as the base rate of 1.
  const rate = integral_rate || 1
  const rounds = toNumberOr(privileges.game_daily_play_limit)

  // The first two items are there at every level, the game quota only when it is above 0. Rounding
  // hides float remainders: 0.29 times 100 is 28.999999999999996 and shows as "29%".
  const growth = [
    rate > 1
      ? item('growthBonusName', word('growthBonusDescBoost'), word('growthBonusValue', { n: rate }))
      : item('growthBonusName', word('growthBonusDescBase'), word('basePointsValue')),
    item('exchangeCapName', word('exchangeCapDesc'), `${Math.round((exchange_ratio || 0.5) * 100)}%`),
    ...(rounds > 0 ? [item('gameDailyQuotaName', word('gameDailyQuotaDesc'), word('perDayTimes', { n: rounds }))] : []),
  ]
  // Amounts and flags are filtered by different tests but then take the same shape, so one mapping
  // can word them both.
  const services = [
    ...AMOUNTS.map(([key, words]) => ({ key, words, amount: toNumberOr(privileges[key]) })).filter(({ amount }) => amount > 0),
    ...FLAGS.map(([key, words]) => ({ key, words, amount: toNumberOr(privileges[key]) })).filter(({ amount }) => amount === 1),
  ].map(({ words: [name, desc, value], amount }) => {
    // Only an empty `desc` gets to the grades: a `service_level` of 2 gives `svcOnlineHuman`.
    const key = desc || SERVICE_GRADES[amount]
    return item(name, key ? word(key) : '', value?.(amount))
  })
  // Only the services can come out empty, so only they have a text for that case.
  return [
    { title: word('growthGroupTitle'), items: growth, emptyText: '' },
    { title: word('svcGroupTitle'), items: services, emptyText: word('svcEmptyText') },
    ...(withdrawals.isOpen
      ? [{ title: word('wdGroupTitle'), items: [withdrawalItem(withdrawals.rules.get(level), isOpen)], emptyText: '' }]
      : []),
  ]
}
