/** Reports for merchants, and the message that brings yesterday's every morning. */
import { REFUSED } from '@/api/codes'
import type { merchantApi } from '@/api/modules/merchant'
import { turnoverOf } from '../merchant-figures'
import { dailyReport, EVENT_RANGES, shopDashboard, shopEvents, shopFigures, SPANS, urgentTodos } from '../merchant-reports'
import { tellOwner } from '../../messages/shop-notices'
import { ownMerchant } from '../../staff/staff'
import { answers, defineFamily, refuse, type Call, type Database } from '../../family'
import { DAY, dayText, isDay, momentOf, timeText } from '../../time'

const PERIODS = { '7d': 7, '30d': 30, '90d': 90 }

interface Push {
  auto_push: number
  push_time: string
}

function settingsOf(db: Database, brandId: number) {
  const push = db.one<Push>('SELECT auto_push, push_time FROM report_push WHERE brand_id = :brandId', { brandId })
  return { auto_push: !push || !!push.auto_push, push_time: push?.push_time ?? '09:00' }
}

function saveSettings(call: Call) {
  const { db, input, now } = call
  const { id: brandId } = ownMerchant(call)
  const saved = settingsOf(db, brandId)
  const push_time = input.text('push_time', saved.push_time)
  if (!/^(?:[01]\d|2[0-3]):[0-5]\d$/.test(push_time)) refuse(REFUSED.badRequest, '选一个时间')
  db.run(
    `INSERT INTO report_push VALUES (:brandId, :autoPush, :pushTime, :today)
    ON CONFLICT DO UPDATE SET auto_push = excluded.auto_push, push_time = excluded.push_time`,
    { brandId, autoPush: Number(input.flag('auto_push', saved.auto_push)), pushTime: push_time, today: dayText(now) },
  )
  return settingsOf(db, brandId)
}

/**
 * Whoever runs a brand hears of yesterday once a day, if anything happened, and of what still waits for them. New brands begin
 * with their second day.
 */
function push(db: Database, now: number) {
  const [today, clock] = [dayText(now), timeText(now).slice(11, 16)]
  db.run('INSERT OR IGNORE INTO report_push SELECT id, 1, :nine, :today FROM brand WHERE owner_id > 0', { nine: '09:00', today })
  const due = db.all<{ id: number }>(
    `SELECT b.id FROM report_push s JOIN brand b ON b.id = s.brand_id JOIN member m ON m.id = b.owner_id AND m.disabled_at IS NULL
    WHERE s.auto_push AND s.told_on < :today AND s.push_time <= :clock`,
    { today, clock },
  )
  for (const { id } of due) {
    const since = momentOf(today) - DAY
    const { orders, revenue, eggs } = turnoverOf(db, { brandId: id, since, until: momentOf(today) })
    db.transaction(() => {
      db.run('UPDATE report_push SET told_on = :today WHERE brand_id = :id', { today, id })
      // Eggs that guests pay with go back to the platform: they are no income.
      const income = [revenue && `收入 ${revenue.toFixed(2)} 元`, eggs && `客人用了 ${eggs} 枚金蛋`]
      const lines = [orders && `${orders} 笔订单`, ...income, ...urgentTodos(db, id, now)]
      const content = lines.filter(Boolean).join('，')
      if (!content) return
      const route = `/pages/merchant/daily-report?date=${dayText(since)}`
      tellOwner(db, id, { category: 'system', title: '昨天的经营日报', content, route }, now)
    })
  }
}

export default defineFamily({
  tables: `
    CREATE TABLE report_push (brand_id INTEGER PRIMARY KEY, auto_push INTEGER NOT NULL, push_time TEXT NOT NULL, told_on TEXT NOT NULL)`,
  spoken: {
    '/merchant/analytics/dashboard': 'user_levels.name revenue_sources.name',
    '/merchant/analytics/daily-report': 'todos.title todos.description',
  },
  passTime: push,
  routes: {
    'GET /merchant/analytics/dashboard': answers<typeof merchantApi.getAnalytics | typeof merchantApi.getAnalyticsDashboard>((call) => {
      const { db, input, now } = call
      const { id } = ownMerchant(call)
      if (input.has('range')) return shopEvents(db, id, input.pick('range', EVENT_RANGES)?.(now) ?? 0, now)
      if (input.has('period')) return shopDashboard(db, id, input.pick('period', PERIODS) ?? 7, now)
      return shopFigures(db, id, input.pick('span', SPANS) ?? SPANS.week, now)
    }),
    'GET /merchant/analytics/daily-report': answers<typeof merchantApi.getDailyReport>((call) => {
      const { db, input, now } = call
      const { id } = ownMerchant(call)
      const day = input.text('date', dayText(now))
      if (!isDay(day)) refuse(REFUSED.badRequest, '日期不对，重新选一下')
      return { ...dailyReport(db, id, day, input.text('range', '') === 'week', now), takes_off_refunds: true, settings: settingsOf(db, id) }
    }),
    'POST /merchant/analytics/settings': answers<typeof merchantApi.updateMerchantSettings>(saveSettings),
  },
})
