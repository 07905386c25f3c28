/** What the member centre shows, out of the server's five answers about a member. */
import type { PropLook, WornLooks } from '@/subjects/eggs/prop-kinds'
import type { LevelPrivilegeSet, MemberPrivilegeRecord, UserLevelRecord, LevelRecord } from '@/api/modules/level'
import type { UserProfile } from '@/api/modules/user'
import type { WithdrawRule } from '@/api/modules/wallet'
import { countOf, figureIn, isNo, isPlainObject, recordOf, textOf, type Foreign } from '@/utils/fields'
import { t, textsOf, type TextKeys } from '@/utils/i18n'
import { sayDay } from '@/utils/say-time'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { formatShortAmount } from './level-privileges'
import { clampPercent, ENDLESS_GROWTH, toNumberOr } from './member-level'

const say = textsOf('memberPage')
const sayOfMemberIndex = textsOf('memberIndexPage')

/**
 * The profile after both answers are merged, with fallbacks applied. A `current_level_value` of 0
 * means that no level is known, and `target_growth` is at least 1 when the answers give no target.
 */
export interface MemberCentreProfile {
  nickname: string
  avatar: string
  current_growth: number
  target_growth: number
  current_level_name: string
  current_level_value: number
  upgrade_progress: number
  upgrade_remaining: number
  is_verified: boolean
  avatar_frame_unlocked: boolean
  frame?: PropLook
  is_vip: boolean
  vip_ends_on: string
}

/** The level's own answer leads; the profile fills what it leaves empty. */
export function readProfile(levelAnswer: unknown, profileAnswer: unknown, now = serverNow()): MemberCentreProfile {
  // Both answers are taken as unknown and turned into records first, so a request that failed can
  // be passed as an empty object and still gives a full profile.
  const level: Foreign<UserLevelRecord> = recordOf(levelAnswer)
  const current: Foreign<LevelRecord> = recordOf(level.current_level)
  const next: Foreign<LevelRecord> = recordOf(level.next_level)
  const profile: Foreign<UserProfile> = recordOf(profileAnswer)
  // The profile may carry its level as an object in `current_level` or in `level_info`. Anything
  // but an object in the first sends the reading to the second.
  const knownLevel = isPlainObject(profile.current_level) ? profile.current_level : recordOf(profile.level_info)
  const vipEnd = textOf(profile.vip_expire_time)
  // Progress is the share of the way between the starts of two levels: with 2360 growth, a start
  // of 2000 and the next at 5000, it is 360 / 3000, or 12%. If the next start is not above the
  // current one, it stays 0, which also avoids dividing by zero. A progress sent by the server is
  // used instead, even when it is 0.
  const [growth, from, to] = [toNumberOr(level.current_growth), toNumberOr(current.growth_min), toNumberOr(next.growth_min)]
  // `??` lets a 0 or false from the level answer stand, so the profile fills in only what is null
  // or missing. Growth still needed falls back from `upgrade_remaining` to `need_growth` to the
  // difference, 5000 - 2360 = 2640, which is held at 0 once the target is passed. Only status 2
  // counts as verified. A flag, a VIP level above 0 or an end later than `now` each make a VIP
  // member; an end that cannot be parsed counts as 0 and so as past.
  return {
    nickname: textOf(level.nickname, profile.nickname),
    avatar: textOf(level.avatar, profile.avatar, profile.portrait),
    current_growth: growth,
    target_growth: countOf(current.growth_max, next.growth_min) || 1,
    current_level_name: textOf(current.name, level.level_name, profile.level_name, knownLevel.name, knownLevel.level_name),
    current_level_value: countOf(
      current.value,
      current.level,
      level.current_level_value,
      level.level,
      profile.user_level,
      profile.level,
      knownLevel.value,
      knownLevel.level,
    ),
    upgrade_progress: clampPercent(level.upgrade_progress ?? (to > from ? ((growth - from) / (to - from)) * 100 : 0)),
    upgrade_remaining: toNumberOr(
      level.upgrade_remaining ??
        next.need_growth ??
        Math.max(0, countOf(current.growth_max, next.growth_min) - toNumberOr(level.current_growth)),
    ),
    is_verified: toNumberOr(level.is_verified ?? profile.is_verified) === 2,
    avatar_frame_unlocked: !!(level.avatar_frame_unlocked ?? profile.avatar_frame_unlocked),
    frame: ((level.worn ?? profile.worn) as WornLooks | undefined)?.frame,
    is_vip: [true, 1].includes(profile.is_vip as never) || toNumberOr(profile.vip_level) > 0 || (parseServerTime(vipEnd) ?? 0) > now,
    vip_ends_on: vipEnd.slice(0, 10),
  }
}

/**
 * A row of the ladder with its texts ready to show. `level` is the key that joins it to the
 * member's own level and to the withdrawal rules.
 */
export interface LadderLevel {
  level: number
  name: string
  range: string
  icon: string
  isCurrent: boolean
  multiplier: string
  withdrawal: string
}

/** The terms on which a level takes gold eggs out, in one line. */
export function withdrawalBrief(rule: WithdrawRule | undefined): string {
  // No rule gives no line at all, while a disabled one says that withdrawals are closed.
  if (!rule) return ''
  if (isNo(rule.is_enabled)) return sayOfMemberIndex('wdClosed')
  const [min, max] = [formatShortAmount(rule.min_integral), formatShortAmount(rule.max_integral)]
  // The minimum decides first: without one, no range is named and a maximum is not mentioned.
  const range =
    rule.min_integral > 0 ? sayOfMemberIndex(rule.max_integral > 0 ? 'wdBoth' : 'wdFrom', { min, max }) : sayOfMemberIndex('wdAny')
  // Parts that do not apply are false and are filtered out before joining, so no separator is left
  // over. The fee is compared strictly with 0: a rule without a fee figure says nothing about fees
  // instead of promising that there are none.
  return [
    range,
    rule.daily_limit > 0 && sayOfMemberIndex('wdDaily', { n: rule.daily_limit }),
    rule.fee_rate > 0 ? sayOfMemberIndex('wdFee', { n: rule.fee_rate }) : rule.fee_rate === 0 && sayOfMemberIndex('wdFree'),
  ]
    .filter(Boolean)
    .join(' · ')
}

function rangeOf(level: Foreign<LevelRecord>): string {
  const [min, max] = [figureIn(level, 'min_points', 'min_growth', 'growth_min'), figureIn(level, 'max_points', 'max_growth', 'growth_max')]
  // A description written by the server replaces the computed range. Without one, both limits are
  // needed, as half a range is not shown.
  if (level.description || min === undefined || max === undefined) return textOf(level.description)
  // A maximum that is not above the minimum, such as 0, or that reaches `ENDLESS_GROWTH` marks an
  // open end: 5000 and 0 read as 5000 to ∞.
  return sayOfMemberIndex('range', { min, max: max > min && max < ENDLESS_GROWTH ? max : '∞' })
}

/** `multipliers` of the server are ready to show, by the names of the levels or in their order; without them they follow from the levels. */
export function readLadder(
  levelsAnswer: unknown,
  multipliers: UserLevelRecord['multipliers'],
  currentLevel: number,
  rules: Map<number, WithdrawRule>,
): LadderLevel[] {
  // The levels come either as a bare array or under `list`; anything else ends as an empty ladder.
  const rows = Array.isArray(levelsAnswer) ? levelsAnswer : recordOf(levelsAnswer).list
  const givenMultipliers = Array.isArray(multipliers) ? multipliers : []
  // Rows that are not objects are removed before numbering, so `index` counts the remaining
  // levels, and multipliers matched by position are matched against those. The server's order is
  // kept, and the functions that look for the next level rely on it to rise.
  return (Array.isArray(rows) ? rows : []).filter(isPlainObject).map((row: Foreign<LevelRecord>, index) => {
    const level = countOf(row.level, row.value, row.level_value)
    const name = textOf(row.name, row.level_name)
    const rate = toNumberOr(row.integral_rate, 1)
    // The name is tried first and the position second. The check on `name` keeps a nameless level
    // from matching a multiplier whose name is also empty.
    const ready = givenMultipliers.find((multiplier) => name && multiplier.name === name) ?? givenMultipliers[index]
    return {
      level,
      name: name || `V${level}`,
      range: rangeOf(row),
      icon: textOf(row.icon),
      isCurrent: level === currentLevel,
      multiplier: ready?.value ?? (rate > 1 ? `×${rate}` : t('levelPrivilegesPage.basePointsValue')),
      withdrawal: withdrawalBrief(rules.get(level)),
    }
  })
}

/** Servers name members without a level like this. */
const NO_LEVEL = '普通用户'

/**
 * A real name wins, from the profile or else from the current row of the ladder. The placeholder
 * name counts as none, so with level 3 the title is LV3, and only without a number is the member
 * called ordinary.
 */
export function levelTitle({ current_level_name, current_level_value }: MemberCentreProfile, ladder: LadderLevel[]): string {
  const current = ladder.find(({ isCurrent }) => isCurrent)
  const name = current_level_name.trim() || current?.name || ''
  if (name && name !== NO_LEVEL) return name
  const level = current_level_value || current?.level
  return level ? t('member.level', { n: level }) : t('member.ordinary')
}

/** The way up is only shown to members who have one. */
export function nextLevelName(level: Foreign<UserLevelRecord> | undefined, ladder: LadderLevel[]): string {
  const current = ladder.findIndex(({ isCurrent }) => isCurrent)
  // Without a current row the index is -1, and -1 + 1 would point at the first level; the check on
  // `current` prevents naming that as the next one.
  return textOf(recordOf(level?.next_level).name, current >= 0 && ladder[current + 1]?.name, say('nextLevel'))
}

/** An answer may leave out how much is missing: the levels themselves tell whether one lies ahead. */
export function hasNextLevel(level: Foreign<UserLevelRecord> | undefined, ladder: LadderLevel[]): boolean {
  const current = ladder.findIndex(({ isCurrent }) => isCurrent)
  // Any one sign is enough: growth still missing, a next level with at least one field, or a row
  // after the current one. An empty `next_level` object does not count, and neither does a ladder
  // on which no row is current.
  return (
    toNumberOr(level?.upgrade_remaining) > 0 ||
    Object.keys(recordOf(level?.next_level)).length > 0 ||
    (current >= 0 && current < ladder.length - 1)
  )
}

/** Leads to the shop on the member centre itself. */
export const MEMBER_SHOP = '__member_mall__'

/**
 * A card does one of two things: one with an `id` is claimed, one with a `link` leads somewhere.
 * `buildPrivilegeCards` never sets both.
 */
export interface MemberPrivilegeCard {
  key: string
  icon: string
  name: string
  desc: string
  cta: string
  /** Only on a card that is claimed. */
  id?: number
  link?: string
}

/**
 * Status 0 marks a privilege that can be claimed, as a number or as text. Null is ruled out
 * separately because `Number(null)` is 0; a missing status becomes NaN and fails the comparison.
 * Rows without an `id` are dropped, as a claim could not name them.
 */
export const claimableOf = (answer: unknown): MemberPrivilegeRecord[] => {
  const rows = Array.isArray(answer) ? answer : recordOf(answer).list
  return (Array.isArray(rows) ? (rows as MemberPrivilegeRecord[]) : []).filter(
    (row) => row?.id && (row.status as unknown) !== null && Number(row.status) === 0,
  )
}

export function buildPrivilegeCards(claimable: MemberPrivilegeRecord[], granted: LevelPrivilegeSet, level: number): MemberPrivilegeCard[] {
  const right = textsOf('levelPrivilegesPage')
  // Amounts become numbers up front, because the switches below are compared strictly with 1 and a
  // textual '1' would not match.
  const privileges: LevelPrivilegeSet = Object.fromEntries(Object.entries(granted).map(([name, amount]) => [name, toNumberOr(amount)]))
  const { trial_monthly_quota = 0, service_level = 0, birthday_integral = 0, sign_bonus = 0 } = privileges
  const service = '/pages/user/customer-service/index'
  // Levels 1 and 2 share one wording and 3 has its own. A higher value still gets the service
  // card, but without a description.
  const grade = service_level === 3 ? right('svcButler') : service_level === 1 || service_level === 2 ? right('svcOnline') : ''

  // The order of these rows is the order on the page. Amounts and grades apply when above 0,
  // switches only when exactly 1. Texts are built for each row, whether it applies or not, and the
  // filter below drops the rest.
  const links: [applies: boolean, key: string, icon: string, name: string, desc: string, cta: TextKeys['memberPage'], link: string][] = [
    [trial_monthly_quota > 0, 'trial', 'tag', right('freeTrialName'), right('freeTrialDesc'), 'goTrial', '/pages/trial/category/list'],
    [service_level > 0, 'service', 'headphones', right('serviceName'), grade, 'goService', service],
    [
      birthday_integral > 0,
      'birthday',
      'cake',
      right('birthdayName'),
      `${right('birthdayDesc')} +${birthday_integral}`,
      'viewRule',
      `/pages/user-extra/member/level-privileges?level=${level || 1}`,
    ],
    [
      sign_bonus > 0,
      'sign',
      'calendar',
      right('signBonusName'),
      `${right('plusPerDay', { n: sign_bonus })} ${right('signBonusDesc')}`,
      'goSignin',
      '/pages/ai/signin/index',
    ],
    [
      privileges.priority_service === 1,
      'priority',
      'headphones',
      right('priorityChannelName'),
      right('priorityChannelDesc'),
      'goService',
      service,
    ],
    [privileges.dedicated_service === 1, 'dedicated', 'person', right('dedicatedName'), right('dedicatedDesc'), 'goService', service],
    [
      privileges.exclusive_product === 1,
      'exclusive_product',
      'cart',
      right('exclusiveName'),
      right('exclusiveDesc'),
      'goExchange',
      MEMBER_SHOP,
    ],
    [
      privileges.free_shipping === 1,
      'free_shipping',
      'truck',
      right('freeShippingName'),
      right('freeShippingDesc'),
      'goExchange',
      '/pages/tab-exchange/index',
    ],
    [true, 'my-coupons', 'ticket', say('myCoupons'), say('myCouponsDesc'), 'goView', '/pages/exchange/coupon/my-coupons'],
    [true, 'benefit-showcase', 'sparkle', say('benefitShowcase'), say('benefitShowcaseDesc'), 'goClaim', '/pages/exchange/benefits'],
  ]
  // What can be claimed goes first, with keys made from the ids so that they do not clash with the
  // fixed keys of the links. An empty name gets a general one, and without an expiry text the
  // description stays blank. The last two links always apply, so the list is never empty.
  return [
    ...claimable.map(({ id, name, expire_time_text }) => ({
      key: `privilege-${id}`,
      icon: 'gift',
      name: name || say('rightsFallback'),
      desc: expire_time_text ? say('validUntil', { date: sayDay(expire_time_text) }) : '',
      cta: say('claimNow'),
      id,
    })),
    ...links.filter(([applies]) => applies).map(([, key, icon, name, desc, cta, link]) => ({ key, icon, name, desc, cta: say(cta), link })),
  ]
}
