/** Who is a member of which brand. Each brand keeps its own growth, apart from that of Pembrik. */
import { ORDER } from '@/api/codes/order'
import { defineFamily, type Database } from '../family'
import { FEN_PER_EGG } from '@/utils/money'
import { DAY } from '../time'
import { isWelcome, welcomeSource } from '../coupons/brand-benefits'
import { mustBeRun, type Brand } from '../brands/brands'
import { book } from '../eggs/ledger'
import { NO_SAMPLE } from '../products/products'
import { byOwnPeople } from '../staff/staff'
import { recordAction } from '../members/actions'
import { MEAL, COMBO_ORDER } from '@/api/codes/dining'

/** Lowest first. */
export const BRAND_LEVELS = [
  { value: 1, name: '普通会员', minGrowth: 0 },
  { value: 2, name: '银卡会员', minGrowth: 300 },
  { value: 3, name: '金卡会员', minGrowth: 1000 },
]
/** Brands that wear a look of their own promise this to whoever joins. */
export const JOIN_GIFT = 300

/**
 * Keeps the levels that are reached and takes the last, which is the highest only because
 * BRAND_LEVELS runs upwards: 999 gives level 2, 1000 gives level 3. The level at 0 is what keeps
 * pop() from finding nothing, so growth must not be negative.
 */
export const brandLevelOf = (growth: number) => BRAND_LEVELS.filter(({ minGrowth }) => growth >= minGrowth).pop()!

/**
 * One for each yuan that was paid there since. It is read from the orders themselves, so what is cancelled or paid back counts
 * no longer.
 */
export const BRAND_GROWTH = `m.growth + (
  COALESCE((SELECT SUM(p.cash + p.points * ${FEN_PER_EGG}) FROM purchase p WHERE p.payer_id = m.member_id AND p.brand_id = m.brand_id AND p.${NO_SAMPLE}
    AND p.paid_at >= m.joined_at AND p.status IN (${[ORDER.paid, ORDER.shipped, ORDER.completed, ORDER.refunding].join()})), 0)
  + COALESCE((SELECT SUM(d.final_amount) FROM meal d WHERE d.member_id = m.member_id AND d.brand_id = m.brand_id
    AND d.created_at >= m.joined_at AND NOT d.charge_id AND d.paid_at IS NOT NULL AND d.status <> ${MEAL.cancelled} AND NOT ${byOwnPeople('d')}), 0)
  + COALESCE((SELECT SUM(t.amount - t.charged) FROM venue_session t WHERE t.member_id = m.member_id AND t.brand_id = m.brand_id
    AND t.closed_at >= m.joined_at AND t.pay_type <> '' AND NOT ${byOwnPeople('t')}), 0)
  + COALESCE((SELECT SUM(c.amount) FROM combo_order c WHERE c.member_id = m.member_id AND c.brand_id = m.brand_id
    AND c.paid_at >= m.joined_at AND c.status IN (${COMBO_ORDER.paid}, ${COMBO_ORDER.used}) AND NOT ${byOwnPeople('c')}), 0)
  + COALESCE((SELECT SUM(k.cash) FROM own_punch_card o JOIN punch_card k ON k.id = o.card_id AND k.brand_id = m.brand_id
    WHERE o.member_id = m.member_id AND o.paid_at >= m.joined_at), 0)) / 100`

/**
 * BRAND_GROWTH names its columns through `m`, so brand_member must keep that alias here. ORDER BY
 * means the computed growth, not the stored column of the same name, because SQLite looks among
 * the result's aliases first.
 */
export const brandsJoinedBy = (db: Database, memberId: number) =>
  db.all<{ id: number; name: string; logo: string; growth: number; joined_at: number }>(
    `
    SELECT b.id, b.name, b.logo, ${BRAND_GROWTH} AS growth, m.joined_at FROM brand_member m JOIN brand b ON b.id = m.brand_id
    WHERE m.member_id = :memberId ORDER BY growth DESC`,
    { memberId },
  )

/**
 * Reads every brand that the member has joined, with its growth, and picks one. Undefined stands
 * both for a visitor without an id and for somebody who has not joined.
 */
export const membershipAt = (db: Database, brandId: number, memberId: number | undefined) =>
  memberId === undefined ? undefined : brandsJoinedBy(db, memberId).find(({ id }) => id === brandId)

/**
 * Without a member id the look of the brand alone decides, so a visitor may be shown a gift. With
 * an id, isWelcome has its say as well, and joinBrand relies on that before it books.
 */
export const givesJoinGift = (db: Database, brandId: number, memberId: number | undefined, now: number) =>
  db.has("SELECT 1 FROM brand_look WHERE brand_id = :brandId AND template <> 'normal'", { brandId }) &&
  (!memberId || isWelcome(db, brandId, JOIN_GIFT, memberId, now))

/** Once: whoever asks twice stays a member and gets no second gift. */
export function joinBrand(db: Database, brand: Brand, memberId: number, now: number): void {
  mustBeRun(db, brand.id)
  // The membership, the action and the gift belong together: a member row that stayed without its
  // gift would end every later try at the check of `changes`.
  db.transaction(() => {
    // The values go in by the order of the columns, with 0 as the stored growth. The primary key
    // of brand and member makes a second insert count as 0 changes, so the action and the gift are
    // not reached again.
    const { changes } = db.run('INSERT OR IGNORE INTO brand_member VALUES (:brandId, :memberId, 0, :now)', {
      brandId: brand.id,
      memberId,
      now,
    })
    if (!changes) return
    recordAction(db, memberId, 'member', `brand:${brand.id}`, now)
    if (!givesJoinGift(db, brand.id, memberId, now)) return
    // The source is made from the brand and the member, so it names this one gift and not just its
    // kind. The eggs are booked as bound.
    book(
      db,
      {
        memberId,
        amount: JOIN_GIFT,
        kind: 'activity',
        title: `加入${brand.name}会员`,
        source: welcomeSource(brand.id, memberId),
        brandId: brand.id,
        bound: true,
      },
      now,
    )
  })
}

export default defineFamily({
  tables: `
    CREATE TABLE brand_member (brand_id INTEGER NOT NULL, member_id INTEGER NOT NULL, growth INTEGER NOT NULL DEFAULT 0, joined_at INTEGER NOT NULL, PRIMARY KEY (brand_id, member_id));
    CREATE INDEX brand_member_member ON brand_member (member_id);
  `,
  personal: { brand_member: 'delete' },
  // The growth given here is only the stored part, to which BRAND_GROWTH adds what was paid since
  // joined_at. Rows lie nine days apart: the first joined 40 days ago, the tenth 40 + 9 * 9 = 121.
  firstData: (now) => ({
    brand_member: [
      [1, 1, 420],
      [3, 1, 60],
      [1, 2, 1260],
      [4, 2, 330],
      [7, 11, 900],
      [7, 2, 1180],
      [7, 3, 340],
      [7, 4, 120],
      [7, 10, 75],
      [7, 12, 210],
    ].map(([brand_id, member_id, growth], i) => ({ brand_id, member_id, growth, joined_at: now - (40 + i * 9) * DAY })),
  }),
})
