/** What members care for, read from what they looked at, kept, bought, did and liked. */
import type { Database } from '../family'

/** Rows of `key` and `weight`: whoever kept or bought something cares more than whoever had a look. */
const PRODUCT_KINDS = `
  SELECT p.category_id AS key, 1 AS weight FROM product_view x JOIN product p ON p.id = x.product_id WHERE x.member_id = :me AND :looks
  UNION ALL SELECT p.category_id, 2 FROM favorite_product x JOIN product p ON p.id = x.product_id WHERE x.member_id = :me
  UNION ALL SELECT p.category_id, 3 FROM purchase x JOIN product p ON p.id = x.product_id WHERE x.member_id = :me AND x.paid_at IS NOT NULL`
const TASK_KINDS = 'SELECT t.type AS key, 1 AS weight FROM participation x JOIN task t ON t.id = x.task_id WHERE x.member_id = :me'
const POST_KINDS = `
  SELECT p.category_id AS key, 1 AS weight FROM post_view x JOIN post p ON p.id = x.post_id WHERE x.member_id = :me AND :looks
  UNION ALL SELECT p.category_id, 2 FROM post_like x JOIN post p ON p.id = x.post_id WHERE x.member_id = :me
  UNION ALL SELECT category_id, 3 FROM post WHERE member_id = :me AND source = 'user'`

/** From 0 to 1, beside what they care for most. What is of no kind says nothing. */
function sharesOf<Key>(db: Database, rows: string, values: { me: number; looks?: number }): Map<Key, number> {
  const kinds = db.all<{ key: Key; weight: number }>(
    `SELECT key, SUM(weight) AS weight FROM (${rows}) WHERE key <> 0 GROUP BY key ORDER BY 2 DESC, 1`,
    values,
  )
  return new Map(kinds.map(({ key, weight }) => [key, weight / kinds[0]!.weight]))
}

/** Without `looks`, what they only looked at tells nothing: members decide that themselves. */
export const productInterests = (db: Database, me: number, looks = true) =>
  sharesOf<number>(db, PRODUCT_KINDS, { me, looks: Number(looks) })
export const taskInterests = (db: Database, me: number) => sharesOf<string>(db, TASK_KINDS, { me })
export const postInterests = (db: Database, me: number, looks = true) => sharesOf<number>(db, POST_KINDS, { me, looks: Number(looks) })

/** Brands that they follow, keep, belong to or bought from: the more of it, the closer. */
const BRANDS = `
  SELECT target_id AS key, 1 AS weight FROM follow WHERE member_id = :me AND kind = 'brand'
  UNION ALL SELECT brand_id, 1 FROM favorite_brand WHERE member_id = :me
  UNION ALL SELECT brand_id, 1 FROM brand_member WHERE member_id = :me
  UNION ALL SELECT DISTINCT brand_id, 1 FROM purchase WHERE member_id = :me AND paid_at IS NOT NULL`
export const closeBrands = (db: Database, memberId: number) => sharesOf<number>(db, BRANDS, { me: memberId })
