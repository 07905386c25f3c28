/** Buying the VIP membership, with gold eggs at once or with money through the payment provider. */
import { randomInt } from 'node:crypto'
import type { userApi, VipRecord } from '@/api/modules/user'
import { REFUSED } from '@/api/codes'
import { book } from '../ledger'
import { notify } from '../../messages/notifications'
import { definePayable } from '../payments'
import { mustStay } from '../../members/leaving'
import { answerOnce } from '../requests'
import { addVipDays } from '../vip'
import { answers, defineFamily, listPage, refuse, type Database, type RowOf } from '../../family'
import { yuan } from '@/utils/money'
import { DAY, dayText, timeText } from '../../time'

/** Cash in fen. */
const PLANS = {
  month: { days: 30, points: 990, cash: 990 },
  quarter: { days: 90, points: 9000, cash: 9000 },
  year: { days: 365, points: 36000, cash: 36000 },
}
type Plan = keyof typeof PLANS

interface Purchase extends RowOf<typeof TABLES, 'vip_purchase'> {
  plan: Plan
  pay_method: 'integral' | 'wechat'
}

const orderNo = (now: number) => `VIP${dayText(now).replaceAll('-', '')}${String(randomInt(1e9)).padStart(9, '0')}`

const recordOf = ({
  id,
  order_no,
  plan,
  days,
  pay_method,
  points,
  cash,
  created_at,
  paid_at,
  starts_at,
  ends_at,
}: Purchase): VipRecord => ({
  id,
  order_no,
  vip_type: plan,
  vip_days: days,
  points_amount: points,
  cash_amount: yuan(cash),
  pay_method,
  payment_status: paid_at ? 1 : 0,
  status_text: paid_at ? 'paid' : 'pending',
  created_at: timeText(created_at),
  ...(paid_at && { paid_at: timeText(paid_at), valid_start: timeText(starts_at!), expire_at: timeText(ends_at!) }),
})

const answerOf = (purchase: Purchase) => ({ record_id: purchase.id, order_id: purchase.id, ...recordOf(purchase) })

const ownPurchase = (db: Database, id: number, memberId: number) =>
  db.one<Purchase>('SELECT * FROM vip_purchase WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(REFUSED.orderMissing, '订单不存在')

function start(db: Database, id: number, now: number): void {
  const { member_id, days } = db.one<Purchase>('SELECT * FROM vip_purchase WHERE id = :id', { id })!
  const { starts_at, ends_at } = addVipDays(db, member_id, days, now)
  db.update('vip_purchase', id, { paid_at: now, starts_at, ends_at })
  notify(
    db,
    member_id,
    {
      category: 'system',
      title: 'VIP 已开通',
      content: `会员权益到 ${dayText(ends_at)}，慢慢用。`,
      route: '/pages/user-extra/member/index',
      bizType: 'vip',
      bizId: id,
    },
    now,
  )
}

definePayable('vip', {
  due: (db, id, memberId) => {
    const { pay_method, cash, paid_at } = ownPurchase(db, id, memberId)
    mustStay(db, memberId)
    return pay_method === 'wechat' && !paid_at ? cash : refuse(REFUSED.notNow, '订单已经支付')
  },
  paid: start,
})

const TABLES = `
  CREATE TABLE vip_purchase (
    id INTEGER PRIMARY KEY AUTOINCREMENT, order_no TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, plan TEXT NOT NULL, days INTEGER NOT NULL, pay_method TEXT NOT NULL,
    points INTEGER NOT NULL, cash INTEGER NOT NULL, created_at INTEGER NOT NULL, paid_at INTEGER, starts_at INTEGER, ends_at INTEGER);
  CREATE INDEX vip_purchase_member ON vip_purchase (member_id, id);
`

export default defineFamily({
  tables: TABLES,
  personal: {
    // The books.
    vip_purchase: 'keep',
  },
  firstData: (now) => ({
    vip_purchase: [
      {
        id: 1,
        order_no: `VIP${dayText(now - 2 * DAY).replaceAll('-', '')}000000001`,
        member_id: 1,
        plan: 'month',
        days: 30,
        pay_method: 'wechat',
        points: 0,
        cash: 990,
        created_at: now - 2 * DAY,
      },
    ],
  }),
  passTime: (db, now) => void db.run('UPDATE member SET vip_level = 0 WHERE vip_level > 0 AND vip_ends_at <= :now', { now }),
  routes: {
    'POST /user/buy-vip': answers<typeof userApi.buyVip>((call) =>
      answerOnce(call, () => {
        const { db, memberId, input, now } = call
        const plan = input.oneOf('type', ['month', 'quarter', 'year'])
        const pay_method = input.oneOf('pay_method', ['integral', 'wechat'])
        const { days, points, cash } = PLANS[plan]
        if (pay_method === 'wechat') mustStay(db, memberId)
        // Whoever did not pay and comes back goes on with the same order.
        const open =
          pay_method === 'wechat' &&
          db.one<Purchase>(
            'SELECT * FROM vip_purchase WHERE member_id = :memberId AND plan = :plan AND pay_method = :pay_method AND paid_at IS NULL',
            { memberId, plan, pay_method },
          )
        if (open) return answerOf(open)
        const id = db.insert('vip_purchase', {
          order_no: orderNo(now),
          member_id: memberId,
          plan,
          days,
          pay_method,
          points: pay_method === 'integral' ? points : 0,
          cash: pay_method === 'wechat' ? cash : 0,
          created_at: now,
        })
        if (pay_method === 'integral') {
          book(db, { memberId, amount: -points, kind: 'exchange', title: `VIP 会员 ${days} 天`, source: `vip:${id}` }, now)
          start(db, id, now)
        }
        return answerOf(ownPurchase(db, id, memberId))
      }),
    ),
    'GET /user/vip-records': answers<typeof userApi.getVipRecords>(({ db, memberId, input }) =>
      listPage(
        db,
        "SELECT * FROM vip_purchase WHERE member_id = :memberId AND (:method = '' OR pay_method = :method) ORDER BY id DESC",
        { memberId, method: input.text('method', '') },
        input.page(20),
        recordOf,
      ),
    ),
    'GET /user/vip-records/:id': answers<typeof userApi.getVipRecord>(({ db, memberId, input }) =>
      recordOf(ownPurchase(db, input.id(), memberId)),
    ),
  },
})
