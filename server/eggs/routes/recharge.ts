/** Gold eggs bought with money. They follow from the yuan that the provider reports as paid, nothing else. */
import type { walletApi } from '@/api/modules/wallet'
import { REFUSED } from '@/api/codes'
import { book } from '../ledger'
import { definePayable } from '../payments'
import { mustStay } from '../../members/leaving'
import { answers, defineFamily, membersOnly, refuse, type Database, type RowOf } from '../../family'
import { fen, FEN_PER_EGG, yuan } from '@/utils/money'

/** In yuan. More eggs for more money would pay whoever withdraws them again. */
const PACKAGES = [10, 30, 50, 100, 200, 500]
const [LEAST, MOST] = [10, 10_000]

/** `amount` in fen. */
type Recharge = RowOf<typeof TABLES, 'recharge'>

const eggsFor = (amount: number) => amount / FEN_PER_EGG

const ownRecharge = (db: Database, id: number, memberId: number) =>
  db.one<Recharge>('SELECT * FROM recharge WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(REFUSED.orderMissing, '订单不存在')

definePayable('recharge', {
  due: (db, id, memberId) => {
    const { amount, paid_at } = ownRecharge(db, id, memberId)
    mustStay(db, memberId)
    return paid_at ? refuse(REFUSED.notNow, '订单已经支付') : amount
  },
  paid: (db, id, now) => {
    const { member_id, amount } = db.one<Recharge>('SELECT * FROM recharge WHERE id = :id', { id })!
    db.update('recharge', id, { paid_at: now })
    book(db, { memberId: member_id, amount: eggsFor(amount), kind: 'recharge', title: '金蛋充值', source: `recharge:${id}` }, now)
  },
})

const TABLES = `CREATE TABLE recharge (
  id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, amount INTEGER NOT NULL, created_at INTEGER NOT NULL, paid_at INTEGER)`

export default defineFamily({
  tables: TABLES,
  personal: {
    // The books.
    recharge: 'keep',
  },
  routes: {
    'GET /wallet/recharge-packages': answers<typeof walletApi.getRechargePackages>(
      membersOnly(() => ({
        list: PACKAGES.map((amount, index) => ({ id: index + 1, amount, total_integral: eggsFor(fen(amount)) })),
        rate: eggsFor(fen(1)),
        min_amount: LEAST,
        max_amount: MOST,
      })),
    ),
    'POST /wallet/recharge': answers<typeof walletApi.recharge>(({ db, memberId, input, now }) => {
      const amount = input.number('amount')
      if (amount < LEAST || amount > MOST) refuse(REFUSED.badEntry, `每次充值 ${LEAST} 到 ${MOST} 元`)
      if (yuan(fen(amount)) !== amount) refuse(REFUSED.badEntry, '金额最多两位小数')
      input.oneOf('pay_method', ['wechat'])
      mustStay(db, memberId)
      return { record_id: db.insert('recharge', { member_id: memberId, amount: fen(amount), created_at: now }) }
    }),
    'GET /wallet/recharge/status': answers<typeof walletApi.getRechargeStatus>(({ db, memberId, input }) => {
      const { amount, paid_at } = ownRecharge(db, input.id('record_id'), memberId)
      return paid_at ? { status: 'success', total_integral: eggsFor(amount) } : { status: 'pending' }
    }),
  },
})
