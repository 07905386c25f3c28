/**
 * Groups of a group-buy. Whoever pays gets a seat: in the group that they were invited to, else in the oldest with room, else in
 * a new one. Nothing is sent before a group is full; one that runs out gives everybody back what they have paid.
 */
import { randomInt } from 'node:crypto'
import { defineFamily, type Database, type RowOf } from '../family'
import { COMPANY } from '../samples/offers'
import { DAY } from '../time'
import { usualAddress } from '../members/addresses'
import { hasCome } from '../members/sample-members'
import { notify } from '../messages/notifications'
import { defineOfferSteps, hold, IS_OFFERED, orderIn, type Offer } from '../orders/offers'
import type { Order } from '../orders/order'
import { orderPayable, placeOrders } from '../orders/placing'
import { endOrder } from '../orders/ending'
import { tellOrder } from '../messages/shop-notices'

export interface Team extends RowOf<typeof TABLES, 'team'> {
  /** Members name their group by it. */
  no: string
  status: 'open' | 'full' | 'over'
}

const LIFE = DAY
const SEATS = '(SELECT COUNT(*) FROM seat WHERE team_id = t.id)'

/** Groups that still take members, the next to be full first. */
export const openTeams = (db: Database, { id, round }: Pick<Offer, 'id' | 'round'>, now: number) =>
  db.all<Team & { members: number }>(
    `SELECT t.*, ${SEATS} AS members FROM team t WHERE offer_id = :id AND round = :round AND status = 'open' AND ends_at > :now ORDER BY t.id`,
    { id, round, now },
  )

export const membersOf = (db: Database, teamId: number) =>
  db.all<{ id: number; nickname: string; avatar: string }>(
    'SELECT m.id, m.nickname, m.avatar FROM seat s JOIN member m ON m.id = s.member_id WHERE s.team_id = :teamId ORDER BY s.joined_at, s.order_id',
    { teamId },
  )

export const teamOf = (db: Database, orderId: number) =>
  db.one<Team>('SELECT t.* FROM team t JOIN seat s ON s.team_id = t.id WHERE s.order_id = :orderId', { orderId })

const tell = (db: Database, memberId: number, tab: string, title: string, content: string, orderId: number, now: number) =>
  notify(
    db,
    memberId,
    { category: 'order', title, content, route: `/pages/marketing/group-buy/my-groups?tab=${tab}`, bizType: 'order', bizId: orderId },
    now,
  )

function takeSeat(db: Database, order: Order, offer: Offer, now: number): void {
  const teams = openTeams(db, offer, now)
  const team = teams.find(({ id }) => id === offer.team_id) ?? teams[0]
  const id =
    team?.id ??
    db.insert('team', {
      no: String(randomInt(1e8)).padStart(8, '0'),
      offer_id: offer.id,
      round: offer.round,
      size: offer.size,
      status: 'open',
      created_at: now,
      ends_at: Math.min(now + LIFE, offer.ends_at),
    })
  db.insert('seat', { order_id: order.id, team_id: id, member_id: order.member_id, joined_at: now })
  hold(db, order.id, true)
  if ((team?.members ?? 0) + 1 < offer.size) return
  db.update('team', id, { status: 'full' })
  for (const seat of seatsOf(db, id)) {
    hold(db, seat.order_id, false)
    // From now on the parcel is packed.
    db.update('purchase', seat.order_id, { changed_at: now })
    // Of the last one the shop hears with its payment.
    if (seat.order_id !== order.id) tellOrder(db, db.one<Order>('SELECT * FROM purchase WHERE id = :id', { id: seat.order_id })!, now)
    tell(db, seat.member_id, 'success', '拼团成功', `「${order.name}」人齐了，很快发货。`, seat.order_id, now)
  }
}

const seatsOf = (db: Database, teamId: number) =>
  db.all<{ order_id: number; member_id: number }>('SELECT * FROM seat WHERE team_id = :teamId', { teamId })

function giveUp(db: Database, team: Team, now: number): void {
  db.transaction(() => {
    db.update('team', team.id, { status: 'over' })
    for (const { order_id, member_id } of seatsOf(db, team.id)) {
      const order = db.one<Order>('SELECT * FROM purchase WHERE id = :order_id', { order_id })!
      hold(db, order_id, false)
      endOrder(db, order, now)
      tell(db, member_id, 'failed', '没有成团', `「${order.name}」人没有凑齐，付过的已退回。`, order_id, now)
    }
  })
}

/**
 * Somebody has to be first: as long as a sale lasts, two sample members wait there for others. Once their group is full the next two
 * do, who also join whoever began one meanwhile. Nobody's own account does so by itself.
 */
function keepCompany(db: Database, now: number): void {
  for (const offer of db.all<Offer>(
    `SELECT * FROM offer WHERE kind = 'group' AND ${IS_OFFERED} AND starts_at <= :now AND ends_at > :now AND taken < quota`,
    { now },
  )) {
    const waiting = openTeams(db, offer, now).flatMap(({ id }) => seatsOf(db, id).filter(({ member_id }) => isSample(db, member_id)))
    const isFree = (id: number) => isSample(db, id) && !!usualAddress(db, id) && !orderIn(db, offer, id)
    const next = (COMPANY[offer.id] ?? []).filter(isFree).slice(0, Math.max(0, 2 - waiting.length))
    for (const memberId of next)
      db.transaction(() => {
        const [order] = placeOrders(db, memberId, [{ productId: offer.product_id, quantity: 1, skuKey: offer.sku_key }], { offer }, now)
        orderPayable.paid(db, order!.id, now)
      })
  }
}

const isSample = (db: Database, id: number) => !db.has(`SELECT 1 FROM member WHERE id = :id AND ${hasCome('id')}`, { id })

/** Sample members among themselves wait until the sale ends: a new day finds them there as the first one did. */
const waitOn = (db: Database, now: number) =>
  db.run(
    `UPDATE team AS t SET ends_at = (SELECT MIN(:now + ${LIFE}, ends_at) FROM offer WHERE id = t.offer_id)
      WHERE status = 'open' AND ends_at <= :now AND EXISTS (SELECT 1 FROM offer WHERE id = t.offer_id AND round = t.round AND ends_at > :now)
        AND NOT EXISTS (SELECT 1 FROM seat WHERE team_id = t.id AND ${hasCome()})`,
    { now },
  )

defineOfferSteps('group', {
  paid: takeSeat,
  // An account was closed: its seat is free again, unless the group is complete. Nobody is invited to a group that nobody is in.
  ended(db, { id }) {
    db.run("DELETE FROM seat WHERE order_id = :id AND team_id IN (SELECT id FROM team WHERE status = 'open')", { id })
    db.run("DELETE FROM team WHERE status = 'open' AND NOT EXISTS (SELECT 1 FROM seat WHERE team_id = team.id)")
  },
})

const TABLES = `
  CREATE TABLE team (
    id INTEGER PRIMARY KEY, no TEXT NOT NULL, offer_id INTEGER NOT NULL, round INTEGER NOT NULL, size INTEGER NOT NULL, status TEXT NOT NULL,
    created_at INTEGER NOT NULL, ends_at INTEGER NOT NULL);
  CREATE INDEX team_offer ON team (offer_id, round, status);
  CREATE TABLE seat (order_id INTEGER PRIMARY KEY, team_id INTEGER NOT NULL, member_id INTEGER NOT NULL, joined_at INTEGER NOT NULL);
  CREATE INDEX seat_team ON seat (team_id);
  CREATE INDEX seat_member ON seat (member_id);
`

export default defineFamily({
  tables: TABLES,
  personal: {
    // Friends have bought together with them.
    seat: 'keep',
  },
  passTime(db, now) {
    waitOn(db, now)
    db.all<Team>("SELECT * FROM team WHERE status = 'open' AND ends_at <= :now", { now }).forEach((team) => giveUp(db, team, now))
    keepCompany(db, now)
  },
})
