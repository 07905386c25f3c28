/** A group-buy as its pages show it. */
import type { GroupBuyActivity, GroupBuyTeam, MyGroupRecord } from '@/api/modules/group-buy'
import { numberOf, presentIn } from '@/utils/fields'
import { t, textsOf, type TextKeys } from '@/utils/i18n'
import { monthWord } from '@/utils/say-time'
import { clockAt, parseServerTime, serverNow } from '@/utils/server-time'
import { clockOf, statusAt } from './flash'

const sayOfMarketingGroupbuyMy = textsOf('marketingGroupbuyMyPage')
const MINUTE = 60_000
const HOUR = 60 * MINUTE

export const withGroupStatus = (activity: GroupBuyActivity, now: number): GroupBuyActivity => ({
  ...activity,
  activity_status: statusAt(activity.start_time, activity.end_time, now),
})

/** Whole eggs; what is no number is none. */
export const wholeEggs = (value: unknown) => Math.round(numberOf(value))

/** Pictures from old records point upwards from where they once lay. */
export function groupImage({ image_url, product_image, image, cover_image, product }: GroupBuyActivity): string {
  const path = [image_url, product_image, image, cover_image, product?.main_image].map((each) => each?.trim()).find(Boolean) ?? ''
  return path.replace(/^(?:\.{1,2}\/)+/, '')
}

export function membersIn({ current_members, required_members }: Pick<GroupBuyTeam, 'current_members' | 'required_members'>) {
  const [joined, size] = [numberOf(current_members), numberOf(required_members) || 2]
  return { joined, size, missing: Math.max(0, size - joined), share: Math.min(100, Math.round((joined / size) * 100)) }
}

/** Nothing where nobody counts the pieces. */
export const stockLeft = (activity: GroupBuyActivity) =>
  presentIn(activity, 'stock') === undefined ? undefined : Math.max(0, numberOf(activity.stock) - numberOf(activity.sales_count))

const say = textsOf('marketingGroupbuyIndexPage')

/** How long it lasts, or when it begins. */
export function groupTime({ activity_status, start_time, end_time }: GroupBuyActivity, now: number): string {
  if (activity_status === 'ended') return say('ended')
  const isOn = activity_status === 'ongoing'
  const time = parseServerTime(isOn ? end_time : start_time)
  if (time === undefined) return say(isOn ? 'ongoing' : 'upcoming')
  if (time <= now) return say(isOn ? 'ended' : 'started')
  const hours = Math.floor((time - now) / HOUR)
  const days = { d: Math.floor(hours / 24) }
  if (!isOn) return hours > 24 ? say('startsInDays', days) : say('startsInHours', { h: hours })
  const minutes = String(Math.floor((time - now) / MINUTE) % 60).padStart(2, '0')
  return hours > 24 ? say('daysLeft', days) : say('hmLeft', { h: hours, m: minutes })
}

/** "99:00:00", beyond that days and hours. */
export function groupClock(msLeft: number): string {
  const hours = Math.floor(msLeft / HOUR)
  return hours > 99 ? t('marketingGroupbuyDetailPage.dayHour', { d: Math.floor(hours / 24), h: hours % 24 }) : clockOf(msLeft)
}

const STATES = new Map<string, [tone: string, word: TextKeys['marketingGroupbuyMyPage']]>([
  ['success', ['is-good', 'stSuccess']],
  ['failed', ['is-bad', 'stFailed']],
  ['expired', ['is-bad', 'stExpired']],
])

function timeLeft(expires: unknown, now: number): string {
  const msLeft = (parseServerTime(expires) ?? 0) - now
  if (msLeft <= 0) return t('common.expired')
  const hours = Math.floor(msLeft / HOUR)
  return hours > 24
    ? sayOfMarketingGroupbuyMy('dayHourText', { d: Math.floor(hours / 24), h: hours % 24 })
    : sayOfMarketingGroupbuyMy('hourMinText', { h: hours, m: Math.floor(msLeft / MINUTE) % 60 })
}

function joinedOn(value: unknown): string {
  const time = parseServerTime(value)
  if (time === undefined) return ''
  const { month, day } = clockAt(time)
  return sayOfMarketingGroupbuyMy('monthDayText', { m: monthWord(month), d: day })
}

/** One of the member's own groups. */
export function myGroup(record: MyGroupRecord, now = serverNow()) {
  const knownState = STATES.get(record.group_status ?? '')
  const members = record.members ?? []
  const { joined, size, missing } = membersIn({ ...record, current_members: members.length || record.current_members })
  return {
    id: record.id,
    orderId: numberOf(record.order_id),
    activityId: record.activity_id,
    no: record.group_no ?? '',
    name: record.product_name || record.title || sayOfMarketingGroupbuyMy('productFallback'),
    size,
    missing,
    /** Five faces at most, and how many more a list of members holds. */
    faces: Array.from({ length: Math.min(5, joined) }, (_, index) => members[index] ?? {}),
    more: Math.max(0, members.length - 5),
    cash: record.group_price,
    points: record.group_price_points,
    isOpen: !knownState,
    hasFailed: !!knownState && record.group_status !== 'success',
    /** What was paid came back. */
    isPaidBack: !!knownState && record.group_status !== 'success' && !!record.pays_back,
    canRetry: record.activity_status === 'ongoing' && !record.my_order && !record.block_reason,
    /** To have it without a group. */
    productId: numberOf(record.product_id),
    isMerchant: record.source === 'merchant',
    tone: knownState?.[0] ?? 'is-brand',
    status: sayOfMarketingGroupbuyMy(knownState?.[1] ?? 'stOngoing'),
    time:
      !knownState && record.expire_time
        ? `${sayOfMarketingGroupbuyMy('remainingPrefix')} ${timeLeft(record.expire_time, now)}`
        : joinedOn(record.created_at),
  }
}
