/** What stands on many pages is told by many answers: they must agree. */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { RECEIPT } from '@/api/codes/dining'
import { hasMet } from './brands/store-visits'
import { CREATOR, POTTERY_MANAGER, TEA_HOUSE_OWNER } from './samples/members'
import { book } from './eggs/ledger'
import { addMember } from './members/members'
import { openServer, type TestServer } from './testing'
import { dayText } from './time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Somebody who says the same again and again has one voice.
  const review = { brand_id: 7, store_id: 11, member_id: CREATOR, rating: 1, content: '人太多', images: [], created_at: server.now() }
  for (let i = 0; i < 5; i++) server.db.insert('store_review', review)
  server.db.insert('store_review', { ...review, brand_id: 1, store_id: 1 })
  // A kitchen that is dearer than the others of its brand, and has run out of what members pay less for.
  server.db.run('UPDATE store_dish SET price = price + 300, stock = IIF(member_price, 0, stock) WHERE store_id = 2')
  book(server.db, { memberId: POTTERY_MANAGER, amount: 10, kind: 'transfer', title: '', source: 'test' }, server.now())
})
afterAll(() => server.close())

/** Such as `brand.rating` within the answer of an address. */
const read = (answer: unknown, path: string) =>
  path.split('.').reduce<unknown>((value, name) => (value as Record<string, unknown>)[name], answer)

it.each([
  [
    'how many goods a brand offers',
    [
      ['/brand/detail?brand_id=7', 'product_count'],
      ['/brand-product/list?brand_id=7', 'total'],
      ['/search/suggestions?keyword=一盏茶社', 'brands.0.product_count'],
      ['/group-buy/detail/22', 'activity.merchant_product_count'],
      ['/trial/product/detail?product_id=5', 'merchant_product_count'],
    ],
  ],
  [
    'how many goods a brand offers beside its vouchers',
    [
      ['/brand/detail?brand_id=1', 'product_count'],
      ['/brand-product/list?brand_id=1&kind=product', 'total'],
    ],
  ],
  [
    'how many benefits a brand has',
    [
      ['/geo/square/brands', '0.benefit_count'],
      ['/benefits/featured?brand_id=1', 'total'],
    ],
  ],
  [
    'what guests give a brand',
    [
      ['/brand/detail?brand_id=7', 'rating'],
      ['/community/brand-home/7', 'brand.rating'],
      ['/brand-review/stats?brand_id=7', 'review.avg_rating'],
    ],
  ],
  [
    'what guests give a café',
    [
      ['/brand/detail?brand_id=1', 'rating'],
      ['/brand-review/stats?brand_id=1', 'experience.score'],
    ],
  ],
  [
    'what guests give a store',
    [
      ['/geo/square/store/1', 'store.rating_score'],
      ['/citywalk/food/shop/1', 'shop.scores.overall'],
    ],
  ],
  [
    'what a product costs a member of a high level',
    [
      ['/exchanges/products/101?source=merchant', 'price_points_payable'],
      ['/community/product/101', 'integral_price'],
      ['/products/3/101/understand', 'product.integral_price'],
    ],
  ],
  [
    'what a dish costs at one store',
    [
      ['/dining/menu?store_id=2', 'dishes.0.price'],
      ['/geo/square/store/2', 'store.menu_items.0.price'],
    ],
  ],
  [
    'how much a member has written',
    [
      ['/community/users/6/profile', 'user.topic_count'],
      ['/content/detail?content_id=105', 'user_card.topics'],
    ],
  ],
  [
    'what today has brought',
    [
      ['/user/tasks/stats', 'today_earnings'],
      ['/integral/trend?days=1', 'list.0.income'],
      ['/user/integral/balance', 'today_integral'],
    ],
  ],
])('tells everywhere alike %s', async (_what, places) => {
  const member = server.logIn(POTTERY_MANAGER)
  const figures = await Promise.all(places.map(async ([url = '', path = '']) => read(await member.get(encodeURI(url)), path)))
  expect(figures).toEqual(figures.map(() => figures[0]))
  expect(figures[0]).toBeGreaterThan(0)
})

it('counts a review in all averages once the shop has seen who wrote it, and not when their phone alone says so', async () => {
  const { db } = server
  const places = [
    ['/brand/detail?brand_id=1', 'rating'],
    ['/brand-review/list?brand_id=1', 'summary.avg_rating'],
    ['/merchant/reviews?merchant_id=1', 'stats.avg_score'],
    ['/geo/square/store/1', 'store.rating_score'],
    ['/citywalk/food/shop/1', 'shop.scores.overall'],
  ] as const
  const figures = () => Promise.all(places.map(async ([url, path]) => Number(read(await server.visitor.get(url), path))))
  const before = await figures()
  const guests = [1, 2, 3].map((no) => addMember(db, { phone: `1990000100${no}` }, {}, server.now()).id)
  const review = { rating: 1, content: '再也不来了', images: [] }
  for (const member_id of guests) {
    db.insert('check_in', { member_id, store_id: 1, day: '', points: 0, created_at: server.now() })
    const guest = server.logIn(member_id)
    await guest.post('/review/store', { store_id: 1, ...review })
    await guest.post('/brand-review/submit', { brand_id: 1, ...review })
    await guest.post('/citywalk/food/shop/1/review', review)
  }
  expect(await figures()).toEqual(before)

  const { now } = server
  const place = { brand_id: 1, store_id: 1, created_at: now() }
  const charge = { ...place, staff_id: 1, action_type: 'stored_value_consume', title: '', amount: 4600, points: 0, is_new: 0 }
  const traces = [
    ['verification', { ...place, is_here: 1, by_staff: 1, code: '', points: 0 }],
    ['staff_act', charge],
  ] as const
  let last = before
  for (const [index, [table, trace]] of traces.entries()) {
    const member_id = guests[index]!
    db.insert(table, { ...trace, member_id })
    await server.logIn(member_id).post('/citywalk/food/shop/1/review', { ...review, content: '还是不来了' })
    const next = await figures()
    for (const [at, figure] of next.entries()) expect(figure, `${table}: ${places[at]![0]}`).toBeLessThan(last[at]!)
    last = next
  }

  // A slip says it only where somebody looks at slips.
  const member_id = guests[2]!
  await server.logIn(TEA_HOUSE_OWNER).get('/user/profile')
  for (const brand_id of [1, 7]) {
    const slip = { brand_id, store_id: 0, order_no: '', amount: 4600, consumed_at: now(), status: RECEIPT.granted, created_at: now() }
    db.insert('receipt', { ...slip, member_id, image: '', image_hash: String(brand_id) })
  }
  expect([1, 7].map((brandId) => hasMet(db, brandId, member_id, now()))).toEqual([false, true])
})

it('tells eggs from a friend everywhere as earned, and bought ones nowhere', async () => {
  const { db, now } = server
  const memberId = addMember(db, { phone: '19900001009' }, {}, now()).id
  const member = server.logIn(memberId)
  const earned = async () => [
    (await member.get('/ai-advanced/user-portrait')).figures.find(({ key }: { key: string }) => key === 'earned').value,
    (await member.get('/footprint/overview')).stats.egg_total,
    (await member.get(`/footprint/annual?year=${dayText(now()).slice(0, 4)}`)).report.eggs_earned,
  ]
  const before = await earned()
  book(db, { memberId, amount: 10, kind: 'transfer', title: '', source: 'friend' }, now())
  book(db, { memberId, amount: 500, kind: 'recharge', title: '', source: 'bought' }, now())
  expect(await earned()).toEqual(before.map(() => before[0] + 10))
})

it("counts a creator's posts on the square as on their own page", async () => {
  const { list } = await server.visitor.get('/geo/square/daren?per_page=50')
  const { content_count } = await server.logIn(CREATOR).get('/daren/info')
  expect(list.find(({ id }: { id: number }) => id === CREATOR).content_count).toBe(content_count)
})

it('counts a treat among what a guest can use, on "Me" as on the home of the restaurant', async () => {
  const member = server.logIn(CREATOR)
  const toUse = async () => [(await member.get('/user/profile')).coupon_count, (await member.get('/community/brand-home/7')).assets.coupons]
  const before = await toUse()
  await member.post('/brand-benefit/claim', { id: 3 })
  expect(await toUse()).toEqual(before.map((count) => count + 1))
})

it('names the city of a store wherever nobody knows the way there', async () => {
  server.db.update('store', 18, { is_guess: 1 })
  const guest = server.logIn()
  const { address } = (await guest.get('/geo/square/store/18')).store
  expect(address).toMatch(/^杭州市/)
  expect((await guest.get('/orders/2')).pickup_store_address).toBe(address)
  for (const typed of ['杭州市拱墅区', '杭州河坊街 9999 号']) {
    server.db.update('store', 18, { address: typed })
    expect((await guest.get('/orders/2')).pickup_store_address).toBe(typed)
  }
  const owner = server.logIn(TEA_HOUSE_OWNER)
  for (const address of ['杭州市拱墅区', '杭州小河直街 9999 号']) {
    await owner.post('/staff/brand/stores/11/action', { action: 'quick_edit', address })
    expect((await owner.get('/merchant/info')).address).toBe(address)
  }
})

it('names the one number that a shop has given wherever guests call it', async () => {
  const owner = server.logIn(TEA_HOUSE_OWNER)
  const { reachable_stores } = await owner.get('/merchant/dashboard')
  server.db.run("UPDATE store SET phone = '', phone_hotline = '400-820-0007' WHERE id IN (11, 18, 20)")
  expect(await owner.get('/merchant/dashboard')).toMatchObject({ reachable_stores })
  const guest = server.logIn()
  const phones = [
    (await guest.get('/geo/square/store/11')).store.phone,
    (await guest.get('/citywalk/food/shop/11')).shop.phone,
    (await guest.get('/orders/2')).store_phone,
    (await guest.get('/brand-combo/detail?id=1')).merchant.phone,
  ]
  expect(phones).toEqual(phones.map(() => '400-820-0007'))
})

it('names the shop where an order is fetched or used, also where none was chosen', async () => {
  const guest = server.logIn()
  const placeOf = async (id: number) => (await guest.get(`/orders/${id}`)).pickup_store_name
  expect(await placeOf(2)).toBe('阿婆汤圆（河坊街店）')
  const placeFor = async (product_id: number) => placeOf((await guest.post('/exchanges/orders', { product_id })).order_id)
  // One has a single shop, of the other any will do.
  expect([await placeFor(3), await placeFor(19)]).toEqual(['窗台植物（胜利河店）', '麦口袋'])
})
