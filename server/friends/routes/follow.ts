/** Following brands and members. */
import type { userApi } from '@/api/modules/user'
import type { communityApi } from '@/api/modules/community'
import type { followApi } from '@/api/modules/follow'
import type { brandFollowApi, brandApi } from '@/api/modules/brand'
import { initialOf } from '@/utils/initials'
import { memberMarks } from '../../community/member-marks'
import { answers, defineFamily, listPage, type Call } from '../../family'
import { isFavoriteBrand } from '../../memberships/brand-favorites'
import { brandById, brandRecord, isRun, namedBrand, storeRating, storeRecord, type Brand, type Store } from '../../brands/brands'
import { memberDishesOf, menuOf } from '../../dining/menus'
import { FOUND, idsWith } from '../../shared/find-words'
import { followBrand, followMember, isFollowing } from '../follows'
import { levelOf } from '../../eggs/levels'
import { cardOf, type Member } from '../../members/members'
import { STORE_DETAILS } from '../../samples/store-details'
import { timeText } from '../../time'

/**
 * The same answer goes out under two names, is_followed and followed, so both must change
 * together. Without a second argument it is worked out for visitorId, which is how the status
 * route asks. The routes that write pass memberId instead, so that what they read and what they
 * store concern the same person.
 */
function brandState(call: Call, memberId = call.visitorId) {
  const followed = isFollowing(call.db, memberId, 'brand', namedBrand(call).id)
  return { is_followed: followed, followed }
}

/**
 * The follow is written first and the state read back afterwards, so the answer comes from the
 * lookup and does not merely echo isFollowed. In the other order it would tell the state before
 * the change. The toggle route depends on this too: it reads the state, hands in its opposite, and
 * a brand that was followed arrives here as false.
 */
function setBrand(call: Call, isFollowed: boolean) {
  followBrand(call.db, call.memberId, namedBrand(call).id, isFollowed, call.now)
  return brandState(call, call.memberId)
}

/**
 * Takes the call first and gives back a function of the brand, so that a list can use it row by
 * row. The two flags come after the spread and therefore win over fields of the same name in
 * brandRecord. Both are looked up for visitorId, once per brand, even in the followed list, whose
 * rows are chosen by memberId.
 */
const followedBrand =
  ({ db, visitorId }: Call) =>
  (brand: Brand) => ({
    ...brandRecord(db, brand),
    is_followed: isFollowing(db, visitorId, 'brand', brand.id),
    is_favorited: isFavoriteBrand(db, visitorId, brand.id),
  })

/** The shelves on which members look for a brand, and the trades that stand there. */
const SHELVES: Record<string, string[]> = {
  food: ['咖啡', '烘焙', '茶', '饮品', '小吃'],
  fashion: ['生活'],
  beauty: [],
  digital: [],
  home: ['家居', '手作', '园艺'],
  sports: ['运动'],
}
/** So many followers make a brand a popular one. */
const HOT_FANS = 8000

/**
 * Each filter has a value that switches it off: 0 for the id, an empty text for the category, 0
 * for the fans, null for the shelf. The filters are joined by AND, so a category outside the
 * chosen shelf finds nothing. With is_hot a brand of 8000 fans is listed and one of 7999 is not.
 */
const listBrands = (call: Call) => {
  const { db, input } = call
  // A shelf without trades is still an array and therefore truthy: beauty becomes '[]', json_each
  // yields no rows, and the list is empty. Only a missing shelf becomes null and lets brands of
  // all categories through.
  const shelf = input.pick('category_id', SHELVES)
  // The shelf travels as JSON text because one bound parameter cannot stand for a list of values.
  // The sort order is put into the SQL itself, since a parameter cannot name a column or a
  // direction; it is one of two fixed strings, never text from the input.
  return listPage(
    db,
    `SELECT * FROM brand WHERE (:id = 0 OR id = :id) AND (:category = '' OR category = :category) AND fans >= :fans
      AND (:shelf IS NULL OR category IN (SELECT value FROM json_each(:shelf))) AND id ${FOUND} AND ${isRun()}
      ORDER BY ${input.flag('is_new') ? 'id DESC' : 'fans DESC'}`,
    {
      id: input.integer('brand_id', 0),
      category: input.text('category', ''),
      fans: input.flag('is_hot') ? HOT_FANS : 0,
      shelf: shelf ? JSON.stringify(shelf) : null,
      found: idsWith(db, input.text('keyword', ''), 'brand', ['name', 'slogan', 'category']),
    },
    input.page(20),
    (brand: Brand) => {
      // The flag is taken from the finished record, so followed cannot differ from is_followed and
      // costs no second lookup. The 1 for verified is the same for each brand and is not read from
      // its row.
      const record = followedBrand(call)(brand)
      return { ...record, followed: record.is_followed, verified: 1 as const }
    },
  )
}

/**
 * Both follow lists sort by the newest follow and then by rowid, so that follows of the same
 * moment keep their order from page to page. Followers whom the member has blocked are left out;
 * the following list has no such filter. A follower is 'mutual' only if the member follows back,
 * otherwise 'none'. For stores, merchant_id counts only as the default for brand_id, and 0 admits
 * the stores of every brand that passes isRun: 7 IN (0, 7) holds for brand 7 alone, 0 IN (0, 7)
 * for any.
 */
export default defineFamily({
  spoken: {
    '/brand/followed-list': 'brand_category',
    '/brand/list': 'category',
    '/brand-store/list': 'features special_services',
  },
  routes: {
    'GET /brand/list': answers<typeof brandApi.getList>(listBrands),
    'GET /brand-store/list': answers<typeof brandApi.getBrandStores>(({ db, input }) =>
      listPage(
        db,
        `SELECT * FROM store s
          WHERE :brandId IN (0, s.brand_id) AND s.brand_id IN (SELECT id FROM brand WHERE ${isRun()}) ORDER BY s.id`,
        { brandId: input.integer('brand_id', input.integer('merchant_id', 0)) },
        input.page(20),
        (store: Store) => {
          // The query admits only stores whose brand_id is found in the brand table, so there is a
          // brand to look up. A brand without an entry in STORE_DETAILS leaves features and
          // special_services undefined and does not break the row.
          const brand = brandById(db, store.brand_id)
          return {
            ...storeRecord(store, brand, input.place('lat', 'lng')),
            poi_review_count: storeRating(db, store, brand).count,
            features: STORE_DETAILS[store.brand_id]?.features,
            special_services: STORE_DETAILS[store.brand_id]?.services,
            has_menu: menuOf(db, brand.id, store.id).length > 0,
            has_member_dishes: memberDishesOf(db, store.brand_id, store.id).length > 0,
          }
        },
      ),
    ),

    'POST /brand/follow': answers<typeof brandApi.follow>((call) => setBrand(call, true)),
    'POST /brand/unfollow': answers<typeof brandApi.unfollow>((call) => setBrand(call, false)),
    // The restaurant's page has one button for both.
    'POST /community/brand-follow': answers<typeof communityApi.toggleBrandFollow>((call) =>
      setBrand(call, !brandState(call, call.memberId).is_followed),
    ),
    'GET /brand/follow/status': answers<typeof brandFollowApi.getFollowStatus>((call) => brandState(call)),
    'GET /brand/followed-list': answers<typeof brandFollowApi.getFollowedList>((call) =>
      listPage(
        call.db,
        "SELECT b.*, f.rowid AS follow_id, f.created_at AS followed_at FROM follow f JOIN brand b ON b.id = f.target_id WHERE f.kind = 'brand' AND f.member_id = :memberId ORDER BY f.created_at DESC, f.rowid",
        { memberId: call.memberId },
        call.input.page(15),
        ({ follow_id, followed_at, ...brand }: Brand & { follow_id: number; followed_at: number }) => ({
          ...followedBrand(call)(brand),
          follow_id,
          brand_category: brand.category,
          brand_desc: brand.slogan,
          followed_at: timeText(followed_at),
        }),
      ),
    ),

    'POST /community/users/:id/follow': answers<typeof communityApi.followUser>((call) => followMember(call, true)),
    'DELETE /community/users/:id/follow': answers<typeof communityApi.unfollowUser>((call) => followMember(call, false)),
    'GET /follow/get-following-list': answers<typeof userApi.getFriends>(({ db, memberId, input }) =>
      listPage(
        db,
        "SELECT m.* FROM follow f JOIN member m ON m.id = f.target_id WHERE f.kind = 'member' AND f.member_id = :memberId ORDER BY f.created_at DESC, f.rowid",
        { memberId },
        input.page(20),
        (member: Member) => {
          // One call gives both number and name, so the two belong to the same growth.
          const { level, name } = levelOf(member.growth)
          return {
            ...cardOf(member),
            signature: member.signature,
            initial: initialOf(member.nickname),
            user_level: level,
            level_name: name,
          }
        },
      ),
    ),
    'GET /follow/get-follower-list': answers<typeof followApi.getFollowers>(({ db, memberId, input, now }) =>
      listPage(
        db,
        "SELECT m.* FROM follow f JOIN member m ON m.id = f.member_id WHERE f.kind = 'member' AND f.target_id = :memberId AND m.id NOT IN (SELECT blocked_id FROM block WHERE member_id = :memberId) ORDER BY f.created_at DESC, f.rowid",
        { memberId },
        input.page(20),
        (member: Member) => ({
          ...cardOf(member),
          ...memberMarks(db, member, now),
          signature: member.signature,
          follow_status: isFollowing(db, memberId, 'member', member.id) ? 'mutual' : 'none',
        }),
      ),
    ),
    'POST /follow/follow-user': answers<typeof followApi.followUser>((call) => followMember(call, true, 'user_id')),
    'POST /follow/unfollow-user': answers<typeof followApi.unfollowUser>((call) => followMember(call, false, 'user_id')),
  },
})
