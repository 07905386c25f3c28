/** How the page of events writes names, times and shares. */
import { hasOwn } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { parseServerTime } from '@/utils/server-time'

const say = textsOf('merchantAdminAnalyticsPage')

type Words = Record<string, TextKeys['merchantAdminAnalyticsPage']>
const EVENTS: Words = {
  goods_view: 'eventView',
  goods_stay: 'eventStay',
  goods_cart: 'eventCart',
  goods_favorite: 'eventFavorite',
  sign_daily_click: 'eventSignClick',
  sign_daily_success: 'eventSigned',
  page_view: 'eventPage',
}
const PAGES: Words = {
  sign_rewards: 'pageSignRewards',
  sign_history: 'pageSignHistory',
  sign_makeup: 'pageSignMakeup',
  sign_ranking: 'pageSignRanking',
}

const wordIn = (table: Words, name = '') => (hasOwn(table, name) ? say(table[name]!) : name)
export const eventName = (name?: string) => wordIn(EVENTS, name)
export const pageName = (name?: string) => wordIn(PAGES, name) || '-'

/** 3725000 → "1 小时 2 分" */
export function durationText(milliseconds?: number): string {
  const s = Math.floor((milliseconds || 0) / 1000)
  const m = Math.floor(s / 60)
  const h = Math.floor(m / 60)
  if (!milliseconds) return say('durationZero')
  return h ? say('durationHm', { h, m: m % 60 }) : m ? say('durationMs', { m, s: s % 60 }) : say('durationS', { s })
}

/** "09:05:01", by the clock of the phone. */
export function secondText(timestamp?: number): string {
  const time = parseServerTime(timestamp)
  if (time === undefined) return ''
  const date = new Date(time)
  return [date.getHours(), date.getMinutes(), date.getSeconds()].map((part) => String(part).padStart(2, '0')).join(':')
}
