/** How a customer is written in the list, and which of the loaded ones match what was typed and chosen. */
import type { PrivateDomainCustomer, RecentActivity } from '@/api/modules/private-domain'
import { finderOf } from '@/utils/chinese'
import { isPlainObject, numberOf, rowsOf, textOf, type Foreign } from '@/utils/fields'
import { t, textsOf, type TextKeys, sayIfKnown } from '@/utils/i18n'
import { maskContact, plainPhone } from '@/utils/phone'
import { sayDay } from '@/utils/say-time'
import { daysBetween, parseServerTime, serverNow } from '@/utils/server-time'

const say = textsOf('privateCustomersPage')
const DAY = 24 * 3600_000

type Customer = Foreign<PrivateDomainCustomer>

export interface Wish {
  keyword: string
  /** Empty for all. */
  level: string
  time: string
}

/** By the words that the server knows too. */
export const TIMES: Record<string, { word: TextKeys['privateCustomersPage']; days: number }> = {
  today: { word: 'todayOption', days: 1 },
  week: { word: 'weekOption', days: 7 },
  month: { word: 'monthOption', days: 30 },
  quarter: { word: 'quarterOption', days: 90 },
}
export const LEVELS = ['1', '2', '3', '4', '5', '6']

/** 0 for whoever has none. */
export const levelOf = ({ level, user_level, member_level }: Customer): number =>
  Math.floor([level, user_level, member_level].map((value) => numberOf(value)).find((value) => value > 0) ?? 0)
/**
 * Level 0 is falsy and gives no words at all. A level without a name of its own gets the general
 * one: 8 becomes LV8.
 */
export const levelWord = (level: number) => (level ? sayIfKnown(`member.level${level}`, t('member.level', { n: level })) : '')

/**
 * Keyword, level and time must all fit, and an empty level or time lets everybody through. A time
 * that is not empty must be a key of TIMES, as it is looked up without a check.
 */
export function matches(customer: Customer, { keyword, level, time }: Wish, now = serverNow()): boolean {
  // Where plainPhone leaves nothing of the words, the words themselves are sought in the phone: an
  // empty string is part of every phone and would let everybody through.
  const words = keyword.trim()
  const holdsWords = finderOf(words)
  // A missing value becomes an empty string, so that nobody is found by typing "null" or
  // "undefined".
  const [name, phone, wechat] = [customer.name || customer.nickname, customer.phone, customer.wechat_id].map((value) => String(value ?? ''))
  // Whoever has no readable date fails each chosen time. The stretch is counted back from now in
  // whole days of 24 hours, not by the calendar.
  const came = parseServerTime(customer.created_at)
  return (
    (holdsWords(name!) || holdsWords(wechat!) || plainPhone(phone!).includes(plainPhone(words) || words)) &&
    (!level || levelOf(customer) === Number(level)) &&
    (!time || (came !== undefined && now - came < TIMES[time]!.days * DAY))
  )
}

/** Today, yesterday, some days ago; after a month it is the day that counts. */
export function sayJoined(value: unknown, now = serverNow()): string {
  // What can't be read as a time is left to sayDay: "05-18 09:00" comes out as it was written.
  const time = parseServerTime(value)
  if (time === undefined) return sayDay(value, now)
  // These are calendar days: 20:00 on the 18th is two days ago at 02:00 on the 20th, though only
  // thirty hours have passed. With 0 or 1 day, sayDay finds the words.
  const days = daysBetween(time, now)
  return days > 1 && now - time < 30 * DAY ? say('daysAgo', { n: days }) : sayDay(value, now)
}

/**
 * The phone goes before the WeChat id and is masked; the id stands in for it only where there is
 * no phone.
 */
function contactOf({ phone, wechat_id }: Customer): string {
  if (phone) return maskContact(String(phone))
  return wechat_id ? `${say('wechatLabel')}: ${String(wechat_id)}` : say('unbound')
}

/**
 * A tag comes as an object with a name or as the bare name. One without a name becomes an empty
 * string, which customerRow filters out.
 */
const tagName = (tag: unknown) => String((isPlainObject(tag) ? (tag as { name?: unknown }).name : tag) ?? '')

export function customerRow(customer: Customer) {
  const { id, name, nickname, wechat_id, avatar, notes, tags, created_at } = customer
  return {
    id: numberOf(id),
    name: String(name || nickname || wechat_id || say('anonymous')),
    avatar: avatar ? String(avatar) : '',
    contact: contactOf(customer),
    notes: textOf(notes),
    level: levelWord(levelOf(customer)),
    tags: (Array.isArray(tags) ? tags : []).map(tagName).filter(Boolean),
    joined: sayJoined(created_at),
  }
}

type Recent = Partial<RecentActivity>[]

/**
 * With a phone, the line is the phone and the WeChat id, as in "135****1 / x", and any description
 * is passed over. Without one, the description stands alone.
 */
export const recentIn = (answer: { recent_activities?: Recent; recentActivities?: Recent } | null) =>
  rowsOf(answer?.recent_activities ?? answer?.recentActivities).map(({ id, name, title, phone, wechat_id, desc, description }) => ({
    id,
    name: name || title || say('anonymous'),
    desc: phone ? [phone, wechat_id].filter(Boolean).join(' / ') : desc || description || '',
  }))
