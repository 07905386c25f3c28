/** The page of one activity: what it shows of the record, and what its one button does. */
import type { ActivityDetail } from '@/api/modules/activity'
import { merchantStat } from '@/subjects/merchants/merchant-stat'
import { countIn, hasOwn, isPlainObject, numberOf, presentIn, recordOf, rowsOf, textIn, textOf, wordOf, type Foreign } from '@/utils/fields'
import { t, textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { saySpan } from '@/utils/say-time'
import { pictureOf, statusOfNumber, type ActivityStatus } from './activity'

const say = textsOf('activityDetailPage')
/**
 * Other names under which the same types come. An alias must lead to a name in TYPES, or the type
 * ends up as 'marketing'.
 */
const ALIASES: Record<string, string> = {
  group: 'groupbuy',
  group_buy: 'groupbuy',
  crowdfund: 'crowdfunding',
  marketing_activity: 'marketing',
  full_reduction: 'promotion',
}
const TYPES = ['trial', 'groupbuy', 'seckill', 'crowdfunding', 'recycle', 'auction', 'bargain', 'marketing', 'promotion']

/**
 * Brings a type to one of TYPES, with 'marketing' for whatever is unknown. ' Group_Buy' is first
 * cleaned to 'group_buy' and then becomes 'groupbuy' through the aliases.
 */
export function normalizeActivityType(value: unknown): string {
  const word = wordOf(value)
  // Asks for the table's own keys only, as a plain lookup of 'constructor' would find what objects
  // inherit.
  const type = hasOwn(ALIASES, word) ? ALIASES[word]! : word
  return TYPES.includes(type) ? type : 'marketing'
}

/** Offers of other kinds, which a link may name, have pages of their own. */
export const ACTIVITY_TYPE_REDIRECTS = new Map([
  ['trial', '/pages/trial/detail'],
  ['seckill', '/pages/marketing/seckill/detail'],
  ['group', '/pages/marketing/group-buy/detail'],
  ['recycle', '/pages/integral/integral-recycle/detail'],
  ['rental', '/pages/integral/integral-rental/detail'],
  ['bargain', '/pages/marketing/bargain'],
  ['popup', '/pages/flash-shop/detail'],
  ['coupon', '/pages/exchange/coupon-detail'],
] as const)

const STATUSES = ['ongoing', 'upcoming', 'ended', 'disabled'] as const
/**
 * A number or a text of digits is read first, then a word that matches exactly; the rest,
 * including an empty value, counts as ongoing.
 */
export function normalizeActivityStatus(value: unknown): ActivityStatus {
  return statusOfNumber(value) ?? STATUSES.find((status) => status === value) ?? 'ongoing'
}

const STATUS_TEXTS: Record<ActivityStatus, TextKey> = {
  ongoing: 'activityDetailPage.statusOngoing',
  upcoming: 'activityDetailPage.statusUpcoming',
  ended: 'activityDetailPage.statusEnded',
  disabled: 'activityPage.statusDisabled',
}

export function rulesIn(rules: unknown): string[] {
  // A list is taken as it is. One text is split at line breaks and at semicolons, both the Latin
  // and the Chinese one: '一;二；三' gives three rules. Empty parts are dropped below.
  const parts = Array.isArray(rules) ? rules : String(rules || '').split(/[\n;；]/)
  return parts.map((part) => textOf(part)).filter(Boolean)
}

/** The record lies in the answer, or is the answer itself. */
export function recordIn(answer: unknown): ActivityDetail | undefined {
  const { activity, data } = recordOf(answer)
  // The 'activity' field comes first, then 'data' if it is an object, and last the answer itself.
  // An empty object counts as no record, so {} gives undefined and not a page without content.
  const record = activity || (isPlainObject(data) ? data : answer)
  return isPlainObject(record) && Object.keys(record).length ? (record as unknown as ActivityDetail) : undefined
}

/**
 * The host's own description goes before any wording made from the amounts.
 */
function inviteText({ description, inviter_amount, invitee_amount }: NonNullable<ActivityDetail['invite_config']>): string {
  const [inviter, invitee] = [numberOf(inviter_amount), numberOf(invitee_amount)]
  if (description) return description
  // The first row that holds gives the name, so the narrower case must stand above the wider: with
  // 5 for the inviter and 0 for the invitee the first row fails and the second gives
  // 'inviteRewardInviter'. The last row holds in any case, which is why find cannot come back
  // empty.
  const names: [holds: boolean, name: TextKeys['activityDetailPage']][] = [
    [inviter > 0 && invitee > 0, 'inviteRewardBoth'],
    [inviter > 0, 'inviteRewardInviter'],
    [invitee > 0, 'inviteRewardInvitee'],
    [true, 'inviteDesc'],
  ]
  const [, name] = names.find(([holds]) => holds)!
  return say(name, { inviter, invitee })
}

/**
 * Turns the record into what the page shows, with texts filled in where the server gave none. The
 * fallback type counts only when the record names no type itself.
 */
export function activityView(record: ActivityDetail, fallbackType = '') {
  const fields: Foreign<ActivityDetail> = recordOf(record)
  const isBrand = record.source === 'brand'
  // The number in status is read only when time_status is missing or empty.
  const status = normalizeActivityStatus(record.time_status || record.status)
  const { start_time, end_time, invite_config: invite } = record
  // Only the server's own flag counts here; unlike on the cards, nothing is worked out from places
  // and participants.
  const isFull = !!record.is_full
  const items = rowsOf(record.reward?.items)
  // An invitation shows when it is switched on, in any of the three forms the flag may take, or
  // when either side is promised an amount above zero.
  const isInviting =
    [true, 1, '1'].includes(invite?.enabled as never) || numberOf(invite?.inviter_amount) > 0 || numberOf(invite?.invitee_amount) > 0
  // A figure the server has not named stays out: participants is undefined rather than 0. For the
  // quota, being full comes first, then the server's wording, then the number of places; a limit
  // of 50 reads '50', while 0 or none reads as unlimited.
  return {
    id: record.id,
    hasJoined: !!record.has_joined,
    myRegistrationId: numberOf(record.my_registration_id),
    activityType: normalizeActivityType(record.activity_type || record.type || fallbackType),
    title: textIn(fields, 'title', 'name'),
    sourceLabel: record.source_label || t(isBrand ? 'activityPage.sourceBrand' : 'activityPage.sourcePlatform'),
    brandName: isBrand ? textIn(fields, 'brand_name', 'merchant_name') : '',
    merchantId: numberOf(record.merchant_id),
    merchantLogo: pictureOf(record.merchant_logo),
    merchantLine: merchantStat(record),
    categoryName: textIn(fields, 'type_name', 'category_name'),
    coverImage: pictureOf(record.cover_image, record.cover),
    status,
    statusText: record.time_status_text || t(STATUS_TEXTS[status]),
    timeText: saySpan(record.time_text || (start_time && end_time ? `${start_time} - ${end_time}` : say('timePending'))),
    remainDays: numberOf(record.remain_days),
    progress: numberOf(record.progress),
    location: record.location || say('onlineParticipate'),
    /** Nothing where nobody counts them. */
    participants:
      presentIn(record, 'participants', 'participant_count') === undefined
        ? undefined
        : countIn(record, 'participants', 'participant_count'),
    isFull,
    quotaText: isFull
      ? say('quotaFull')
      : record.participation_limit_text || String(numberOf(record.participation_limit) || say('unlimitedQuota')),
    reminded: Number(record.my_reminded) === 1,
    rewardText: textOf(record.reward_text, record.reward?.text),
    // Empty where no friend can come any more.
    friendText: textOf(record.friend_reward_text ?? textOf(record.reward_text, record.reward?.text)),
    rewardItems: items.map(({ name, value }) => ({ name: textOf(name), value: numberOf(value) })),
    rewardValue: numberOf(items[0]?.value),
    inviteText: isInviting && invite ? inviteText(invite) : '',
    description: textIn(fields, 'description', 'detail'),
    rules: rulesIn(record.rules),
  }
}
export type ActivityDetailView = ReturnType<typeof activityView>

/**
 * Needs only four fields of the view, so it can be asked without a whole record.
 */
export function primaryButton(view: Pick<ActivityDetailView, 'status' | 'reminded' | 'hasJoined' | 'isFull'>): {
  label: TextKey
  isOff: boolean
} {
  const { status, reminded, hasJoined, isFull } = view
  // Comes before everything else: once an activity has ended, having joined or set a reminder no
  // longer changes the button.
  if (status === 'ended' || status === 'disabled') return { label: STATUS_TEXTS[status], isOff: true }
  // The first row that holds wins, so the order is the rule. Before the start only the reminder
  // counts, even if the places are gone. Having joined stands above being full, so a member with a
  // place can still reach the registration: full and joined gives 'viewRegistration', full alone
  // gives 'quotaFull'.
  const names: [holds: boolean, name: TextKeys['activityDetailPage']][] = [
    [status === 'upcoming' && reminded, 'remindDone'],
    [status === 'upcoming', 'remindMe'],
    [hasJoined, 'viewRegistration'],
    [isFull, 'quotaFull'],
    [true, 'registerNow'],
  ]
  const [, name] = names.find(([holds]) => holds)!
  // Of these names only 'quotaFull' switches the button off; 'remindDone' leaves it on.
  return { label: `activityDetailPage.${name}`, isOff: name === 'quotaFull' }
}
