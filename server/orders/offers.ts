/**
 * Products that have a price of their own for some time: flash sales, and group-buys, which need so many buyers each. Their
 * pieces lie apart from the shelf. A member has one order in each sale.
 */
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { defineFamily, refuse, type Database } from '../family'
import { fen } from '@/utils/money'
import { SAMPLE_OFFERS } from '../samples/offers'
import type { Order } from './order'
import { checkGivenUp } from './unpaid-orders'
import { productById } from '../products/products'

export interface Offer {
  id: number
  kind: 'seckill' | 'group'
  product_id: number
  /** The variant that is sold, where the product has several. */
  sku_key: string
  points: number
  /** In fen. */
  cash: number
  /** How many buyers make a group. */
  size: number
  quota: number
  taken: number
  /** Of these so many by sample members. */
  guests: number
  starts_at: number
  ends_at: number
  /** It comes round again so long after each beginning; 0 for never. */
  every: number
  round: number
  /** The group that its buyer was invited to. */
  team_id?: number
}

/** What a kind of sale does with an order that was paid for, or that ended. */
interface Steps {
  paid?: (db: Database, order: Order, offer: Offer, now: number) => void
  ended?: (db: Database, order: Order) => void
}
const steps = new Map<Offer['kind'], Steps>()
export const defineOfferSteps = (kind: Offer['kind'], offerSteps: Steps) => void steps.set(kind, offerSteps)

export const offerById = (db: Database, kind: Offer['kind'], id: number): Offer =>
  db.one<Offer>('SELECT * FROM offer WHERE id = :id AND kind = :kind', { id, kind }) ?? refuse(REFUSED.notThere, '活动不存在')

export const statusOf = ({ starts_at, ends_at }: Offer, now: number) => (starts_at > now ? 'pending' : ends_at <= now ? 'ended' : 'ongoing')

/** In SQL, for an offer: merchants can take its product off the shelf. */
export const IS_OFFERED = 'product_id IN (SELECT id FROM product WHERE on_shelf)'

/** How many can be bought from now. */
export const openOffers = (db: Database, kind: Offer['kind'], now: number) =>
  db.value<number>(
    `SELECT COUNT(*) FROM offer WHERE kind = :kind AND ${IS_OFFERED} AND starts_at <= :now AND ends_at > :now AND taken < quota`,
    {
      kind,
      now,
    },
  )!

/** The member's order in a sale; one that ended does not count. */
export const orderIn = (db: Database, { id, round }: Offer, memberId: number | undefined) =>
  db.one<Order>(
    `SELECT p.* FROM purchase p JOIN offer_order o ON o.order_id = p.id
    WHERE o.offer_id = :id AND o.round = :round AND p.payer_id = :memberId AND p.status NOT IN (${ORDER.cancelled}, ${ORDER.refunded})`,
    { id, round, memberId: memberId ?? 0 },
  )

/** Refuses where the member, or a visitor, cannot have a piece now. */
export function checkPiece(db: Database, offer: Offer, memberId: number | undefined, now: number): void {
  const status = statusOf(offer, now)
  if (status !== 'ongoing') refuse(REFUSED.notNow, status === 'pending' ? '活动还没有开始' : '活动已经结束')
  if (orderIn(db, offer, memberId)) refuse(REFUSED.notNow, '这件商品每人限购一次')
  if (offer.taken >= offer.quota) refuse(REFUSED.soldOut, '已经抢完了，下次早点来')
  if (memberId) checkGivenUp(db, memberId, productById(db, offer.product_id), now)
}

/** Takes one piece for an order, or says why there is none. Belongs into the transaction that places it. */
export function takePiece(db: Database, { id, kind }: Offer, memberId: number, now: number): void {
  // Read anew: others may have been quicker.
  checkPiece(db, offerById(db, kind, id), memberId, now)
  db.run('UPDATE offer SET taken = taken + 1 WHERE id = :id', { id })
}

/** So many pieces sample members have bought by now: the most at once, and not in each round as many. */
function boughtBy(now: number, { id, quota, round, starts_at, ends_at }: Offer): number {
  const percent = 50 + ((id * 37 + round * 29) % 51)
  return Math.floor((quota * percent * Math.sqrt((now - starts_at) / (ends_at - starts_at))) / 100)
}

function sellToGuests(db: Database, now: number): void {
  for (const offer of db.all<Offer>(
    "SELECT * FROM offer WHERE kind = 'seckill' AND taken < quota AND starts_at <= :now AND ends_at > :now",
    {
      now,
    },
  )) {
    const guests = boughtBy(now, offer)
    if (guests > offer.guests) db.update('offer', offer.id, { guests, taken: Math.min(offer.quota, offer.taken + guests - offer.guests) })
  }
}

export const noteOrder = (db: Database, { id: offer_id, round, team_id = 0 }: Offer, order_id: number) =>
  db.insert('offer_order', { order_id, offer_id, round, team_id })
export const inviteTo = (db: Database, teamId: number, orderId: number) =>
  db.run('UPDATE offer_order SET team_id = :teamId WHERE order_id = :orderId', { teamId, orderId })

const offerOf = (db: Database, orderId: number) =>
  db.one<Offer & { sold_in: number }>(
    'SELECT f.*, o.round AS sold_in, o.team_id FROM offer f JOIN offer_order o ON o.offer_id = f.id WHERE o.order_id = :orderId',
    { orderId },
  )

/** Nobody joins a group after the sale; what was caught in a rush may still be paid for. */
export function checkOffer(db: Database, orderId: number, now: number): void {
  const offer = offerOf(db, orderId)
  if (offer?.kind === 'group' && (offer.sold_in !== offer.round || offer.ends_at <= now)) refuse(REFUSED.notNow, '活动已经结束')
}

export function noteOfferPaid(db: Database, order: Order, now: number): void {
  const offer = offerOf(db, order.id)
  if (offer) steps.get(offer.kind)?.paid?.(db, order, offer, now)
}

/** Puts the piece of an order that ended back on sale. False when it belongs on the shelf: after a sale that doesn't come round again. */
export function returnPiece(db: Database, order: Order, now: number): boolean {
  const offer = offerOf(db, order.id)
  if (!offer) return false
  steps.get(offer.kind)?.ended?.(db, order)
  // Each round brings all its pieces anew.
  if (offer.sold_in !== offer.round || offer.ends_at <= now) return offer.every > 0
  db.run('UPDATE offer SET taken = taken - 1 WHERE id = :id', { id: offer.id })
  return true
}

/** A paid order whose goods wait until its group is full. */
export const isHeld = (db: Database, orderId: number) =>
  db.has('SELECT 1 FROM offer_order WHERE order_id = :orderId AND held = 1', { orderId })
/** Whose price it was bought at; nothing for an order at the usual price. */
export const offerKind = (db: Database, orderId: number): Offer['kind'] | '' => offerOf(db, orderId)?.kind ?? ''
/** Bought at the price of a group. */
export const isForGroup = (db: Database, orderId: number) => offerKind(db, orderId) === 'group'
export const hold = (db: Database, orderId: number, isHeld: boolean) =>
  db.run('UPDATE offer_order SET held = :held WHERE order_id = :orderId', { orderId, held: Number(isHeld) })
/** In SQL, for a purchase. */
export const IS_HELD = 'id IN (SELECT order_id FROM offer_order WHERE held = 1)'

export default defineFamily({
  tables: `
    CREATE TABLE offer (
      id INTEGER PRIMARY KEY, kind TEXT NOT NULL, product_id INTEGER NOT NULL, sku_key TEXT NOT NULL, points INTEGER NOT NULL, cash INTEGER NOT NULL,
      size INTEGER NOT NULL, quota INTEGER NOT NULL, taken INTEGER NOT NULL CHECK (taken BETWEEN 0 AND quota),
      starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL, every INTEGER NOT NULL, round INTEGER NOT NULL DEFAULT 1,
      guests INTEGER NOT NULL DEFAULT 0);
    CREATE TABLE offer_order (
      order_id INTEGER PRIMARY KEY, offer_id INTEGER NOT NULL, round INTEGER NOT NULL, held INTEGER NOT NULL DEFAULT 0,
      team_id INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX offer_order_offer ON offer_order (offer_id, round);
  `,
  firstData: (now) => ({
    offer: SAMPLE_OFFERS.map(({ price: [points, cash], times, ...offer }) => {
      const [starts_at, ends_at, every] = times(now)
      return { ...offer, points, cash: fen(cash), starts_at, ends_at, every, guests: offer.taken }
    }),
  }),
  passTime(db, now) {
    db.run(
      `UPDATE offer SET taken = 0, guests = 0, round = round + 1,
        starts_at = starts_at + every * CAST((:now - ends_at) / every + 1 AS INTEGER),
        ends_at = ends_at + every * CAST((:now - ends_at) / every + 1 AS INTEGER)
      WHERE every > 0 AND ends_at <= :now`,
      { now },
    )
    sellToGuests(db, now)
  },
})
