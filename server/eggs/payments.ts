/**
 * Payments in money. Only the provider says that something is paid; here a sandbox plays the provider. What can be paid
 * for registers itself with `definePayable`.
 */
import { randomBytes } from 'node:crypto'
import type { paymentApi } from '@/api/modules/payment'
import { REFUSED } from '@/api/codes'
import { answers, defineFamily, devOnly, refuse, type Database, type Mode, type RowOf } from '../family'
import { shortAmount, yuan } from '@/utils/money'
import { obstacle } from '../refusal'
import { notify } from '../messages/notifications'

export interface Payable {
  /** What is due, in fen, for an order of this member that is open. */
  due: (db: Database, orderId: number, memberId: number, now: number) => number
  paid: (db: Database, orderId: number, now: number) => void
}

const payables = new Map<string, Payable>()
export const definePayable = (orderType: string, payable: Payable) => void payables.set(orderType, payable)
export const payableTypes = () => [...payables.keys()]
export const payableOf = (orderType: string): Payable => payables.get(orderType) ?? refuse(REFUSED.orderMissing, '订单不存在')
/** Ends the type of an order that has a price in eggs, too, but is paid wholly in money: the eggs set aside for it go back. */
export const IN_MONEY = ':money'

interface Payment extends RowOf<typeof TABLES, 'payment'> {
  /** "refunded" is money that came for nothing, and went back the way it came. */
  status: 'open' | 'paid' | 'failed' | 'cancelled' | 'refunded'
}

/** What the host's payment needs. */
export function createPayment(db: Database, memberId: number, orderType: string, orderId: number, mode: Mode, now: number) {
  if (mode === 'production') refuse(REFUSED.notOpen, '支付暂未开通')
  const amount = payableOf(orderType).due(db, orderId, memberId, now)
  if (!amount) refuse(REFUSED.notNow, '这笔订单不用付现金')
  const no = randomBytes(16).toString('hex')
  db.insert('payment', { no, member_id: memberId, order_type: orderType, order_id: orderId, amount, status: 'open', created_at: now })
  return {
    channel: 'sandbox',
    payment_no: no,
    amount: amount / 100,
    appid: 'sandbox',
    timeStamp: String(Math.floor(now / 1000)),
    nonceStr: randomBytes(8).toString('hex'),
    package: `prepay_id=${no}`,
    signType: 'RSA',
    paySign: no,
  }
}

/** For `answerOnce`: whether what an answer asks to pay has been paid, or still can be. */
export function paymentStands(db: Database, { pay_params }: { pay_params?: { payment_no: string } }, now: number): boolean {
  if (!pay_params) return true
  const { status, order_type, order_id, member_id } = db.one<Payment>('SELECT * FROM payment WHERE no = :no', {
    no: pay_params.payment_no,
  })!
  return status === 'paid' || !obstacle(() => payableOf(order_type).due(db, order_id, member_id, now))
}

/** Why the money goes back instead, such as for an order that has ended or was paid for from another phone; else empty. */
const fulfil = (db: Database, { order_type, order_id, member_id, amount }: Payment, now: number): string =>
  obstacle(() =>
    db.transaction(() => {
      if (!db.has('SELECT 1 FROM member WHERE id = :member_id AND disabled_at IS NULL', { member_id }))
        refuse(REFUSED.memberMissing, '用户不存在')
      const payable = payableOf(order_type)
      if (payable.due(db, order_id, member_id, now) !== amount) refuse(REFUSED.priceChanged, '价格刚刚变了，看看新的价格再下单')
      payable.paid(db, order_id, now)
    }),
  )

/**
 * The provider's notice, which may come twice. The money has left the member's account by then, so it is never refused:
 * it fulfils the order or goes back.
 */
export function settlePayment(db: Database, no: string, result: 'paid' | 'failed' | 'cancelled', now: number): Payment['status'] {
  return db.transaction(() => {
    const payment = db.one<Payment>('SELECT * FROM payment WHERE no = :no', { no }) ?? refuse(REFUSED.notThere, '支付单不存在')
    if (payment.status === 'paid' || payment.status === 'refunded') return payment.status
    const problem = result === 'paid' ? fulfil(db, payment, now) : ''
    const status = problem ? 'refunded' : result
    db.run('UPDATE payment SET status = :status, closed_at = :now WHERE no = :no', { no, status, now })
    if (status === 'refunded')
      notify(
        db,
        payment.member_id,
        {
          category: 'order',
          title: '付款已退回',
          content: `${problem}。¥${shortAmount(yuan(payment.amount))} 会原路退回。`,
          bizType: 'payment',
          bizId: payment.id,
        },
        now,
      )
    return status
  })
}

/** Tells the provider to give money back the way it came. An order gets it back once; each kind of order counts for itself. */
export function payBack(db: Database, memberId: number, orderId: number, amount: number, now: number, kind = 'order'): void {
  db.insert('refund', { kind, order_id: orderId, member_id: memberId, amount, created_at: now })
}

const TABLES = `
  CREATE TABLE payment (
    id INTEGER PRIMARY KEY AUTOINCREMENT, no TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, order_type TEXT NOT NULL, order_id INTEGER NOT NULL,
    amount INTEGER NOT NULL CHECK (amount > 0), status TEXT NOT NULL, created_at INTEGER NOT NULL, closed_at INTEGER);
  CREATE TABLE refund (
    kind TEXT NOT NULL, order_id INTEGER NOT NULL, member_id INTEGER NOT NULL, amount INTEGER NOT NULL CHECK (amount > 0), created_at INTEGER NOT NULL,
    PRIMARY KEY (kind, order_id));
`

export default defineFamily({
  // The member's switch for returns and refunds.
  notices: { payment: { kind: 'after_sale' } },
  tables: TABLES,
  personal: {
    // The books.
    payment: 'keep',
    refund: 'keep',
  },
  routes: {
    'POST /payment/create': answers<typeof paymentApi.createPayment>(({ db, memberId, input, mode, now }) =>
      createPayment(
        db,
        memberId,
        // Else an order for a product.
        input.text('order_type', 'exchange') + (input.text('payment_mode', '') === 'full_cash' ? IN_MONEY : ''),
        input.id('order_id'),
        mode,
        now,
      ),
    ),
  },
  siteRoutes: {
    /** The sandbox provider's till: what the member chose in its window. */
    'POST /dev/sandbox-pay': devOnly(({ db, input, now }) => ({
      status: settlePayment(db, input.text('payment_no'), input.oneOf('result', ['paid', 'failed', 'cancelled']), now),
    })),
  },
})
