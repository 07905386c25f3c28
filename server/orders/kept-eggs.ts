/** Who pays for an order in money alone keeps the eggs that were set aside for it; their worth is paid too. */
import { FEN_PER_EGG } from '@/utils/money'
import type { Database } from '../family'
import { book } from '../eggs/ledger'
import type { Order } from './order'
import { definePayable, IN_MONEY, payableOf } from '../eggs/payments'
import { wholeOrder } from './whole-orders'

const ordersPaidWith = (db: Database, id: number) => wholeOrder(db, db.one<Order>('SELECT * FROM purchase WHERE id = :id', { id })!)

function keepEggs(db: Database, { id, payer_id: memberId, brand_id: brandId, points, cash, name: title }: Order, now: number): void {
  if (!points) return
  book(db, { memberId, amount: -points, account: 'frozen', kind: 'exchange', title, source: `order:${id}:released` }, now)
  book(db, { memberId, amount: points, kind: 'refund', title, source: `order:${id}:kept`, returns: `order:${id}`, brandId }, now)
  db.update('purchase', id, { points: 0, cash: cash + points * FEN_PER_EGG })
}

for (const type of ['exchange', 'merchant']) {
  definePayable(type + IN_MONEY, {
    due: (db, orderId, memberId, now) =>
      payableOf(type).due(db, orderId, memberId, now) +
      ordersPaidWith(db, orderId).reduce((sum, { points }) => sum + points * FEN_PER_EGG, 0),
    paid: (db, orderId, now) => {
      ordersPaidWith(db, orderId).forEach((order) => keepEggs(db, order, now))
      payableOf(type).paid(db, orderId, now)
    },
  })
}
