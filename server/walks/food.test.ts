/*
 * Drives the restaurant side of the city walks through the server's own routes: finding, marking,
 * reviewing, claiming, ranking and drawing. One server and one database serve all the tests, so
 * what one writes is still there for the next, and the claim test builds on the review left behind
 * by an earlier one. Where a test needs a state that it doesn't reach by requests, such as another
 * owner of a brand or a check-in of yesterday, it writes the row itself. Time is moved on with
 * server.pass, which is also what gets a waiting claim decided.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { fullStoreName } from '../brands/brands'
import { merchantOf } from '../staff/staff'
import { openServer, uploaded, type TestServer } from '../testing'
import { QUARTERS } from '../places/places'
import { restaurantsOf } from './restaurants'
import { distance } from '../places/distance'
import { CREATOR, PLAIN_MEMBER, STUDENT, TEA_HOUSE_ANALYST } from '../samples/members'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const MINUTE = 60_000
/**
 * Values are encoded because cities are written in Chinese: at('food/list', { city: '广州', limit:
 * 50 }) gives /citywalk/food/list?city=%E5%B9%BF%E5%B7%9E&limit=50. The names go in as they are.
 */
const at = (path: string, query: Record<string, string | number>) =>
  `/citywalk/${path}?${Object.entries(query)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&')}`

it('has restaurants in each quarter, and finds them by what a member feels like', async () => {
  for (const quarter of QUARTERS) {
    const near = restaurantsOf(server.db, quarter.city).filter(({ zone_key }) => zone_key === quarter.zone_key)
    expect(near.length, quarter.name).toBeGreaterThanOrEqual(3)
    // A tenth of slack: in a quarter with a radius of 1,000 m a restaurant may lie just under
    // 1,100 m from the middle.
    for (const restaurant of near) expect(distance(quarter, restaurant), restaurant.name).toBeLessThan(quarter.radius * 1.1)
  }
  // The query is spread last, so a test can replace the city or the limit as well as add filters.
  const found = async (query: object) => (await server.visitor.get(at('food/list', { city: '广州', limit: 50, ...query }))).list
  const all = await found({})
  const grills = await found({ category_group: '烧肉料理', price_range: 'p2', sort: 'price' })
  // At least two, or the order by price would prove nothing; fewer than all, or the filters did
  // nothing.
  expect(grills.length).toBeGreaterThan(1)
  expect(grills.length).toBeLessThan(all.length)
  const prices = grills.map(({ avg_price }: { avg_price: number }) => avg_price)
  // Sorted as a copy, since sort works in place and would otherwise compare the list with itself.
  expect(prices).toEqual([...prices].sort((one, other) => one - other))
  // As the order has just been proved, the first and the last price bound all of them: above 50
  // and up to 100, the upper end included.
  expect(prices[0]).toBeGreaterThan(50)
  expect(prices.at(-1)).toBeLessThanOrEqual(100)
})

it('marks a restaurant once for each member, and keeps one review of each', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const path = '/citywalk/food/shop/1001'
  const { shop: before } = await member.get(path)
  // A visit is a switch: the first call sets it and adds one, the second takes both back. A share
  // below is not, so its second call has to answer just like the first.
  expect(await member.post(`${path}/interact`, { action: 'visit' })).toEqual({ active: true, count: before.interactions.visit_count + 1 })
  expect(await member.post(`${path}/interact`, { action: 'visit' })).toEqual({ active: false, count: before.interactions.visit_count })
  const share = await member.post(`${path}/interact`, { action: 'share' })
  expect(await member.post(`${path}/interact`, { action: 'share' })).toEqual(share)

  // Each call starts from a review that passes and changes only what it is about.
  const say = (review: object) => member.post(`${path}/review`, { rating: 5, content: '笋是当天挖的', images: [], ...review })
  await expect(say({ content: '好吃' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  // Half points are allowed, as 4.5 below shows; 5.5 is refused for being too high. Null stands
  // for a score not given.
  await expect(say({ taste_score: 5.5 })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await say({ taste_score: null })
  // The second review replaces the first, so the total rises by one and not by two, and the rating
  // read back is 3.
  await say({ taste_score: 4.5, images: [uploaded()], rating: 3 })
  const { shop } = await member.get(path)
  expect(shop.review_total).toBe(before.review_total + 1)
  expect(shop.my_review).toMatchObject({ rating: 3, taste_score: 4.5, env_score: null, images: [uploaded()] })
})

it('lets only guests of a store say how it was, and its owner answer', async () => {
  const [stranger, owner] = [server.logIn(CREATOR), server.logIn(STUDENT)]
  // The owner must be the member that STUDENT logs in as, for the notice is looked up under 9 and
  // the reply is sent by that login.
  server.db.run('UPDATE brand SET owner_id = 9 WHERE id = (SELECT brand_id FROM store WHERE id = 3)')
  const review = { rating: 5, content: '汤圆还是热的', images: [] }
  // Refused before there is a check-in and accepted after it, with the same review, so the
  // check-in alone makes the difference.
  await expect(stranger.post('/citywalk/food/shop/3/review', review)).rejects.toMatchObject({ code: REFUSED.barred })
  server.db.insert('check_in', {
    member_id: CREATOR,
    store_id: 3,
    day: '2026-04-30',
    points: 0,
    created_at: server.now() - 24 * 60 * MINUTE,
  })
  await stranger.post('/citywalk/food/shop/3/review', review)
  expect((await stranger.get('/citywalk/food/shop/3')).shop).toMatchObject({ claimed: true, store_id: 3, my_review: { rating: 5 } })

  expect(server.db.has("SELECT 1 FROM notification WHERE member_id = 9 AND title = '有新的评价'")).toBe(true)
  const [newReview] = (await owner.get('/merchant/reviews')).list
  // The id used for the reply comes from this list, so it has to be the review just written that
  // stands first.
  expect(newReview).toMatchObject({ content: review.content, rating: 5 })
  await owner.post(`/merchant/reviews/${newReview.id}/reply`, { content: '欢迎再来' })
  expect((await stranger.get('/citywalk/food/shop/3')).shop.my_review.reply).toBe('欢迎再来')
  // The very same review sent again leaves the owner's reply in place; only the changed one
  // further down clears it.
  await stranger.post('/citywalk/food/shop/3/review', review)
  expect((await stranger.get('/citywalk/food/shop/3')).shop.my_review.reply).toBe('欢迎再来')
  // What is said now is another thing.
  await stranger.post('/citywalk/food/shop/3/review', { ...review, content: '今天杯子没洗 [:pembrik_0:]', rating: 1 })
  expect((await owner.get('/merchant/reviews')).list[0]).toMatchObject({ content: '今天杯子没洗 😀', reply: '' })
})

it('makes a claimed restaurant a store that answers to both numbers and is listed once', async () => {
  const [first, second] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  const form = { contact_name: '小满', contact_mobile: '13800000001', subject_name: '临水餐饮', evidence_images: [uploaded()] }
  const path = '/citywalk/food/shop/1001'
  // Counted in 杭州 before the claim, after it and after the move, to see that restaurant and store
  // never show up as two.
  const listed = () => restaurantsOf(server.db, '杭州').length
  const before = listed()
  // Emptied so that the last check on phone can tell: were the claimant's mobile passed on to
  // guests, it would appear there.
  server.db.run("UPDATE restaurant SET phone = '' WHERE id = 1001")
  await expect(first.post(`${path}/claim`, { ...form, evidence_images: [] })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await first.post(`${path}/claim`, form)
  await expect(second.post(`${path}/claim`, form)).rejects.toMatchObject({ code: REFUSED.applicationState })
  expect((await second.get(path)).shop.claim).toMatchObject({ status: 'pending', is_mine: false })

  // Id 1 holds only as long as this is the first claim in the database. A test that claims
  // something earlier would shift it.
  const turnDown = { kind: 'restaurant-claim', id: 1, approve: false, reason: '执照过期了' }
  await server.app.inject({ method: 'POST', url: '/dev/review', payload: turnDown })
  expect((await first.get(path)).shop.claim).toMatchObject({ status: 'rejected', last_remark: '执照过期了', can_claim: true })
  // A refusal is told to the member who got it. For everybody else the restaurant is simply free
  // again.
  expect((await second.get(path)).shop.claim.status).toBe('available')

  await first.post(`${path}/claim`, form)
  // The member's claim on 1001 is waiting, so 1002 is barred for them although nobody has claimed
  // it.
  await expect(first.post('/citywalk/food/shop/1002/claim', form)).rejects.toMatchObject({ code: REFUSED.applicationState })
  expect((await first.get('/citywalk/food/shop/1002')).shop.claim).toMatchObject({ status: 'available', can_claim: false })
  // Two minutes are more than the one a claim waits, so it is accepted in between.
  server.pass(2 * MINUTE)
  const { shop } = await first.get(path)
  // my_review is null because acceptance deletes what the new owner had said about the place, here
  // the review from the test on marks.
  expect(shop).toMatchObject({ claimed: true, claim: { status: 'claimed', is_mine: true }, my_review: null, phone: '' })
  // Asked for by the number of its store, the restaurant still answers with its own id, 1001.
  expect((await second.get(`/citywalk/food/shop/${shop.store_id}`)).shop).toMatchObject({ id: 1001, claim: { is_mine: false } })
  expect(listed()).toBe(before)
  server.pass(60 * MINUTE)
  expect(await second.post('/store/queue/take', { store_id: shop.store_id, party_size: 2 })).toBeTruthy()
  expect(merchantOf(server.db, PLAIN_MEMBER)).toMatchObject({ name: '临水人家' })
  // openStore cuts the brand off the store's name; put together again it has to read as the
  // restaurant did.
  expect(fullStoreName(server.db, shop.store_id)).toBe(shop.name)

  // Only the address is sent. City and district must follow from it, which takes the restaurant
  // off the list of 杭州.
  await first.post(`/staff/brand/stores/${shop.store_id}/action`, { action: 'quick_edit', address: '上海市徐汇区武康路 378 号' })
  const moved = (await second.get(path)).shop
  expect(moved).toMatchObject({ address: expect.stringContaining('武康路 378 号'), zone: { city: '上海', district: '徐汇区' } })
  expect(listed()).toBe(before - 1)
})

it('leaves a shop that has closed out of the footprints of who liked it', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  // The store gets an owner whom the test can disable further down. The like itself is never taken
  // back, so only the owner's state changes what the timeline shows.
  server.db.run('UPDATE brand SET owner_id = 7 WHERE id = (SELECT brand_id FROM store WHERE id = 1)')
  await member.post('/citywalk/food/shop/1/interact', { action: 'like' })
  const isTold = async () =>
    (await member.get('/footprint/overview')).timeline.some(({ route }: { route: string }) => route === '/pages/citywalk/food-shop?id=1')
  expect(await isTold()).toBe(true)
  server.db.run('UPDATE member SET disabled_at = :now WHERE id = 7', { now: server.now() })
  expect(await isTold()).toBe(false)
})

it('ranks grills and hotpot of a city, and knows where there are any', async () => {
  const boards = await server.visitor.get(at('food/bbq-rank', { city: '广州市', category: 'hotpot' }))
  // Strictly more, so some shops have no score and are still counted.
  expect(boards.stats.shops).toBeGreaterThan(boards.stats.scored)
  expect(boards.top.map(({ score_all }: { score_all: number }) => score_all)).toEqual(
    boards.top.map(({ score_all }: { score_all: number }) => score_all).sort((one: number, other: number) => other - one),
  )
  // A city without a single shop stays on the list, marked as not available.
  expect(boards.provinces.find(({ name }: { name: string }) => name === '福建省').cities).toEqual([
    { name: '厦门', shops: 0, available: false },
  ])
})

it.each([
  ['must_stay', '上海', 'hotel'],
  ['must_mall', '杭州', 'mall'],
  ['must_ride', '海口', 'mobility'],
])('ranks places for %s', async (board, scope, type) => {
  // The scope is a city's plain name, and the first entry has to lie in it and be of the board's
  // type.
  const { open, list } = await server.visitor.get(`/rank/entries?board=${board}&scope=${encodeURIComponent(scope)}`)
  expect(open).toBe(true)
  expect(list[0].subject).toMatchObject({ type, city: scope })
})

it('draws a front or a piece of map where there is no photo', async () => {
  const addresses = [
    'food/cover?id=1001&kind=hero',
    'food/cover?id=1001&kind=thumb',
    'food/cover?mobility=1&id=1',
    'food/cover?name=X&cat=Y',
  ]
  // The pictures are fetched without a login and by their full path. A name and a category that
  // belong to no restaurant get a picture too.
  for (const address of [...addresses, 'map/piece?id=108&kind=hero&dark=1', 'map/piece?mobility=1&id=1&kind=thumb']) {
    const picture = await server.app.inject(`/api/v1/citywalk/${address}`)
    expect([picture.statusCode, picture.headers['content-type']]).toEqual([200, 'image/jpeg'])
  }
  // Or a stranger could keep the server drawing.
  const [one, other] = await Promise.all(
    ['X', 'Z'].map((name) => server.app.inject(`/api/v1/citywalk/food/cover?name=${name}&cat=${name}`)),
  )
  // Two made-up names give the same bytes, so free text in the address doesn't lead to a picture
  // of its own.
  expect(one!.rawPayload.equals(other!.rawPayload)).toBe(true)
})
