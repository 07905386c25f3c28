/** What members have looked at and done lately. */
import type { FootprintCategory, FootprintRecord } from '@/api/modules/collections'
import type { userApi } from '@/api/modules/user'
import { ORDER } from '@/api/codes/order'
import { TASK_STATUS } from '@/api/codes/task'
import { buyerOf } from '../../products/product-record'
import { priceFor, type Product } from '../../products/products'
import { postRecord, titleOf } from '../../community/post-record'
import { POSTS, type Post } from '../../community/posts'
import { answers, defineFamily, listPage, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { timeText } from '../../time'

/**
 * Goes into the `IN (...)` of the task query as text, since one bound value can't stand for a
 * list. Claimable is added separately where it counts: such a task is already complete, but has
 * brought no eggs yet. With a reward of 50 eggs, a claimable one gives 'complete' with 0 eggs, a
 * claimed one 'complete' with 50.
 */
const REWARDED = `${TASK_STATUS.done}, ${TASK_STATUS.claimed}`

/** Each gives: type, target, target_id, name, eggs, at. */
const FOOTPRINTS: Record<FootprintCategory, string> = {
  goods: `
    SELECT 'view' AS type, 'product' AS target, p.id AS target_id, p.name, 0 AS eggs, v.viewed_at AS at FROM product_view v JOIN product p ON p.id = v.product_id WHERE v.member_id = :memberId
    UNION ALL SELECT 'exchange', 'product', product_id, name, -points, paid_at FROM purchase WHERE payer_id = :memberId AND status IN (${ORDER.paid}, ${ORDER.shipped}, ${ORDER.completed})
    UNION ALL SELECT 'favorite', 'product', p.id, p.name, 0, f.created_at FROM favorite_product f JOIN product p ON p.id = f.product_id WHERE f.member_id = :memberId`,
  content: `
    SELECT 'like' AS type, 'post' AS target, p.id AS target_id, SUBSTR(COALESCE(NULLIF(p.title, ''), p.content), 1, 40) AS name, 0 AS eggs, MAX(a.created_at) AS at
    FROM action a JOIN post p ON a.subject = 'post:' || p.id JOIN post_like l ON l.post_id = p.id AND l.member_id = a.member_id
    WHERE a.member_id = :memberId AND a.name = 'like' GROUP BY p.id
    UNION ALL SELECT 'comment', 'post', p.id, SUBSTR(COALESCE(NULLIF(p.title, ''), p.content), 1, 40), 0, MAX(c.created_at)
    FROM comment c JOIN post p ON p.id = c.post_id WHERE c.member_id = :memberId GROUP BY p.id
    UNION ALL SELECT 'comment', 'task', t.id, t.title, 0, c.created_at FROM task_comment c JOIN task t ON t.id = c.task_id WHERE c.member_id = :memberId
    UNION ALL SELECT 'comment', 'product', p.id, p.name, 0, r.created_at FROM product_review r JOIN product p ON p.id = r.product_id WHERE r.member_id = :memberId AND r.deleted_at = 0`,
  brand: `
    SELECT 'follow' AS type, 'brand' AS target, b.id AS target_id, b.name, 0 AS eggs, f.created_at AS at
    FROM follow f JOIN brand b ON b.id = f.target_id WHERE f.kind = 'brand' AND f.member_id = :memberId`,
  task: `
    SELECT IIF(r.status IN (${REWARDED}, ${TASK_STATUS.claimable}), 'complete', 'participate') AS type, 'task' AS target, t.id AS target_id, t.title AS name,
      IIF(t.coin = 'eggs' AND r.status IN (${REWARDED}), t.reward, 0) AS eggs, IIF(r.status IN (${REWARDED}, ${TASK_STATUS.claimable}), r.changed_at, r.joined_at) AS at
    FROM participation r JOIN task t ON t.id = r.task_id WHERE r.member_id = :memberId`,
}

/** The picture of what it was done with. */
const PICTURE = `CASE target
  WHEN 'product' THEN (SELECT image FROM product WHERE id = target_id)
  WHEN 'post' THEN (SELECT json_extract(images, '$[0]') FROM post WHERE id = target_id)
  WHEN 'brand' THEN (SELECT logo FROM brand WHERE id = target_id)
  ELSE (SELECT cover FROM task WHERE id = target_id) END`

/** What somebody did may be liked too, and has no words of its own. */
const deedName = (db: Database, postId: number, now: number) =>
  titleOf(postRecord(db, db.one<Post>(`${POSTS} WHERE p.id = :postId`, { postId, me: 0 })!, undefined, now))

/**
 * For footprints, the type picks one of the fixed queries above, so the SQL put together there is
 * the code's own, and the member goes in as a bound value. A union takes its column names from its
 * first SELECT; the others must give the same columns in the same order. Deeds of the same moment
 * are sorted by type and target, so that they don't change places between pages. Only a post
 * without a name goes through `deedName`, which costs a further query for each such row.
 */
export default defineFamily({
  spoken: { '/user/history': 'name', '/user/footprints': 'name' },
  routes: {
    'GET /user/history': answers<typeof userApi.getHistory>(({ db, memberId, input }) => {
      // Prices depend on the buyer's level. It is the same for the whole list, so it is read once
      // and not for each product.
      const { level } = buyerOf(db, memberId)
      // The join leaves out looks at products that are no longer in the table. Of two looks at the
      // same moment, the lower product id comes first, which keeps the pages steady.
      return listPage(
        db,
        'SELECT p.*, v.viewed_at FROM product_view v JOIN product p ON p.id = v.product_id WHERE v.member_id = :memberId ORDER BY v.viewed_at DESC, p.id',
        { memberId },
        input.page(20),
        (product: Product & { viewed_at: number }) => {
          // The row holds every column of the product. Only those named here go out, so a new
          // column stays inside until it is added.
          const { id, name, image, source, viewed_at } = product
          // Worked out when the list is asked for, so an old look shows the price of now at the
          // member's present level.
          const { points, cash } = priceFor(product, level)
          return { id, name, image, source, points, cash: yuan(cash), viewed_at: timeText(viewed_at) }
        },
      )
    }),
    'DELETE /user/history': answers<typeof userApi.clearHistory>(({ db, memberId, input }) => {
      // No list at all means everything, while a list that is there but empty becomes '[]' and
      // takes nothing out. The two must stay apart, or clearing a selection of none would clear
      // the whole history.
      const ids = input.has('ids') ? JSON.stringify(input.list('ids')) : ''
      // The ids are those of products, passed as one JSON text, so the statement is the same for
      // any number of them: [2] becomes '[2]', from which `json_each` gives 2. The inner IIF hands
      // it valid JSON even when no list came. The member's condition stands outside the brackets
      // and so holds in both cases; without it, clearing would reach everybody's looks.
      db.run(
        "DELETE FROM product_view WHERE member_id = :memberId AND (:ids = '' OR product_id IN (SELECT value FROM json_each(IIF(:ids = '', '[]', :ids))))",
        { memberId, ids },
      )
      return { message: '已清除' }
    }),
    'GET /user/footprints': answers<typeof userApi.getFootprints>(({ db, memberId, input, now }) =>
      listPage(
        db,
        `SELECT *, ${PICTURE} AS image FROM (${FOOTPRINTS[input.oneOf('type', ['goods', 'content', 'brand', 'task'])]}) ORDER BY at DESC, type, target_id`,
        { memberId },
        input.page(20),
        ({ at, image, ...footprint }: Omit<FootprintRecord, 'created_at'> & { at: number }) => ({
          ...footprint,
          name: footprint.name || (footprint.target === 'post' ? deedName(db, footprint.target_id, now) : ''),
          image: image ?? '',
          created_at: timeText(at),
        }),
      ),
    ),
  },
})
