/** Restaurants of the walks: lists, brands, one restaurant with what members say of it, and who claims it. */
import type { citywalkApi, FoodCard } from '@/api/modules/citywalk'
import type { foodApi, FoodReview } from '@/api/modules/food'
import { withoutTokens } from '@/utils/emoji/table'
import { isMobile } from '@/utils/phone'
import { REFUSED } from '@/api/codes'
import { brandById, PAUSED, storeAddress, storeById, takes } from '../../brands/brands'
import { hasMet, lastVisits } from '../../brands/store-visits'
import { tellReview } from '../../messages/shop-notices'
import { needOpen } from '../../members/publishing'
import { Answer, answers, defineFamily, pageFrom, refuse, unsigned, type Call, type Database, type RowOf } from '../../family'
import { cardOf, memberById } from '../../members/members'
import { once } from '../../pictures/once'
import { obstacle } from '../../refusal'
import { SAMPLE_RESTAURANTS } from '../../samples/restaurants'
import { leaveToGuests } from '../../staff/staff'
import { HOUR, timeText } from '../../time'
import { inEnglish } from '../../translation'
import { claim, claimOf } from '../claims'
import { drawDish, drawFront, drawRental, goodsOf } from '../fronts'
import { thingOf } from '../marked-things'
import { marksOf, toggleMark } from '../marks'
import { QUARTERS, quartersOf } from '../../places/places'
import { rentalById } from '../rentals'
import { frontOf, restaurantById, restaurantsOf, restaurantsOfBrand, sizesOfBrands, thumbOf, type Restaurant } from '../restaurants'
import { defineTrail } from '../../places/trail'
import { notBlocked } from '../../friends/blocks'

const quarterOf = ({ zone_key }: Restaurant) => QUARTERS.find((quarter) => quarter.zone_key === zone_key)

/** In yuan for one person: above the first, up to the second. */
const PRICES: Record<string, [number, number]> = { p1: [0, 50], p2: [50, 100], p3: [100, 200], p4: [200, Infinity] }

const cardOfShop = (db: Database, shop: Restaurant, visitorId?: number): FoodCard => {
  const { my_visit, my_like } = marksOf(db, 'food', shop.id, visitorId)
  return {
    id: shop.id,
    name: shop.name,
    cat: shop.cat,
    reviews: shop.reviews,
    score_all: shop.score,
    my_visit,
    my_like,
    img: thumbOf(shop),
    avg_price: shop.price ?? undefined,
    zone_name: quarterOf(shop)?.name ?? shop.district,
  }
}

const unique = (values: string[]) => [...new Set(values)].filter(Boolean)

function list({ db, input, visitorId }: Call) {
  const wish = (name: string) => input.text(name, '', 60)
  const city = input.city()
  const all = restaurantsOf(db, city)
  const keyword = wish('keyword')
  const namedIds = keyword ? new Set(restaurantsOf(db, city, keyword).map(({ id }) => id)) : undefined
  const sizes = sizesOfBrands(db)
  const price = input.pick('price_range', PRICES)
  const [group, cat, zone, district, chain] = [wish('category_group'), wish('cat'), wish('zone_key'), wish('district'), wish('chain')]
  // The words of a filter come back in the language in which they were told.
  const is = (word: string, askedWord: string) => !askedWord || word === askedWord || inEnglish(word) === askedWord
  const found = all.filter(
    (shop) =>
      (!namedIds || namedIds.has(shop.id)) &&
      is(shop.cat_group, group) &&
      is(shop.cat, cat) &&
      (!zone || shop.zone_key === zone) &&
      (!district || (quarterOf(shop)?.district ?? shop.district) === district) &&
      (!chain || sizes.get(shop.brand_key)! > 1 === (chain === '1')) &&
      (shop.score ?? 0) >= input.number('score_range', 0) &&
      (!price || (!!shop.price && shop.price > price[0] && shop.price <= price[1])),
  )
  const sort = wish('sort')
  if (sort === 'price') found.sort((one, other) => (one.price ?? Infinity) - (other.price ?? Infinity))
  if (sort === 'reviews') found.sort((one, other) => other.reviews - one.reviews)
  const { pagination, ...page } = pageFrom(found, input.page(), (shop) => cardOfShop(db, shop, visitorId))
  const zones = quartersOf(city).filter(({ zone_key }) => all.some((shop) => shop.zone_key === zone_key))
  const children = (of: string) => zones.filter((quarter) => quarter.district === of).map(({ zone_key, name }) => ({ zone_key, name }))
  return {
    ...page,
    pages: pagination.last_page,
    filters: {
      categories: unique(all.map((shop) => shop.cat)),
      category_groups: unique(all.map((shop) => shop.cat_group)),
      zones: zones.map(({ zone_key, name }) => ({ zone_key, name })),
      zone_groups: unique(zones.map((quarter) => quarter.district)).map((of) => ({ district: of, children: children(of) })),
    },
  }
}

/** Those with the most restaurants in a city first. */
function brands({ db, input }: Call) {
  const groups = new Map<string, Restaurant[]>()
  for (const shop of restaurantsOf(db, input.city())) groups.set(shop.brand_key, [...(groups.get(shop.brand_key) ?? []), shop])
  const sizes = sizesOfBrands(db)
  return {
    list: [...groups.values()]
      .sort((one, other) => other.length - one.length)
      .slice(0, input.integer('limit', 10, 1, 50))
      .map(([shop]) => ({
        brand_key: shop!.brand_key,
        name: shop!.brand,
        cat: shop!.cat,
        stores_n: sizes.get(shop!.brand_key),
        logo: cardOfShop(db, shop!).img,
      })),
  }
}

const average = (values: (number | null)[]) => {
  const knownValues = values.filter((value) => value !== null)
  return knownValues.length ? knownValues.reduce((sum, value) => sum + value, 0) / knownValues.length : 0
}

function brand({ db, input }: Call) {
  const stores = restaurantsOfBrand(db, input.text('brand_key', undefined, 60))
  const [first] = stores
  if (!first) return refuse(REFUSED.notThere, '品牌不存在或已下架')
  const run = stores.find(({ store_id }) => store_id > 0)
  return {
    brand: {
      brand_key: first.brand_key,
      name: first.brand,
      cat: first.cat,
      stores_n: stores.length,
      claimed: !!run,
      logo: run ? brandById(db, storeById(db, run.store_id).brand_id).logo : '',
      avg_price: Math.round(average(stores.map(({ price }) => price))),
      reviews_sum: stores.reduce((sum, { reviews }) => sum + reviews, 0),
      zones_n: unique(stores.map(({ zone_key }) => zone_key)).length,
    },
    stores: stores.map((shop) => ({
      id: shop.id,
      name: shop.name,
      img: frontOf(shop),
      avg_price: shop.price ?? 0,
      reviews: shop.reviews,
      cat: shop.cat,
      ...(shop.hours === PAUSED && { business_status: 'CLOSED_TEMPORARILY' }),
    })),
  }
}

type Review = RowOf<typeof TABLES, 'food_review'>

const OWN_REVIEW = 'SELECT id FROM food_review WHERE shop_id = :id AND member_id = :memberId'

/** Of one that somebody runs, only its guests say anything. Returns 1 for whoever had only reserved a table there. */
function checkGuest(db: Database, { id, store_id }: Restaurant, memberId: number, now: number): number {
  if (!store_id) return 0
  leaveToGuests(db, memberId, storeById(db, store_id).brand_id)
  // What was written before may be put right at any time.
  if (db.has(OWN_REVIEW, { id, memberId })) return 0
  const visitHere = (isTrusted?: boolean) => lastVisits(db, memberId, now, isTrusted).find((visit) => visit.store_id === store_id)
  return visitHere()?.is_unseen ?? refuse(REFUSED.barred, visitHere(true) ? '这周已经写过一家了，过几天再来评价' : '到店吃过以后再来评价')
}

const picturesOf = ({ images }: Review) => JSON.parse(images) as string[]
function reviewRecord(db: Database, review: Review): FoodReview {
  const { id, member_id, rating, taste_score, env_score, service_score, content, reply, created_at } = review
  const { nickname, avatar } = cardOf(memberById(db, member_id))
  return {
    id,
    user_id: member_id,
    nickname,
    avatar,
    time: timeText(created_at),
    content,
    images: picturesOf(review),
    rating,
    taste_score,
    env_score,
    service_score,
    reply,
  }
}

const LATEST = 10
const LEVELS: [upTo: number, level: string][] = [
  [50, 'INEXPENSIVE'],
  [120, 'MODERATE'],
  [200, 'EXPENSIVE'],
  [Infinity, 'VERY_EXPENSIVE'],
]

function shop({ db, input, visitorId, now }: Call) {
  const found = restaurantById(db, input.id())
  const { id, store_id, name, brand_key, city, price, dishes, cover, hours, rating, ratings } = found
  const me = visitorId ?? 0
  const quarter = quarterOf(found)
  // What was said on the page of the store is read here too, but changed there alone: its numbers are below 0.
  const reviews = db.all<Review>(
    `SELECT * FROM (
        SELECT id, member_id, rating, taste_score, env_score, service_score, content, images, reply, created_at FROM food_review WHERE shop_id = :id
        UNION ALL SELECT -id, member_id, rating, NULL, NULL, NULL, content, images, reply, created_at FROM store_review WHERE store_id = :store_id AND store_id > 0) r
      WHERE ${notBlocked('r.member_id')} ORDER BY created_at DESC, id DESC`,
    { id, store_id, me },
  )
  const ownReview = reviews.find((review) => review.member_id === me && review.id > 0)
  const scoreOf = (field: 'taste_score' | 'env_score' | 'service_score') =>
    db.value<number | null>(`SELECT ROUND(AVG(${field}), 1) FROM food_review WHERE shop_id = :id AND is_counted`, { id }) ?? null
  const size = sizesOfBrands(db).get(brand_key) ?? 1
  const state = claimOf(db, found, visitorId)
  return {
    shop: {
      id,
      store_id,
      name,
      brand_key,
      brand: { brand_key, name: found.brand },
      category: found.cat,
      avg_price: price ?? 0,
      reviews: found.reviews,
      recommendations: dishes.split(' ').filter(Boolean),
      images: cover ? [cover] : [],
      scores: {
        overall: found.score,
        taste: scoreOf('taste_score'),
        environment: scoreOf('env_score'),
        service: scoreOf('service_score'),
      },
      bookable: store_id > 0 && takes(storeById(db, store_id), 'reservation'),
      claimed: state.status === 'claimed',
      chain: size > 1,
      brand_stores: size,
      interactions: marksOf(db, 'food', id, visitorId),
      zone: {
        zone_key: found.zone_key,
        name: quarter?.name ?? found.district,
        city,
        district: quarter?.district ?? found.district,
        ...(quarter && { center_lat: quarter.latitude, center_lng: quarter.longitude }),
      },
      claim: state,
      enrichment: {
        ...(rating && { rating, user_rating_count: ratings }),
        ...(price && { price_level: `PRICE_LEVEL_${LEVELS.find(([upTo]) => price <= upTo)![1]}` }),
        business_status: hours === PAUSED ? 'CLOSED_TEMPORARILY' : 'OPERATIONAL',
        opening_hours: { raw: hours === PAUSED ? '' : hours },
      },
      review_summary: { count: found.reviews, with_images: reviews.filter((review) => picturesOf(review).length).length },
      recent_reviews: reviews.slice(0, LATEST).map((review) => reviewRecord(db, review)),
      review_total: reviews.length,
      my_review: ownReview ? reviewRecord(db, ownReview) : null,
      block_reason: me ? obstacle(() => checkGuest(db, found, me, now)) : '',
      address: store_id ? storeAddress(storeById(db, store_id)) : found.address,
      is_guess: !!found.is_guess,
      lat: found.latitude,
      lng: found.longitude,
      phone: found.phone,
    },
  }
}

function interact({ db, memberId, input, now }: Call) {
  const { id } = restaurantById(db, input.id())
  const kind = input.oneOf('action', ['visit', 'like', 'share'])
  const active = toggleMark(db, { memberId, target: 'food', targetId: id, kind }, now)
  return { active, count: marksOf(db, 'food', id, memberId)[`${kind}_count`] }
}

const LEAST_LETTERS = 5
/** A thousand letters, with room for emoji, which come as tokens. */
const LONGEST = 4000
/** In halves, from one half to five; nothing for what the member did not rate. */
function score({ input }: Call, name: string): number | null {
  if (!input.has(name)) return null
  const value = input.number(name)
  return value >= 0.5 && value <= 5 && Number.isInteger(value * 2) ? value : refuse(REFUSED.badRequest, `参数不正确：${name}`)
}

/** Each member has one for a restaurant. */
function review(call: Call) {
  const { db, memberId, input, now } = call
  needOpen(db, 'community')
  const restaurant = restaurantById(db, input.id())
  const { id } = restaurant
  // Owners read it as plain text.
  const content = withoutTokens(input.text('content', undefined, LONGEST))
  if ([...content].length < LEAST_LETTERS) refuse(REFUSED.badRequest, '评价内容至少 5 个字')
  const is_unseen = checkGuest(db, restaurant, memberId, now)
  const brandId = restaurant.store_id && storeById(db, restaurant.store_id).brand_id
  // Where nobody runs it, nobody could see its guests.
  const is_counted = !brandId || hasMet(db, brandId, memberId, now)
  const row = {
    shop_id: id,
    member_id: memberId,
    content,
    images: input.pictures('images', 9),
    rating: score(call, 'rating') ?? refuse(REFUSED.badRequest, '参数不正确：rating'),
    taste_score: score(call, 'taste_score'),
    env_score: score(call, 'env_score'),
    service_score: score(call, 'service_score'),
  }
  db.transaction(() => {
    const ownReviewId = db.value<number>(OWN_REVIEW, { id, memberId })
    const isSame = Object.keys(row).map((name) => `${name} IS :${name}`)
    if (ownReviewId && db.has(`SELECT 1 FROM food_review WHERE ${isSame.join(' AND ')}`, row)) return
    const isWaiting = !!ownReviewId && db.has("SELECT 1 FROM food_review WHERE id = :own AND reply = ''", { own: ownReviewId })
    // What the owner answered doesn't hold for another review.
    if (ownReviewId) db.update('food_review', ownReviewId, { ...row, reply: '', replied_at: 0, ...(is_counted && { is_counted }) })
    else db.insert('food_review', { ...row, created_at: now, is_unseen, is_counted })
    if (!isWaiting && brandId) tellReview(db, brandId, row.rating, content, now)
  })
  return {}
}

function askFor({ db, memberId, input, now }: Call) {
  const form = {
    contact_name: input.text('contact_name', undefined, 30),
    contact_mobile: input.text('contact_mobile'),
    subject_name: input.text('subject_name', undefined, 100),
    license_no: input.text('license_no', '', 40),
    note: input.text('note', '', 500),
    evidence_images: input.pictures('evidence_images', 6),
  }
  if (!isMobile(form.contact_mobile)) refuse(REFUSED.badRequest, '手机号格式不正确')
  if (!form.evidence_images.length) refuse(REFUSED.badRequest, '请上传证明材料')
  claim(db, memberId, restaurantById(db, input.id()), form, now)
  return { message: '认领资料已提交' }
}

async function cover({ db, input }: Call) {
  const isSmall = input.text('kind', '') === 'thumb'
  const isRental = input.flag('mobility')
  const picture = () => {
    if (!input.has('id')) {
      // No words from an address: a stranger could have any number of pictures drawn, one after the other.
      const cuisine = input.text('cat', '', 20)
      return once(`front of any with ${goodsOf(cuisine).join()}`, () => drawFront('', cuisine))
    }
    const id = input.id()
    if (isRental) {
      const { name, kind } = rentalById(db, id)
      return once(`rental ${id}`, () => drawRental(name, kind))
    }
    const { brand: name, cat } = restaurantById(db, id)
    return isSmall ? once(`dish ${cat}`, () => drawDish(cat)) : once(`front ${name} ${cat}`, () => drawFront(name, cat))
  }
  return new Answer('image/jpeg', await picture())
}

defineTrail((db, memberId, limit) =>
  db
    .all<{ target_id: number; kind: 'like' | 'share'; created_at: number }>(
      `SELECT target_id, kind, created_at FROM walk_mark
      WHERE member_id = :memberId AND target = 'food' AND kind IN ('like', 'share') ORDER BY created_at DESC LIMIT :limit`,
      { memberId, limit },
    )
    .flatMap(({ target_id, kind, created_at }) => {
      const shop = thingOf(db, 'food', target_id)
      return shop ? [{ type: kind, at: created_at, title: shop.name, city: shop.city, route: shop.route }] : []
    }),
)

const SAID: Record<string, string[]> = {
  中餐: ['菜端上来还是烫的，老人也吃得惯。', '四个人点五个菜刚好，汤可以续。', '靠窗的位子要早点去。'],
  面点小吃: ['早上六点就开门，面很筋道。', '排了十分钟，值得。', '一个人吃饭不尴尬，桌子擦得很干净。'],
  茶饮甜品: ['甜度正好，走累了来一碗。', '夏天坐在门口吃，很舒服。', '分量小小的，可以多试几样。'],
  烧肉料理: ['店员会帮忙翻面，肉没有烤焦。', '换网很勤，衣服上味道不重。', '人多要等位，先点好单再坐下。'],
  火锅: ['锅底不咸，最后还能煮一碗面。', '配菜新鲜，服务员加汤很快。', '微辣也够辣，怕辣的点鸳鸯锅。'],
}
const STORES: [group: string, ids: number[]][] = [
  ['茶饮甜品', [1, 2, 3, 4, 5, 11, 12, 13, 20]],
  ['面点小吃', [18]],
]
const REVIEWED = [
  ...STORES.flatMap(([cat_group, ids]) => ids.map((id) => ({ id, cat_group }))),
  ...SAMPLE_RESTAURANTS.filter(({ rating }) => rating),
]
/** None of them works in one of these. */
const REVIEWERS = [2, 3, 4, 10, 11]
const sampleReviews = (now: number) =>
  REVIEWED.flatMap(({ id, cat_group }) =>
    REVIEWERS.slice(id % 4, (id % 4) + 1 + (id % 3)).map((member_id, index) => ({
      shop_id: id,
      member_id,
      content: SAID[cat_group]![(id + index) % 3]!,
      images: [],
      rating: 4 + ((id + index) % 2),
      taste_score: 4 + ((id + index) % 3) / 2,
      env_score: 3.5 + ((id * 3 + index) % 4) / 2,
      service_score: 4,
      created_at: now - ((id % 60) * 9 + index * 31 + 5) * HOUR,
    })),
  )

const TABLES = `
  CREATE TABLE food_review (
    id INTEGER PRIMARY KEY, shop_id INTEGER NOT NULL, member_id INTEGER NOT NULL, rating REAL NOT NULL, taste_score REAL, env_score REAL,
    service_score REAL, content TEXT NOT NULL, images TEXT NOT NULL, created_at INTEGER NOT NULL, is_unseen INTEGER NOT NULL DEFAULT 0, is_counted INTEGER NOT NULL DEFAULT 1,
    reply TEXT NOT NULL DEFAULT '', replied_at INTEGER NOT NULL DEFAULT 0, UNIQUE (shop_id, member_id))`

export default defineFamily({
  tables: TABLES,
  personal: { food_review: 'delete' },
  firstData: (now) => ({ food_review: sampleReviews(now) }),
  spoken: { '/citywalk/food/': 'cat categories category_groups block_reason last_remark' },
  routes: {
    'GET /citywalk/food/list': answers<typeof citywalkApi.getFoodList>(list),
    'GET /citywalk/food/brands': answers<typeof citywalkApi.getFoodBrands>(brands),
    'GET /citywalk/food/brand': answers<typeof foodApi.getFoodBrand>(brand),
    // An image asks for it, so it can carry no signature.
    'GET /citywalk/food/cover': unsigned(cover),
    'GET /citywalk/food/shop/:id': answers<typeof foodApi.getFoodShop>(shop),
    'POST /citywalk/food/shop/:id/interact': answers<typeof foodApi.interactFoodShop>(interact),
    'POST /citywalk/food/shop/:id/review': answers<typeof foodApi.reviewFoodShop>(review),
    'POST /citywalk/food/shop/:id/claim': answers<typeof foodApi.claimFoodShop>(askFor),
  },
})
