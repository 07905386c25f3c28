/** What a daily report looks like, for whoever has none: the page says that it is a sample. Words stand in the texts. */
import type { DailyReport } from '@/api/modules/merchant'
import { textsOf, type TextKeys } from '@/utils/i18n'

const say = textsOf('merchantDailyReportPage')
const PRODUCTS: [name: TextKeys['merchantDailyReportPage'], sales: number, amount: number, trend: number][] = [
  ['sampleCup', 58, 8700, 23.5],
  ['sampleBand', 42, 6300, 15.2],
  ['sampleEarphones', 35, 5250, -5.8],
  ['samplePower', 28, 2800, 8.1],
  ['sampleNotebook', 21, 1260, -12.3],
]
const WEEK = [8500, 9200, 7800, 10500, 11200, 13800, 12850]
const DAYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const

/** How orders go over a week, where the server doesn't tell it by day. */
export const sampleDays = () => [180, 220, 260, 380, 290, 410, 350].map((orders, i) => ({ label: say(DAYS[i]!), orders }))

export const sampleReport = (): Omit<DailyReport, 'settings'> => ({
  metrics: {
    total_sales: 12850,
    order_count: 86,
    paid_users: 62,
    integral_used: 25800,
    sales_trend: 12.5,
    order_trend: 8.3,
    user_trend: -2.1,
    integral_trend: 15.7,
  },
  todos: [
    {
      id: 1,
      title: say('sampleOrders'),
      description: say('sampleOrdersNote'),
      priority: 'high',
      completed: false,
      type: 'audit',
      audit_type: 'order',
    },
    { id: 2, title: say('sampleStock'), description: say('sampleStockNote'), priority: 'medium', completed: false, type: 'inventory' },
    { id: 3, title: say('sampleParcels'), description: say('sampleParcelsNote'), priority: 'high', completed: false, type: 'delivery' },
  ],
  product_ranking: PRODUCTS.map(([name, sales, amount, trend], i) => ({ id: i + 1, name: say(name), sales, amount, trend })),
  sales_trend_data: WEEK.map((value, i) => ({ label: say(DAYS[i]!), value })),
})
