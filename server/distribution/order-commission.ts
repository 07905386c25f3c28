/**
 * What an order brings to others than buyer and shop. Each programme says whom it finds for an order; when it is paid their
 * shares are written down, and nothing that changes later changes them. They become money once the order can't go back.
 */
import { ORDER } from '@/api/codes/order'
import { WITHDRAWAL } from '@/api/codes/wallet'
import { bookCommission, commissionOf, takeOut, type PayoutWish } from '../creators/commission'
import { defineFamily, type Database, type RowOf } from '../family'
import { IS_KEPT, keptSince } from '../orders/after-sales'
import type { Order } from '../orders/order'
import { onOrderPaid } from '../orders/placing'
import { SAMPLE_ORDERS, SAMPLE_SHOP_ORDERS } from '../samples/orders'

export type ProgrammeName = 'distribution' | 'sales' | 'campus'

export interface Share {
  memberId: number
  /** Why it is theirs; nobody earns twice for one reason. */
  reason: string
  percent: number
  /** The link that the order came by, where there is one. */
  link?: string
}

interface Programme {
  /** Who earns by this order, paid at that time by `order.payer_id`. Those who can't, by what the programme asks, are left out. */
  find: (db: Database, order: Order, at: number) => Share[]
  /** Others, of which an order brings nothing where this one finds somebody. */
  replaces?: ProgrammeName[]
  kind: 'promote' | 'sales'
  /** What the book of commission calls it. */
  title: string
}

const programmes = new Map<ProgrammeName, Programme>()
export const defineProgramme = (name: ProgrammeName, programme: Programme) => void programmes.set(name, programme)

export interface OrderShare extends RowOf<typeof TABLES, 'order_share'> {
  programme: ProgrammeName
  /** "frozen" while the order may go back, "gone" when it did, "booked" once it is the member's. */
  state: 'frozen' | 'gone' | 'booked'
}

const LOST: Order['status'][] = [ORDER.cancelled, ORDER.refunded]
const HAS_ENDED = `IN (${LOST.join(', ')})`

/** In SQL, all shares as they stand now: `SELECT SUM(fen) FROM ${SHARES} WHERE member_id = :memberId AND programme = 'distribution'`. */
export const SHARES = `(SELECT s.id, s.order_id, s.member_id, s.programme, s.reason, s.link, s.fen, s.created_at, o.payer_id,
    CASE WHEN s.state = 'frozen' AND o.status ${HAS_ENDED} THEN 'gone' ELSE s.state END AS state
  FROM order_share s JOIN purchase o ON o.id = s.order_id)`

/** In fen: all that the member has by a programme, and the parts of it that can and can't be lost any more. */
export const shareSums = (db: Database, memberId: number, programme: ProgrammeName, since = 0) =>
  db.one<Record<'total' | 'frozen' | 'booked' | 'gone', number>>(
    `SELECT COALESCE(SUM(fen * (state <> 'gone')), 0) AS total, COALESCE(SUM(fen * (state = 'frozen')), 0) AS frozen,
      COALESCE(SUM(fen * (state = 'booked')), 0) AS booked, COALESCE(SUM(fen * (state = 'gone')), 0) AS gone
    FROM ${SHARES} WHERE member_id = :memberId AND programme = :programme AND created_at >= :since`,
    { memberId, programme, since },
  )!

/** In fen, what a programme has brought and can still be taken out: the book also holds what the member earned otherwise. */
export function sharesLeft(db: Database, memberId: number, programme: ProgrammeName, now: number): number {
  const taken = db.value<number>(
    `SELECT COALESCE(SUM(json_extract(parts, '$.${programme}')), 0) FROM commission_payout WHERE member_id = :memberId AND status <> ${WITHDRAWAL.refused}`,
    { memberId },
  )!
  return Math.max(0, Math.min(commissionOf(db, memberId, now).available, shareSums(db, memberId, programme).booked - taken))
}

/** Takes first what the programme has brought whose pages the member came from, then what belongs to none. */
export function payOut(db: Database, wish: PayoutWish, from: ProgrammeName | '', now: number) {
  return db.transaction(() => {
    const shares = [...programmes.keys()].map((name) => ({ name, fen: sharesLeft(db, wish.memberId, name, now) }))
    const ownShare = { name: 'own', fen: Math.max(0, commissionOf(db, wish.memberId, now).available - sumOf(shares)) }
    let rest = wish.fen
    const parts: Record<string, number> = {}
    for (const { name, fen } of [...shares.filter(({ name }) => name === from), ownShare, ...shares.filter(({ name }) => name !== from)]) {
      parts[name] = Math.min(rest, fen)
      rest -= parts[name]
    }
    return takeOut(db, wish, parts, now)
  })
}

const isOpen = (db: Database, memberId: number) => db.has('SELECT 1 FROM member WHERE id = :memberId AND disabled_at IS NULL', { memberId })

const sumOf = (shares: { fen: number }[]) => shares.reduce((sum, { fen }) => sum + fen, 0)

/** What an order brings, or would bring if it were paid for at that time. */
export function sharesFor(db: Database, order: Order, at: number) {
  const goods = order.cash - order.shipping
  // Most things cost gold eggs alone.
  if (goods <= 0) return []
  // Money paid to a shop that a member runs comes back to the owner: two friends could earn by selling to each other.
  if (db.has('SELECT 1 FROM brand WHERE id = :brand_id AND owner_id > 0', { brand_id: order.brand_id })) return []
  const found = [...programmes].map(([programme, { find }]) => ({
    programme,
    shares: find(db, order, at)
      .filter(({ memberId }) => memberId !== order.payer_id && isOpen(db, memberId))
      .map((share) => ({ ...share, programme, fen: Math.floor((goods * share.percent) / 100) }))
      .filter(({ fen }) => fen > 0),
  }))
  const replaced = found.flatMap(({ programme, shares }) => (shares.length ? (programmes.get(programme)!.replaces ?? []) : []))
  const keptShares = found.filter(({ programme }) => !replaced.includes(programme)).flatMap(({ shares }) => shares)
  // Of two programmes everybody has the one that brings more.
  const sumBy = (memberId: number, name: ProgrammeName) =>
    sumOf(keptShares.filter((share) => share.memberId === memberId && share.programme === name))
  const bestFor = (memberId: number) =>
    [...programmes.keys()].reduce((best, name) => (sumBy(memberId, name) > sumBy(memberId, best) ? name : best))
  return keptShares.filter(({ memberId, programme }) => programme === bestFor(memberId))
}

function writeDown(db: Database, orderId: number, at: number): void {
  const order = db.one<Order>('SELECT * FROM purchase WHERE id = :orderId', { orderId })!
  for (const { memberId, programme, reason, link = '', fen } of sharesFor(db, order, at))
    db.run(
      `INSERT OR IGNORE INTO order_share (order_id, member_id, programme, reason, link, fen, created_at)
      VALUES (:orderId, :memberId, :programme, :reason, :link, :fen, :at)`,
      { orderId, memberId, programme, reason, link, fen, at },
    )
}
onOrderPaid(writeDown)

const SAMPLES = [...SAMPLE_ORDERS, ...SAMPLE_SHOP_ORDERS].map(([id]) => id)
/** Paid for before anybody could look. Written down once: who joins a team later has no part in them. */
function writeDownSamples(db: Database): void {
  if (db.has('SELECT 1 FROM order_share WHERE order_id <= :last', { last: Math.max(...SAMPLES) })) return
  db.transaction(() => {
    for (const id of SAMPLES) {
      const paidAt = db.value<number | null>('SELECT paid_at FROM purchase WHERE id = :id', { id })
      if (paidAt) writeDown(db, id, paidAt)
    }
  })
}

type Due = OrderShare & Pick<Order, 'way' | 'changed_at' | 'sent_at' | 'name' | 'status'>

/** A share is booked once, also when the server is killed in between: both rows change together. */
function passTime(db: Database, now: number): void {
  writeDownSamples(db)
  const due = db.all<Due>(
    `SELECT s.*, o.way, o.changed_at, o.sent_at, o.name, o.status FROM order_share s CROSS JOIN purchase o ON o.id = s.order_id
    WHERE s.state = 'frozen' AND (o.status ${HAS_ENDED} OR (${IS_KEPT})) ORDER BY s.id`,
    { now },
  )
  for (const share of due)
    db.transaction(() => {
      const isEarned = !LOST.includes(share.status) && isOpen(db, share.member_id)
      db.update('order_share', share.id, { state: isEarned ? 'booked' : 'gone' })
      const { kind, title } = programmes.get(share.programme)!
      if (!isEarned) return
      const sureSince = keptSince(share)
      const commission = { event: `share:${share.id}`, fen: share.fen, title, note: share.name, kind, sureSince }
      // What sample orders brought came long ago, not all on the first day.
      bookCommission(db, share.member_id, commission, SAMPLES.includes(share.order_id) ? sureSince : now)
    })
}

const TABLES = `
  CREATE TABLE order_share (
    id INTEGER PRIMARY KEY AUTOINCREMENT, order_id INTEGER NOT NULL, member_id INTEGER NOT NULL, programme TEXT NOT NULL, reason TEXT NOT NULL,
    link TEXT NOT NULL, fen INTEGER NOT NULL, state TEXT NOT NULL DEFAULT 'frozen', created_at INTEGER NOT NULL,
    UNIQUE (order_id, member_id, reason));
  CREATE INDEX order_share_member ON order_share (member_id, programme, created_at);
  CREATE INDEX order_share_frozen ON order_share (order_id) WHERE state = 'frozen';
`

export default defineFamily({
  tables: TABLES,
  // The books.
  personal: { order_share: 'keep' },
  passTime,
})
