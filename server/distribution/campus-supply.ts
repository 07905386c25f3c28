/**
 * Goods that members recommend by a code of their own: whoever buys one within a week of opening its link brings them a part
 * of the money. Of several links to the same thing the last one counts.
 */
import { yuan } from '@/utils/money'
import { defineProgramme, SHARES, type Share } from './order-commission'
import { defineFamily, type Database } from '../family'
import type { Order } from '../orders/order'
import { IN_MALL, type Product } from '../products/products'
import { CAMPUS_PROMOTIONS, CAMPUS_SUPPLY } from '../samples/campus-supply'
import { worksFor } from '../staff/staff'
import { DAY, HOUR } from '../time'

const COUNTS_FOR = 7 * DAY

type Supply = (typeof CAMPUS_SUPPLY)[number]
/** Its product is missing while that isn't sold, or by a shop that a member runs: nobody earns by those. */
export interface Good extends Supply {
  product?: Product
  /** In yuan, for one piece at the usual price. */
  commission: number
}

function goodOf(db: Database, supply: Supply): Good {
  const product = db.one<Product>(
    `SELECT * FROM product WHERE id = :product_id AND ${IN_MALL} AND brand_id IN (SELECT id FROM brand WHERE owner_id = 0)`,
    { product_id: supply.product_id },
  )
  return { ...supply, product, commission: yuan(Math.floor(((product?.cash ?? 0) * supply.percent) / 100)) }
}
export const goodById = (db: Database, id: number): Good | undefined => {
  const supply = CAMPUS_SUPPLY.find((one) => one.id === id)
  return supply && goodOf(db, supply)
}

/** What is sold now, and what brings most first. */
export const goodsIn = (db: Database) =>
  CAMPUS_SUPPLY.map((supply) => goodOf(db, supply))
    .filter((good): good is Good & { product: Product } => !!good.product)
    .sort((one, other) => other.commission - one.commission)

/** A shop's own people earn nothing by its goods. */
export const mayPromote = (db: Database, memberId: number, { product }: Good): boolean =>
  !!product && !worksFor(db, memberId, product.brand_id)

/** Says whose it is and what it leads to. */
export const codeOf = (db: Database, memberId: number, goodId: number): string =>
  `${db.value<string>('SELECT invite_code FROM member WHERE id = :memberId', { memberId })}-${goodId}`

export const goodsLink = (origin: string, code: string): string => `${origin}/campus/goods.html?c=${encodeURIComponent(code)}`

export function behindCode(db: Database, code: string): { memberId: number; good: Good & { product: Product } } | undefined {
  const [, invite, id] = /^(\w{1,20})-(\d{1,6})$/.exec(code) ?? []
  const good = goodById(db, Number(id))
  const memberId = db.value<number>('SELECT id FROM member WHERE invite_code = :invite AND disabled_at IS NULL', { invite: invite ?? '' })
  return good?.product && memberId && mayPromote(db, memberId, good) ? { memberId, good: { ...good, product: good.product } } : undefined
}

export const takeCode = (db: Database, memberId: number, goodId: number, now: number, clicks = 0): void =>
  void db.run(
    `INSERT INTO campus_promotion VALUES (:memberId, :goodId, :clicks, :now)
    ON CONFLICT (member_id, good_id) DO UPDATE SET clicks = clicks + excluded.clicks`,
    { memberId, goodId, clicks, now },
  )

/** Who opens their own link has come by nobody's. */
export function noteLead(db: Database, buyerId: number, code: string, seenAt: number): boolean {
  const found = behindCode(db, code)
  if (found && found.memberId !== buyerId)
    db.run(
      `INSERT INTO campus_lead VALUES (:buyerId, :goodId, :promoterId, :seenAt)
      ON CONFLICT (buyer_id, good_id) DO UPDATE SET promoter_id = excluded.promoter_id, seen_at = excluded.seen_at
      WHERE excluded.seen_at >= seen_at`,
      { buyerId, goodId: found.good.id, promoterId: found.memberId, seenAt },
    )
  return !!found
}

/** All of a member's codes, the newest first, with what each has brought; what went back counts no more. */
export const promotionsOf = (db: Database, memberId: number) =>
  db
    .all<{ good_id: number; clicks: number }>(
      'SELECT good_id, clicks FROM campus_promotion WHERE member_id = :memberId ORDER BY created_at DESC, good_id DESC',
      { memberId },
    )
    .map(({ good_id, clicks }) => {
      const code = codeOf(db, memberId, good_id)
      const { orders, fen } = db.one<{ orders: number; fen: number }>(
        `SELECT COUNT(DISTINCT order_id) AS orders, COALESCE(SUM(fen), 0) AS fen FROM ${SHARES}
        WHERE member_id = :memberId AND programme = 'campus' AND link = :code AND state <> 'gone'`,
        { memberId, code },
      )!
      return { goodId: good_id, code, clicks, orders, fen }
    })

function find(db: Database, { payer_id, product_id, brand_id }: Order, at: number): Share[] {
  const supply = CAMPUS_SUPPLY.find((one) => one.product_id === product_id)
  const memberId =
    supply &&
    db.value<number>(
      'SELECT promoter_id FROM campus_lead WHERE buyer_id = :payer_id AND good_id = :goodId AND seen_at BETWEEN :since AND :at',
      { payer_id, goodId: supply.id, since: at - COUNTS_FOR, at },
    )
  if (!memberId || worksFor(db, memberId, brand_id)) return []
  return [{ memberId, reason: 'link', percent: supply.percent, link: codeOf(db, memberId, supply.id) }]
}
defineProgramme('campus', { find, replaces: ['distribution'], kind: 'promote', title: '校园推广的佣金' })

export default defineFamily({
  tables: `
    CREATE TABLE campus_promotion (
      member_id INTEGER NOT NULL, good_id INTEGER NOT NULL, clicks INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, good_id));
    CREATE TABLE campus_lead (
      buyer_id INTEGER NOT NULL, good_id INTEGER NOT NULL, promoter_id INTEGER NOT NULL, seen_at INTEGER NOT NULL, PRIMARY KEY (buyer_id, good_id));
  `,
  personal: {
    campus_promotion: 'delete',
    campus_lead: (db, memberId) => void db.run('DELETE FROM campus_lead WHERE :memberId IN (buyer_id, promoter_id)', { memberId }),
  },
  firstData: (now) => ({
    campus_promotion: CAMPUS_PROMOTIONS.map(([member_id, good_id, clicks]) => ({
      member_id,
      good_id,
      clicks,
      created_at: now - good_id * DAY,
    })),
    // Just before order 48.
    campus_lead: [{ buyer_id: 11, good_id: 2, promoter_id: 5, seen_at: now - 3 * HOUR }],
  }),
  passTime: (db, now) => void db.run('DELETE FROM campus_lead WHERE seen_at < :since', { since: now - COUNTS_FOR }),
})
