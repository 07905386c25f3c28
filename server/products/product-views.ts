/** Which products a member has looked at, each with its last time, for a month. */
import { defineFamily, type Database } from '../family'
import { SHOP_VISITS } from '../samples/shop-visits'
import { DAY, HOUR } from '../time'

const KEPT = 30 * DAY

export const noteView = (db: Database, memberId: number, productId: number, now: number) =>
  void db.run(
    `INSERT INTO product_view SELECT :memberId, id, :now FROM product WHERE id = :productId
    ON CONFLICT DO UPDATE SET viewed_at = excluded.viewed_at`,
    { memberId, productId, now },
  )

/** [product, hours ago] */
const SEEN: [number, number][] = [
  [1, 2],
  [5, 3],
  [104, 5],
  [9, 27],
  [41, 28],
  [18, 31],
  [7, 76],
  [101, 78],
  [3, 190],
]

export default defineFamily({
  tables: `
    CREATE TABLE product_view (member_id INTEGER NOT NULL, product_id INTEGER NOT NULL, viewed_at INTEGER NOT NULL, PRIMARY KEY (member_id, product_id));
    CREATE INDEX product_view_product ON product_view (product_id);
  `,
  personal: { product_view: 'delete' },
  firstData: (now) => ({
    product_view: [
      ...SEEN.map(([product_id, hours]) => ({ member_id: 1, product_id, viewed_at: now - hours * HOUR })),
      ...SHOP_VISITS.filter(([member]) => member > 1).map(([member_id, product_id, hours]) => ({
        member_id,
        product_id,
        viewed_at: now - hours * HOUR,
      })),
    ],
  }),
  passTime: (db, now) => void db.run('DELETE FROM product_view WHERE viewed_at < :since', { since: now - KEPT }),
})
