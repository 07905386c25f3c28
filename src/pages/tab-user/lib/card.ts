/** What the tab shows of the member, read from answers that name things in more than one way. */
import type { PropLook, WornLooks } from '@/subjects/eggs/prop-kinds'
import type { SigninStatus } from '@/api/modules/signin'
import type { UserProfile } from '@/api/modules/user'
import { presentIn, type Foreign } from '@/utils/fields'
import { daysBetween, parseServerTime, serverNow } from '@/utils/server-time'

/** What the server leaves out nobody knows. */
const UNKNOWN = undefined as number | undefined

export const emptyCard = () => ({
  name: '',
  id: '' as string | number,
  signature: '',
  avatarUrl: '',
  avatarText: '',
  followersCount: UNKNOWN,
  /** Unknown until the server or another page has told. */
  points: undefined as string | number | undefined,
  orderCount: UNKNOWN,
  taskCount: UNKNOWN,
  couponCount: UNKNOWN,
  inviteCode: '',
  levelName: '',
  level: 0,
  isVip: 0,
  avatarFrameUnlocked: false,
  frame: undefined as PropLook | undefined,
  location: '',
  isVerified: false,
  isDaren: false,
  merchantVerified: false,
  isStaff: false,
  isModerator: false,
  /** Since the member joined, as of the last reading: the page lives longer than a day. */
  days: 0,
  checkinDays: 0,
  /** Unknown until the server has told. */
  checkedToday: undefined as boolean | undefined,
})

export type UserCard = ReturnType<typeof emptyCard>

function daysWithUs(since: unknown): number {
  const joined = parseServerTime(since)
  return joined ? Math.max(1, daysBetween(joined, serverNow()) + 1) : 0
}

export const initialOf = (name: unknown) => Array.from(String(name ?? ''))[0]?.toUpperCase() || 'U'

/** Some answers wrap the record, some send a list of one. */
export function recordIn<T>(answer: T): Foreign<T> {
  const rawAnswer: unknown = answer
  const found: unknown = Array.isArray(rawAnswer) ? rawAnswer[0] : ((rawAnswer as { data?: unknown } | undefined)?.data ?? rawAnswer)
  return (found && typeof found === 'object' ? found : {}) as Foreign<T>
}

/** Only what the answer holds: the rest of the card stays as it is. */
export function cardChanges(answer: Foreign<UserProfile>): Partial<UserCard> {
  const changes: Partial<UserCard> = {}
  const take = <Key extends keyof UserCard>(key: Key, value: unknown, read: (value: never) => UserCard[Key]) => {
    if (value !== undefined && value !== null) changes[key] = read(value as never)
  }
  const filled = (value: unknown) => (value === '' ? undefined : value)

  take('name', filled(answer.nickname), String)
  take('id', presentIn(answer, 'user_id', 'id'), (id: string | number) => id)
  take('signature', answer.signature, (text: unknown) => String(text || ''))
  if (answer.avatar) {
    changes.avatarUrl = String(answer.avatar)
    changes.avatarText = initialOf(answer.nickname)
  }
  take('followersCount', answer.followers_count, Number)
  take('points', presentIn(answer, 'available_integral', 'integral'), (points: string | number) => points)
  take('orderCount', answer.order_count, Number)
  take('taskCount', answer.task_count, Number)
  take('couponCount', answer.coupon_count, Number)
  take('inviteCode', presentIn(answer, 'invite_code', 'inviteCode'), String)
  take('levelName', answer.level_name || answer.growth_level_name || (answer.level ? `Lv.${answer.level}` : undefined), String)
  take('level', answer.user_level, Number)
  take('isVip', answer.is_vip, Number)
  take('avatarFrameUnlocked', answer.avatar_frame_unlocked, Boolean)
  take('frame', answer.worn, ({ frame }: WornLooks) => frame)
  take('location', filled(answer.location), String)
  take('isVerified', answer.is_verified, (value: unknown) => Number(value) === 2)
  take('isDaren', answer.daren_status, (value: unknown) => Number(value) === 1)
  take('merchantVerified', answer.merchant_verified, Boolean)
  take('isStaff', answer.is_staff, Boolean)
  take('isModerator', answer.is_moderator, Boolean)
  take('days', answer.created_at, daysWithUs)
  return changes
}

export function checkinChanges(answer: unknown): Partial<UserCard> {
  const status = recordIn(answer as SigninStatus)
  const days = presentIn(status, 'checkin_days', 'continuous_days', 'signed_days')
  const today = presentIn(status, 'has_signed_today', 'checked_today', 'today_signed', 'is_checked', 'signed', 'is_signed_today')
  return {
    ...(days !== undefined && { checkinDays: Number(days) || 0 }),
    ...(today !== undefined && { checkedToday: Boolean(today) }),
  }
}
