/** What people who sell in a store see: their day, their code, their customers and what these bring. Amounts are in yuan. */
import { REFUSED } from '@/api/codes'
import type { CustomerStatus, SalesCustomer, salespersonApi, SalespersonCommissionRecord } from '@/api/modules/salesperson'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { WITHDRAWAL } from '@/api/codes/wallet'
import { fen, yuan } from '@/utils/money'
import { maskPhone } from '@/utils/phone'
import { storeById } from '../../brands/brands'
import { LEAST_PAYOUT, payoutNo } from '../../creators/commission'
import { payOut, SHARES, sharesLeft, shareSums } from '../../distribution/order-commission'
import { IS_SOLD } from '../../orders/order'
import { answers, defineFamily, listPage, membersOnly, refuse, type Call, type Database } from '../../family'
import { memberById } from '../../members/members'
import { answerOnce } from '../../eggs/requests'
import { noteNumber } from '../../members/tries'
import { NO_SAMPLE } from '../../products/products'
import { holds } from '../../shared/find-words'
import { startOfDay, timeText } from '../../time'
import { noteScan, salesJobOf, salesKeyOf, SALESPEOPLE, salespersonBehind } from '../sales-people'

const ownSalesJob = ({ db, memberId }: Call) =>
  salesJobOf(db, memberId) ?? refuse(DISTRIBUTION_REFUSED.notSalesperson, '在门店工作的人才能推广')

const OWN_SHARES = `${SHARES} WHERE member_id = :memberId AND programme = 'sales'`

const countSince = (db: Database, memberId: number, since: number) =>
  db.one<Record<'scans' | 'customers' | 'orders' | 'order_amount', number>>(
    `SELECT (SELECT COUNT(*) FROM sales_scan WHERE seller_id = :memberId AND created_at >= :since) AS scans,
      (SELECT COUNT(*) FROM sales_customer WHERE seller_id = :memberId AND bound_at >= :since) AS customers,
      COUNT(*) AS orders, COALESCE(SUM(cash - shipping), 0) AS order_amount
    FROM purchase WHERE id IN (SELECT order_id FROM ${OWN_SHARES} AND state <> 'gone' AND created_at >= :since)`,
    { memberId, since },
  )!

/** Among all who sell, by what the day has brought; nobody has a place who earned nothing yet. */
function rankOf(db: Database, memberId: number, today: number): number {
  const sums = `SELECT member_id, SUM(fen) AS sum FROM ${SHARES} WHERE programme = 'sales' AND state <> 'gone' AND created_at >= :today
    AND member_id IN (${SALESPEOPLE}) GROUP BY member_id`
  return (
    db.value<number>(
      `WITH day AS (${sums}) SELECT 1 + (SELECT COUNT(*) FROM day WHERE sum > own.sum) FROM day own WHERE member_id = :memberId`,
      { memberId, today },
    ) ?? 0
  )
}

/** What the book lets go, of what customers have brought: other money in it is no business of these pages. */
function summaryOf(db: Database, memberId: number, now: number) {
  const { total, frozen, booked } = shareSums(db, memberId, 'sales')
  return {
    total_commission: yuan(total),
    available_balance: yuan(sharesLeft(db, memberId, 'sales', now)),
    pending_commission: yuan(frozen),
    settled_commission: yuan(booked),
    withdraw_enabled: true,
  }
}

const EARNED = { order: '订单提成', new_customer: '新客奖励', invite: '邀请奖励' }
const SHARE_STATES: Record<string, [status: string, name: string]> = {
  frozen: ['pending', '待结算'],
  booked: ['settled', '已结算'],
  gone: ['cancelled', '订单已退'],
}
const PAYOUT_STATES: Record<number, [status: string, name: string]> = {
  [WITHDRAWAL.waiting]: ['processing', '处理中'],
  [WITHDRAWAL.paid]: ['settled', '已到账'],
  [WITHDRAWAL.refused]: ['failed', '没有通过，已退回'],
}

interface Movement {
  id: number
  type: keyof typeof EARNED | 'withdraw'
  amount: number
  state: string | number
  customer: string | null
  created_at: number
}
/** Money leaves by one door: what was taken out is listed whole, whatever it was earned by. */
const MOVEMENTS = `SELECT * FROM (
  SELECT s.id, s.reason AS type, s.fen AS amount, s.state, (SELECT nickname FROM member WHERE id = s.payer_id) AS customer, s.created_at
    FROM ${SHARES} s WHERE s.member_id = :memberId AND s.programme = 'sales'
  UNION ALL SELECT id, 'withdraw', -amount, status, NULL, created_at FROM commission_payout WHERE member_id = :memberId)
  WHERE :type IN ('', type) ORDER BY created_at DESC, type, id DESC`

function movementRecord({ id, type, amount, state, customer, created_at }: Movement): SalespersonCommissionRecord {
  const [status, status_desc] = (type === 'withdraw' ? PAYOUT_STATES[Number(state)] : SHARE_STATES[state])!
  return {
    id: `${type}-${id}`,
    type_desc: type === 'withdraw' ? '提现' : EARNED[type],
    ...(customer !== null && { customer_name: customer }),
    status,
    status_desc,
    commission_amount: yuan(amount),
    created_at: timeText(created_at),
  }
}

/** From so much paid on. */
const VIP_FEN = 500_00
interface CustomerRow extends Required<Pick<SalesCustomer, 'id' | 'nickname' | 'avatar'>> {
  phone: string | null
  status: CustomerStatus
  bound_at: number
  first_at: number | null
  last_at: number
  spent: number
}
const ORDERS = `FROM purchase WHERE payer_id = m.id AND ${IS_SOLD} AND ${NO_SAMPLE}`
/** A part of a phone number finds nobody: one could feel one's way to the rest. */
const CUSTOMERS = `SELECT *, CASE WHEN spent >= ${VIP_FEN} THEN 'vip' WHEN first_at THEN 'regular' ELSE 'new' END AS status FROM (
  SELECT m.id, m.nickname, m.avatar, m.phone, c.bound_at, (SELECT MIN(paid_at) ${ORDERS}) AS first_at,
    (SELECT COALESCE(SUM(cash), 0) ${ORDERS}) AS spent,
    MAX(c.bound_at, COALESCE((SELECT MAX(paid_at) ${ORDERS}), 0),
      COALESCE((SELECT MAX(created_at) FROM sales_scan WHERE seller_id = c.seller_id AND member_id = m.id), 0)) AS last_at
  FROM sales_customer c JOIN member m ON m.id = c.member_id WHERE c.seller_id = :memberId)
  WHERE (:keyword = '' OR ${holds('nickname')} OR phone = :keyword)`

const customerRecord = ({ id, nickname, avatar, phone, status, bound_at, first_at, last_at, spent }: CustomerRow): SalesCustomer => ({
  id,
  nickname,
  avatar,
  status,
  phone: maskPhone(phone ?? ''),
  has_ordered: !!first_at,
  bound_at: timeText(bound_at),
  first_order_at: first_at ? timeText(first_at) : '',
  last_interaction_at: timeText(last_at),
  total_spent: yuan(spent),
})

export default defineFamily({
  spoken: { '/salesperson/commission': 'list.type_desc list.status_desc' },
  routes: {
    'GET /salesperson/home': answers<typeof salespersonApi.getHome>(
      membersOnly((call) => {
        const { db, memberId, now } = call
        ownSalesJob(call)
        const { nickname: name, avatar } = memberById(db, memberId)
        const today = startOfDay(now)
        const [day, all] = [countSince(db, memberId, today), countSince(db, memberId, 0)]
        const { total, booked, frozen } = shareSums(db, memberId, 'sales')
        return {
          salesperson: { name, avatar },
          today: {
            scan_count: day.scans,
            new_customers: day.customers,
            new_orders: day.orders,
            commission_amount: yuan(shareSums(db, memberId, 'sales', today).total),
          },
          total: {
            customers: all.customers,
            orders: all.orders,
            order_amount: yuan(all.order_amount),
            commission: yuan(total),
            settled: yuan(booked),
            pending: yuan(frozen),
          },
          rank: rankOf(db, memberId, today),
          total_peers: db.value<number>(`SELECT COUNT(*) FROM (SELECT DISTINCT member_id FROM (${SALESPEOPLE}))`)!,
          withdraw_enabled: true,
        }
      }),
    ),

    'GET /salesperson/qrcode': answers<typeof salespersonApi.getQrCode>(
      membersOnly((call) => {
        const { db, memberId, origin } = call
        const { store_id } = ownSalesJob(call)
        const qr_code_key = salesKeyOf(db, memberId)
        const qr_code_url = `${origin}/s/${qr_code_key}`
        return {
          qr_code_key,
          qr_code_url,
          qr_image: `/api/v1/qrcode/generate?size=600&code=${encodeURIComponent(qr_code_url)}`,
          ...db.one<Record<'scan_count' | 'unique_user_count', number>>(
            `SELECT COUNT(*) AS scan_count, COUNT(DISTINCT NULLIF(member_id, 0)) AS unique_user_count FROM sales_scan WHERE seller_id = :memberId`,
            { memberId },
          ),
          salesperson_name: memberById(db, memberId).nickname,
          store_name: storeById(db, store_id).name,
          skips_member_shops: true,
        }
      }),
    ),

    /** A code that leads nowhere any more is no failure: whoever opened it has nothing to mend. */
    'POST /salesperson/scan': answers<typeof salespersonApi.scan>((call) => {
      const seller = salespersonBehind(call.db, call.input.text('key', '', 50))
      if (seller) noteScan(call, seller.member_id, call.visitorId)
      return { is_known: !!seller, is_member: call.visitorId !== undefined }
    }),

    'GET /salesperson/commission-summary': answers<typeof salespersonApi.getCommissionSummary>(
      membersOnly((call) => {
        ownSalesJob(call)
        return summaryOf(call.db, call.memberId, call.now)
      }),
    ),

    'GET /salesperson/commission': answers<typeof salespersonApi.getCommissionList>(
      membersOnly((call) => {
        const { db, memberId, input } = call
        ownSalesJob(call)
        const type = input.oneOf('type', ['', 'order', 'new_customer', 'invite', 'withdraw'], '')
        return listPage(db, MOVEMENTS, { memberId, type }, input.page(20), movementRecord)
      }),
    ),

    'POST /salesperson/withdraw': answers<typeof salespersonApi.withdraw>(
      membersOnly((call) =>
        answerOnce(call, () => {
          const { db, memberId, input, now } = call
          const amount = input.number('amount')
          ownSalesJob(call)
          if (memberById(db, memberId).verified !== 2) refuse(REFUSED.applicationState, '请先完成实名认证')
          if (yuan(fen(amount)) !== amount) refuse(REFUSED.overLimit, '金额最多两位小数')
          if (amount < LEAST_PAYOUT) refuse(REFUSED.overLimit, `每次至少提现 ¥${LEAST_PAYOUT}`)
          if (amount > summaryOf(db, memberId, now).available_balance) refuse(REFUSED.eggsShort, '可提现的佣金不够了')
          const id = payOut(db, { memberId, fen: fen(amount), way: 'wechat' }, 'sales', now)
          return { withdraw_no: payoutNo({ id, created_at: now }) }
        }),
      ),
    ),

    'GET /salesperson/customers': answers<typeof salespersonApi.getCustomers>(
      membersOnly((call) => {
        const { db, memberId, input } = call
        ownSalesJob(call)
        const values = {
          memberId,
          keyword: input.text('keyword', '', 50),
          status: input.oneOf('status', ['', 'new', 'regular', 'vip'], ''),
        }
        const page = listPage(
          db,
          `SELECT * FROM (${CUSTOMERS}) WHERE :status IN ('', status) ORDER BY bound_at DESC, id DESC`,
          ...([values, input.page(20), customerRecord] as const),
        )
        noteNumber(call, values.keyword, !!page.total)
        return page
      }),
    ),
  },
})
