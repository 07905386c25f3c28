/** What the lists of activities show of each, and how they are ordered. */
import type { ActivityRecord } from '@/api/modules/activity'
import { numberOf, presentIn, textOf } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { saySpan } from '@/utils/say-time'
import { siteRoot } from '@/utils/server-address'
import { parseServerTime } from '@/utils/server-time'

export type ActivityStatus = 'ongoing' | 'upcoming' | 'ended' | 'disabled'
/**
 * The position is the server's number: 0 is upcoming, 1 ongoing, 2 ended, 3 disabled. Changing the
 * order changes what records mean.
 */
const BY_NUMBER: ActivityStatus[] = ['upcoming', 'ongoing', 'ended', 'disabled']

const STATUS_TEXTS: Record<ActivityStatus, TextKey> = {
  ongoing: 'activityPage.tabOngoing',
  upcoming: 'activityPage.tabUpcoming',
  ended: 'activityPage.tabEnded',
  disabled: 'activityPage.statusDisabled',
}
export const TONES: Record<ActivityStatus, string> = { ongoing: 'is-good', upcoming: 'is-info', ended: '', disabled: '' }

const isStatus = (word: unknown): word is ActivityStatus => BY_NUMBER.includes(word as ActivityStatus)
/**
 * Takes whole numbers, also as text: '1' gives 'ongoing'. Null, an empty text, a word or a
 * negative number gives undefined, and so does a number past the end such as 7, so callers can
 * fall back with ??.
 */
export const statusOfNumber = (value: unknown): ActivityStatus | undefined =>
  /^\d+$/.test(String(value ?? '')) ? BY_NUMBER[Number(value)] : undefined

/**
 * The words are tried before the number, and a word that is not known is passed over rather than
 * trusted.
 */
export function statusOf({ time_status, timeStatus, status }: ActivityRecord): ActivityStatus {
  const word = [time_status, timeStatus].find(isStatus)
  return word ?? statusOfNumber(status) ?? 'ongoing'
}

/** A whole address, or a path on our server; anything else is no picture. */
export function pictureOf(...addresses: unknown[]): string {
  // Only the first address that textOf settles on is looked at; if that one is no picture, the
  // others are not tried.
  const address = textOf(...addresses)
  if (/^https?:\/\//i.test(address)) return address
  return address.startsWith('/') ? siteRoot + address : ''
}

/** They have pages of their own. */
const EXCLUDED_ACTIVITY_TYPES = ['auction', 'crowdfunding', 'crowdfund', '拍卖', '众筹']
/**
 * Surrounding spaces are ignored, and a record without a type belongs to the list.
 */
export const belongs = ({ type }: ActivityRecord) => !EXCLUDED_ACTIVITY_TYPES.includes(String(type ?? '').trim())

/** 0 places mean as many as come. */
function isFullNow({ is_full, participation_limit, participants, join_count }: ActivityRecord): boolean {
  const places = numberOf(participation_limit)
  // The server's is_full decides whenever it is there. Otherwise the count does: 50 of 50 is full,
  // 49 of 50 is not.
  return is_full === undefined ? places > 0 && numberOf(participants ?? join_count) >= places : !!is_full
}

/**
 * A ready text from the server comes first. A span needs both ends; with only one of them, or
 * none, the activity is shown as running without end.
 */
function timeOf({ time_text, start_time, end_time }: ActivityRecord): string {
  if (time_text) return saySpan(time_text)
  return start_time && end_time ? saySpan(`${start_time} - ${end_time}`) : t('activityPage.timeForever')
}

/**
 * Builds everything a list shows of one record, and also the figures that sorted and featured
 * compare. isCounted tells a real count of 0 from a record that names none, since participants is
 * 0 in both cases. A full activity changes tone and label only while it is ongoing: an ended one
 * still reads as ended.
 */
export function activityCard(record: ActivityRecord) {
  const isBrand = record.source === 'brand'
  const status = statusOf(record)
  const isFull = isFullNow(record)
  return {
    id: record.id,
    sourceShort: t(isBrand ? 'activityPage.sourceBrandShort' : 'activityPage.sourcePlatformShort'),
    title: record.title || t('activityPage.activityFallback'),
    coverImage: pictureOf(record.cover_image, record.cover, record.image),
    timeText: timeOf(record),
    participants: numberOf(record.participants ?? record.join_count),
    isCounted: presentIn(record, 'participants', 'join_count') !== undefined,
    rewardText: textOf(record.reward_text, record.reward?.text),
    rewardValue: numberOf(record.reward?.items?.[0]?.value),
    startTs: parseServerTime(record.start_time) ?? 0,
    isFull,
    hasJoined: !!record.has_joined,
    ticket: numberOf(record.my_registration_id),
    /** Full, and the server says that the member has no place. */
    isShut: isFull && record.has_joined !== undefined && !record.has_joined,
    status,
    tone: isFull && status === 'ongoing' ? 'is-warn' : TONES[status],
    statusLabel: isFull && status === 'ongoing' ? t('activityPage.quotaFull') : record.time_status_text || t(STATUS_TEXTS[status]),
    reminded: Number(record.my_reminded) === 1,
  }
}
export type ActivityCard = ReturnType<typeof activityCard>

const SORTS = {
  // Most participants first; where two have the same number, the higher id comes first.
  default: (a: ActivityCard, b: ActivityCard) => b.participants - a.participants || b.id - a.id,
  // A start time that is missing or unreadable was turned into 0 and so ends up last.
  latest: (a: ActivityCard, b: ActivityCard) => b.startTs - a.startTs,
  reward: (a: ActivityCard, b: ActivityCard) => b.rewardValue - a.rewardValue,
}
export type Sort = keyof typeof SORTS
/**
 * Sorts a copy, because sort works in place and would reorder the caller's list.
 */
export const sorted = (cards: ActivityCard[], sort: Sort) => [...cards].sort(SORTS[sort])

/**
 * The order of display, which differs from BY_NUMBER: there the position is the server's number,
 * here it is the rank on the page.
 */
const RANKS: ActivityStatus[] = ['ongoing', 'upcoming', 'ended', 'disabled']
/** Those at the top of the page: what is on now, the newest first. */
export const featured = (cards: ActivityCard[]) =>
  [...cards].sort((a, b) => RANKS.indexOf(a.status) - RANKS.indexOf(b.status) || b.id - a.id).slice(0, 3)
