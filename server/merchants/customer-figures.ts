/** What a shop's customers did: how many came and bought, when, and which of them are new. */
import type { HeatCell, PrivateDomainStatistics, RecentActivity } from '@/api/modules/private-domain'
import { maskContact } from '@/utils/phone'
import type { Database } from '../family'
import { DAY, HOUR, startOfDay, timeText } from '../time'
import { channelCount } from './channels'
import { ruleRecords } from './customer-rules'
import { CUSTOMERS, DEEDS, tagCount } from './customers'
import { growth, percent, rounded } from './merchant-reports'

/** Of those who were customers by then: whoever buys once and is in no list is none yet. */
const OWN_DEEDS = `SELECT d.* FROM (${DEEDS}) d WHERE d.at >= :since AND d.at < :until AND d.member_id IN (SELECT member_id FROM (${CUSTOMERS}) WHERE created_at < :until)`

/** So many days, today included. */
export const sinceDays = (days: number, now: number) => startOfDay(now) - (days - 1) * DAY

/**
 * The period includes since and leaves out until, but total reaches back to the first customer.
 * With 10 customers, of whom 4 did 6 things and 1 bought, active is 4 of 10, deeds is 6 / 4 = 1.5
 * and bought is 1 of 4.
 */
function figuresIn(db: Database, brandId: number, since: number, until: number) {
  const total = db.value<number>(`SELECT COUNT(*) FROM (${CUSTOMERS}) WHERE created_at < :until`, { brandId, until })!
  // CASE gives NULL for whatever is no sale, and COUNT skips NULL, so somebody who buys three
  // times is still one buyer.
  const { deeds, active, buyers } = db.one<Record<'deeds' | 'active' | 'buyers', number>>(
    `SELECT COUNT(*) AS deeds, COUNT(DISTINCT member_id) AS active, COUNT(DISTINCT CASE WHEN is_sale THEN member_id END) AS buyers FROM (${OWN_DEEDS})`,
    { brandId, since, until },
  )!
  // Without anybody active, deeds / active would be 0 / 0, hence the plain 0.
  return { total, active: percent(active, total), deeds: active ? rounded(deeds / active) : 0, bought: percent(buyers, active) }
}

/**
 * Tags, channels, rules and the total are as they stand now; days matters only to the rates and
 * the trends.
 */
export function statisticsOf(db: Database, brandId: number, days: number, now: number): PrivateDomainStatistics {
  // The end is left out of a period, so now + 1 keeps what happens in this very millisecond.
  const [since, until] = [sinceDays(days, now), now + 1]
  const present = figuresIn(db, brandId, since, until)
  // Moved back as a whole, so an unfinished today is compared with an equally unfinished day. For
  // 7 days, the present starts at midnight 6 days ago and this one at midnight 13 days ago, ending
  // at the same time of day.
  const before = figuresIn(db, brandId, since - days * DAY, until - days * DAY)
  return {
    customers: { total: present.total },
    tags: { total: tagCount(db, brandId) },
    channels: { total: channelCount(db, brandId, now) },
    rules: { active: ruleRecords(db, brandId, now).filter(({ status }) => status === 'enabled').length },
    totalCustomers: present.total,
    customersTrend: growth(present.total, before.total),
    activeRate: present.active,
    activeRateTrend: growth(present.active, before.active),
    avgInteractions: present.deeds,
    interactionsTrend: growth(present.deeds, before.deeds),
    conversionRate: present.bought,
    conversionTrend: growth(present.bought, before.bought),
  }
}

/**
 * The keys are the values of way in CUSTOMERS. A new way there needs its words here too, or its
 * name and desc come out undefined.
 */
const WAYS: Record<string, string> = {
  form: '店里登记',
  member: '加入会员',
  scene: '扫了活动码',
  channel: '扫了渠道码',
  order: '又来买东西',
}

/**
 * The id settles the order of those who came at the same moment. Members have an empty phone and
 * wechat_id in CUSTOMERS, so only cards can show them, the phone masked.
 */
export const recentCustomers = (db: Database, brandId: number, limit: number): RecentActivity[] =>
  db
    .all<{ id: number; name: string; phone: string; wechat_id: string; way: string; created_at: number }>(
      `SELECT * FROM (${CUSTOMERS}) ORDER BY created_at DESC, id DESC LIMIT :limit`,
      { brandId, limit },
    )
    .map(({ id, name, phone, wechat_id, way, created_at }) => ({
      id,
      name,
      desc: WAYS[way]!,
      created_at: timeText(created_at),
      ...(phone && { phone: maskContact(phone) }),
      ...(wechat_id && { wechat_id }),
    }))

/** New ones, hour by hour for a single day, else day by day. */
export function newCustomers(db: Database, brandId: number, days: number, now: number) {
  const [since, step, points] = [sinceDays(days, now), days === 1 ? HOUR : DAY, days === 1 ? 24 : days]
  // CAST cuts off the fraction: with steps of a day, somebody who came 2.5 days after since falls
  // into slot 2.
  const found = db.all<{ slot: number; count: number }>(
    `SELECT CAST((created_at - :since) / ${step} AS INTEGER) AS slot, COUNT(*) AS count FROM (${CUSTOMERS}) WHERE created_at >= :since GROUP BY slot`,
    { brandId, since },
  )
  const counts = new Map(found.map(({ slot, count }) => [slot, count]))
  // The query returns no row for a slot without new customers, so each slot is built here and the
  // gaps become 0, as do the hours of today still to come.
  return Array.from({ length: points }, (_, slot) => {
    const time = timeText(since + slot * step)
    return { label: days === 1 ? time.slice(11, 13) : time.slice(5, 10).replace('-', '/'), value: counts.get(slot) ?? 0 }
  })
}

/** From where those came who are new since then. */
export const sourcesOf = (db: Database, brandId: number, since: number) =>
  db
    .all<{ way: string; value: number }>(
      `SELECT way, COUNT(*) AS value FROM (${CUSTOMERS}) WHERE created_at >= :since GROUP BY way ORDER BY value DESC, way`,
      { brandId, since },
    )
    .map(({ way, value }) => ({ name: WAYS[way]!, value }))

/** When customers come and buy. Hours without anybody are left out. */
export function busyHours(db: Database, brandId: number, since: number, now: number): HeatCell[] {
  // SQLite counts weekdays from Sunday as 0; adding 6 modulo 7 makes Monday 0 and Sunday 6. The
  // stored milliseconds become seconds, then move to UTC+8 before day and hour are taken.
  const cells = db.all<{ day: number; hour: number; count: number }>(
    `SELECT (strftime('%w', at / 1000, 'unixepoch', '+8 hours') + 6) % 7 AS day,
      CAST(strftime('%H', at / 1000, 'unixepoch', '+8 hours') AS INTEGER) AS hour, COUNT(*) AS count
    FROM (${OWN_DEEDS}) GROUP BY 1, 2 ORDER BY 1, 2`,
    { brandId, since, until: now + 1 },
  )
  // Without cells this is -Infinity, but then there is nothing to divide by it and the list stays
  // empty.
  const most = Math.max(...cells.map(({ count }) => count))
  // A share of the busiest hour: counts of 12 and 3 become 1 and 0.25.
  return cells.map(({ day, hour, count }) => ({ day, hour, intensity: count / most }))
}
