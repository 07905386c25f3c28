/** Money off in a shop from a sum on. It is counted at the counter, never in the app. */
import { defineFamily, type Database, type RowOf } from '../family'
import { beginning, ending, SAMPLE_PROMOTIONS } from '../samples/activities'
import { DAY, timeText } from '../time'
import { defineBrandActivities } from '../brands/brand-activities'
import { brandById, brandTag } from '../brands/brands'
import { OWN_SHOPS } from '../brands/left-alone'

interface Promotion extends RowOf<typeof TABLES, 'promotion'> {
  /** [from, off] in yuan, as JSON. */
  rules: string
  scope: 'all' | 'category'
}

const rulesOf = ({ rules }: Promotion) =>
  (JSON.parse(rules) as [number, number][]).map(([threshold_amount, discount_amount]) => ({ threshold_amount, discount_amount }))

/** Of one brand, or of all of them for 0. Where no store takes guests, nobody can use them. */
export const runningPromotions = (db: Database, brandId: number, now: number) =>
  db
    .all<Promotion>(
      `SELECT * FROM promotion WHERE :brandId IN (0, brand_id) AND starts_at <= :now AND ends_at > :now
        AND brand_id IN (SELECT brand_id FROM store WHERE NOT is_paused) ORDER BY starts_at DESC, id`,
      {
        brandId,
        now,
      },
    )
    .map((promotion) => ({
      id: promotion.id,
      activity_type: 'promotion',
      type_name: '满减',
      ...brandTag(brandById(db, promotion.brand_id)),
      title: promotion.name,
      name: promotion.name,
      image: brandById(db, promotion.brand_id).cover_image,
      status: 1,
      start_at: timeText(promotion.starts_at),
      end_at: timeText(promotion.ends_at),
      promotion_rules: rulesOf(promotion),
      scope_summary: promotion.scope === 'all' ? '到店付款时用，全部商品' : `到店付款时用，限${promotion.scope_name}`,
    }))

defineBrandActivities('promotion', '满减', '', (db, brandId, now) =>
  runningPromotions(db, brandId, now).map(({ id, title, image, promotion_rules, start_at, end_at }) => ({
    id,
    title,
    image,
    price_text: promotion_rules.map((rule) => `满 ${rule.threshold_amount} 减 ${rule.discount_amount}`)[0],
    extra_text: '到店付款时用',
    time_text: `${start_at.slice(0, 16)} - ${end_at.slice(0, 16)}`,
    status: 1,
    status_key: 'ongoing',
    status_text: '进行中',
  })),
)

const TABLES = `
  CREATE TABLE promotion (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, rules TEXT NOT NULL, scope TEXT NOT NULL, scope_name TEXT NOT NULL,
    starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL);
`

export default defineFamily({
  tables: TABLES,
  renews: { promotion: `ends_at > :now OR brand_id IN ${OWN_SHOPS}` },
  firstData: (now) => ({
    promotion: SAMPLE_PROMOTIONS.map(({ days, scope_name = '', ...promotion }) => ({
      ...promotion,
      scope_name,
      starts_at: beginning(now, -24 * promotion.id),
      ends_at: ending(now, 24 * days),
    })),
  }),
  /** The shops go on with them month by month. */
  passTime: (db, now) =>
    void db.run('UPDATE promotion SET starts_at = :now, ends_at = :later WHERE ends_at <= :now', { now, later: now + 30 * DAY }),
})
