/** What members keep besides products: posts, and all of it side by side. */
import { REFUSED } from '@/api/codes'
import type { communityApi } from '@/api/modules/community'
import type { userApi } from '@/api/modules/user'
import type { FavoriteItem } from '@/api/modules/collections'
import type { Brand } from '../../brands/brands'
import { markupOf, postRecord, titleOf } from '../../community/post-record'
import { postOf, POSTS, SEEN, type Post } from '../../community/posts'
import { buyerOf, productRecord } from '../product-record'
import type { Product } from '../products'
import { answers, defineFamily, listPage, refuse, type Call } from '../../family'
import { HOUR, timeText } from '../../time'

const PAGE = 20

function setFavorite(call: Call, favorited: boolean) {
  const { db, memberId, now } = call
  const post = { id: postOf(call).id, memberId }
  if (favorited) db.run('INSERT OR IGNORE INTO favorite_post VALUES (:memberId, :id, :now)', { ...post, now })
  else db.run('DELETE FROM favorite_post WHERE member_id = :memberId AND post_id = :id', post)
  return { favorited }
}

const KEPT_POSTS = `
  SELECT f.created_at AS kept_at, p.* FROM favorite_post f JOIN (${POSTS} WHERE ${SEEN}) p ON p.id = f.post_id
  WHERE f.member_id = :memberId ORDER BY f.created_at DESC, p.id DESC`

/** The newest products and posts, which have pages of their own, and all brands. Stores have no favourites of their own yet. */
const KINDS: Record<string, (call: Call) => FavoriteItem[]> = {
  product: ({ db, memberId }) =>
    db
      .all<Product>(
        'SELECT p.* FROM favorite_product f JOIN product p ON p.id = f.product_id WHERE f.member_id = :memberId ORDER BY f.created_at DESC LIMIT :size',
        { memberId, size: PAGE },
      )
      .map((product) => {
        const { id, name, image, source, price_points_payable, price_cash_payable } = productRecord(db, product, buyerOf(db, memberId))
        return { id, name, image, source, points: price_points_payable, cash_price: price_cash_payable }
      }),
  content: ({ db, memberId, now }) =>
    db
      .all<Post>(`${KEPT_POSTS} LIMIT :size`, { memberId, me: memberId, size: PAGE })
      .map((post) => postRecord(db, post, memberId, now))
      .map((record) => ({ id: record.id, name: markupOf(titleOf(record)) || record.content || '', image: record.images?.[0] })),
  store: () => [],
  brand: ({ db, memberId }) =>
    db
      .all<Brand>(
        'SELECT b.* FROM favorite_brand f JOIN brand b ON b.id = f.brand_id WHERE f.member_id = :memberId ORDER BY f.created_at DESC',
        { memberId },
      )
      .map(({ id, name, cover_image }) => ({ id, name, image: cover_image })),
}

export default defineFamily({
  tables: `
    CREATE TABLE favorite_post (member_id INTEGER NOT NULL, post_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, post_id));
    CREATE INDEX favorite_post_post ON favorite_post (post_id);
  `,
  personal: { favorite_post: 'delete' },
  firstData: (now) => ({
    favorite_post: [
      [1, 4, 9],
      [1, 15, 40],
      [1, 2, 74],
      [1, 10, 200],
      [2, 8, 18],
    ].map(([member_id, post_id, hours]) => ({ member_id, post_id, created_at: now - hours! * HOUR })),
  }),
  spoken: { '/user/favorites': 'name', '/community/posts': 'type' },
  routes: {
    'GET /user/favorites': answers<typeof userApi.getFavorites>((call) => ({
      list: (call.input.pick('type', KINDS) ?? refuse(REFUSED.badRequest, '参数不正确：type'))(call),
    })),
    'GET /community/posts': answers<typeof communityApi.getPosts>(({ db, memberId, input, now }) => {
      input.oneOf('type', ['favorite'])
      return listPage(db, KEPT_POSTS, { memberId, me: memberId }, input.page(), ({ kept_at, ...post }: Post & { kept_at: number }) => {
        const record = postRecord(db, post, memberId, now)
        const { id, content, images, user_nickname, source_label, like_count, comment_count, view_count } = record
        return {
          id,
          cover: images?.[0] ?? '',
          type: post.brand_id ? '品牌' : source_label,
          title: markupOf(titleOf(record)),
          description: content,
          author: user_nickname,
          favorited_at: timeText(kept_at),
          likes: like_count,
          comments: comment_count,
          views: view_count,
        }
      })
    }),
    'POST /community/favorite': answers<typeof communityApi.favoritePost>((call) => setFavorite(call, true)),
    'POST /community/unfavorite': answers<typeof communityApi.unfavoritePost>((call) => setFavorite(call, false)),
  },
})
