/** The member's gold eggs: what there is, where they came from, and who has most. */
import type { userApi } from '@/api/modules/user'
import type { pointsApi } from '@/api/modules/points'
import type { paymentApi } from '@/api/modules/payment'
import { answers, defineFamily, listPage, pageOf, type Database } from '../../family'
import { balanceOf, CAME, EARNED, eggsShown, freeBalanceOf, kindText, titleText, type Purse, type Kind } from '../ledger'
import { leftToTip } from '../given-eggs'
import type { Order } from '../../orders/order'
import { standings } from '../../members/standings'
import { heldForTasks } from '../../tasks/task-budgets'
import { ORDER_NO } from '../../orders/whole-orders'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { DAY, dayAfter, dayText, momentOf, timeText } from '../../time'

interface Row {
  id: number
  account: Purse
  amount: number
  balance: number
  kind: Kind
  title: string
  source: string
  created_at: number
  bound: number
}

const FILTERS: Record<string, string> = {
  income: 'amount > 0',
  expense: 'amount < 0',
  ad_reward: "account = 'ad' AND amount > 0",
  ad_spend: "account = 'ad' AND amount < 0",
}

const DAYS: Record<string, number> = { week: 7, half_month: 15, month: 30 }

const sumsOf = (db: Database, memberId: number) =>
  db.one<{ earned: number; spent: number }>(
    `
  SELECT COALESCE(SUM(CASE WHEN kind <> 'refund' THEN MAX(amount, 0) END), 0) AS earned, -COALESCE(SUM(CASE WHEN kind = 'refund' THEN amount ELSE MIN(amount, 0) END), 0) AS spent
  FROM ledger WHERE member_id = :memberId AND account = 'eggs'`,
    { memberId },
  )!

/** What has become of things that eggs were spent on. */
const EXCHANGES: Record<string, OrderStatus[]> = {
  completed: [ORDER.completed],
  cancelled: [ORDER.cancelled, ORDER.refunded],
  pending: [ORDER.unpaid, ORDER.paid, ORDER.shipped, ORDER.refunding],
}
const MOST_EXCHANGES = 200
const MOST_DAYS = 90

export default defineFamily({
  spoken: { '/integral/records': 'remark', '/user/exchange-records': 'name' },
  routes: {
    'GET /payment/user-integral': answers<typeof paymentApi.getPaymentIntegral>(({ db, memberId }) => {
      const { earned, spent } = sumsOf(db, memberId)
      return { integral: balanceOf(db, memberId), total_income: earned, total_expense: spent }
    }),

    'GET /integral/account': answers<typeof pointsApi.getIntegralAccount>(({ db, memberId, now }) => {
      const available = balanceOf(db, memberId)
      const frozen = balanceOf(db, memberId, 'frozen') + heldForTasks(db, memberId)
      const [sums, free] = [sumsOf(db, memberId), freeBalanceOf(db, memberId)]
      return {
        available_integral: available,
        balance: available,
        withdrawable_integral: free,
        giveable_integral: Math.max(0, Math.min(free, leftToTip(db, memberId, now))),
        frozen_integral: frozen,
        // Eggs do not expire.
        expiring_integral: 0,
        ad_integral: balanceOf(db, memberId, 'ad'),
        total_integral: available + frozen,
        total_earned: sums.earned,
        total_redeemed: sums.spent,
      }
    }),

    'GET /integral/records': answers<typeof pointsApi.getIntegralRecords>(({ db, memberId, input }) => {
      const type = input.text('type', '')
      const filter = input.pick('type', FILTERS) ?? (type && type !== 'all' ? 'kind = :type' : '1')
      return listPage(
        db,
        `SELECT * FROM ledger WHERE member_id = :memberId AND account <> 'frozen' AND ${filter} ORDER BY id DESC`,
        { memberId, type },
        input.page(20),
        ({ id, account, amount, balance, kind, title, source, created_at, bound }: Row) => ({
          id,
          amount,
          remark: titleText({ kind, title, amount }),
          type: kind,
          type_text: kindText({ kind, source }),
          source_type: account === 'ad' ? 'ad' : kind,
          source_desc: kindText({ kind, source }),
          balance_after: balance,
          is_spend_only: amount > 0 && bound >= amount,
          created_at: timeText(created_at),
        }),
      )
    }),

    'GET /integral/statistics': answers<typeof pointsApi.getStatistics>(({ db, memberId }) => {
      const { earned, spent } = sumsOf(db, memberId)
      return { total_income: earned, total_expense: spent }
    }),

    /** What each of the last days has brought, today first. */
    'GET /integral/trend': answers<typeof pointsApi.getTrend>(({ db, memberId, input, now }) => {
      const days = input.integer('days', 7, 1, MOST_DAYS)
      const end = momentOf(dayAfter(dayText(now), 1))
      const rows = db.all<{ ago: number; income: number }>(
        `SELECT CAST((:end - 1 - created_at) / ${DAY} AS INTEGER) AS ago, SUM(amount) AS income FROM ledger
        WHERE member_id = :memberId AND ${CAME} AND created_at >= :start AND created_at < :end GROUP BY ago`,
        { memberId, start: end - days * DAY, end },
      )
      const income = new Map(rows.map((row) => [row.ago, row.income]))
      return { list: Array.from({ length: days }, (_, ago) => ({ date: dayAfter(dayText(now), -ago), income: income.get(ago) ?? 0 })) }
    }),

    /** The eggs of a gift were the giver's, wherever the thing went. */
    'GET /user/exchange-records': answers<typeof userApi.getExchangeRecords>(({ db, memberId, input }) => {
      const statuses = input.pick('type', EXCHANGES) ?? Object.values(EXCHANGES).flat()
      const rows = db.all<Pick<Order, 'id' | 'member_id' | 'name' | 'image' | 'status' | 'order_no' | 'points' | 'created_at'>>(
        `SELECT id, member_id, name, image, status, ${ORDER_NO} AS order_no, points, created_at FROM purchase
        WHERE payer_id = :memberId AND points > 0 AND status IN (${statuses.join()}) ORDER BY created_at DESC, id DESC LIMIT ${MOST_EXCHANGES}`,
        { memberId },
      )
      return {
        list: rows.map(({ id, member_id, name, image, status, order_no, points, created_at }) => ({
          id,
          name,
          status: Object.keys(EXCHANGES).find((key) => EXCHANGES[key]!.includes(status))!,
          orderNo: order_no,
          date: timeText(created_at),
          points,
          image,
          ...(member_id === memberId && { orderId: id }),
        })),
      }
    }),

    /** Over all time by what members have, over a period by what they earned in it. */
    'GET /integral/ranking': answers<typeof userApi.getPointsRanking>(({ db, visitorId, input, now }) => {
      const days = input.pick('period', DAYS)
      const wish = input.page(20)
      const board = days
        ? `SELECT member_id, SUM(amount) AS score, 0 AS rounds FROM ledger WHERE account = 'eggs' AND created_at >= :since AND ${EARNED} GROUP BY member_id`
        : 'SELECT member_id, eggs AS score, 0 AS rounds FROM egg_total WHERE eggs > 0'
      const values = { since: momentOf(dayAfter(dayText(now), -(days ?? 0))) }
      const { places, total, mine } = standings(db, { sql: board, values, isKept: !days }, visitorId, wish)
      return {
        ...pageOf(
          places.map(({ rank, user_id, nickname, avatar, score }) => ({
            id: user_id,
            user_id,
            nickname,
            avatar,
            total_integral: days ? score : eggsShown(score, user_id, visitorId),
            rank,
          })),
          total,
          wish,
        ),
        user_id: visitorId ?? 0,
        user_rank: mine?.rank ?? 0,
        user_total_integral: mine?.score ?? 0,
      }
    }),
  },
})
