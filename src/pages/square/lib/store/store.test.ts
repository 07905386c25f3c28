/*
 * Covers the store page from the scanned code to the finished view, and the list of nearby stores.
 * The pure readers are checked with tables of input and result. The composables run against
 * `platform`, which plays the server, the scanner, the storage and the navigation; requests start
 * without being awaited, so tests flush promises before they look.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { readStoreQuery, tableIn } from './codes'
import { dishesOf, mergeTagLists, otherStoresOf, storeView } from './store-view'
import { distanceOf, storesCard } from '../stores/store-entry'
import { useStores } from '../stores/useStores'
import { useStoreDetail } from './useStoreDetail'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

// Some tests make requests fail on purpose, and what is logged then would clutter the output.
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

// An id beats the store in the code, yet the table and the kind still come from the code. In
// "t5_5" the rest equals the store and counts as no table. A capital T does not match, so nothing
// is read.
it.each([
  [{ scene: 't12_5' }, 12, '5', 'table'],
  [{ scene: 's12' }, 12, '', 'store'],
  [{ id: '7', scene: 't12_5' }, 7, '5', 'table'],
  [{ scene: 't5_5' }, 5, '', 'table'],
  [{ id: '7', table_no: 'A3', scene: 't12_5' }, 7, 'A3', 'table'],
  [{ scene: 'T12' }, 0, '', 'store'],
])('reads %j', (query, storeId, tableNo, scanType) => expect(readStoreQuery(query)).toEqual({ storeId, tableNo, scanType }))

// A table number given by itself beats the one in the scene. "t12" must not be read as store 1
// with table 2, and "%E0" cannot be decoded, so it names no table.
it.each([
  ['https://x.cn/a?table_no=8&scene=t1_5', '8'],
  ['pages/square/store-detail?scene=t12_5', '5'],
  ['scene=t12_A', 'A'],
  ['scene=t12', ''],
  ['scene=Table-7', '7'],
  ['table=%E0', ''],
  ['hello', ''],
])('finds the table in the code %s', (scanned, table) => expect(tableIn(scanned).tableNo).toBe(table))

it('merges tags, however they were sent', () => {
  // The repeated tag stays once, an object in JSON and broken JSON give nothing, and a plain word
  // loses the bracket at its end.
  expect(mergeTagLists([' 安静 ', '', { name: '包间' }], '["安静","临河"]', '{"a":1}', '[broken', 'a,b]')).toEqual([
    '安静',
    '包间',
    '临河',
    'a,b',
  ])
  // Eight tags leave room, so the second source is read whole and makes eleven; the third is not
  // read, and the cut leaves ten.
  const many = Array.from({ length: 8 }, (_, index) => `${index}`)
  expect(mergeTagLists(many, ['a', 'b', 'c'], ['d'])).toHaveLength(10)
})

it('recommends the first nine dishes, those that have a name', () => {
  const prices = [12.5, '8', 12.345, 0, 'free']
  // The cut to nine comes before the nameless dish is dropped, so eight remain. 12.345 rounds to
  // 1235 cents and reads 12.35.
  const menu_items = Array.from({ length: 12 }, (_, at) => ({ item_name: at === 5 ? '' : `菜${at}`, price: prices[at] }))
  const dishes = dishesOf({ menu_items })
  expect([dishes.length, ...dishes.slice(0, 5).map(({ price }) => price)]).toEqual([8, '12.5', '8', '12.35', '', ''])
})

it('shows each picture once, and a store without hours as open', () => {
  const store = storeView({ store_name: '甲', images: ['/a.png', '/b.png', '/a.png'], cuisine: '茶', avg_price: 20 })
  // The first picture is the cover, and both its copies leave the list, so only the second picture
  // remains.
  expect([store.cover, store.photos.length]).toEqual([expect.stringContaining('/a.png'), 1])
  expect(store.summary).toBe('茶 · 人均 ¥20 · 营业中')
})

it('names other stores of the brand, or else of the merchant', () => {
  const stores = [{ id: 1 }, { id: 2, brand_name: '乙' }, { id: 3, brand_name: ' 甲 ' }]
  expect(otherStoresOf(stores, { id: 1, brand_name: '甲' })).toEqual([stores[2]])
  // No other store has this brand, so all but the store itself are named.
  expect(otherStoresOf(stores, { id: 1, brand_name: '丙' })).toEqual([stores[1], stores[2]])
})

it('tells a store that is gone from a server that fails, and takes numbers before the store has come', async () => {
  const detail = useStoreDetail()
  expect([detail.open({}), platform.requests]).toEqual([false, []])

  platform.api({ 'GET /geo/square/store/7': fail(404, '门店不存在') })
  detail.open({ id: '7' })
  // Called while the store is still loading: `open` has set the id already, and that is all this
  // needs.
  detail.takeNumber()
  await flushPromises()
  expect(detail.state.value).toBe('missing')
  expect(platform.calls('showToast')).toEqual([])
  expect(platform.storage.get('last_store_id')).toBe('7')
  expect(platform.calls('navigateTo')[0]?.url).toBe('/pages/tab-booking/index?store_id=7')

  platform.api({ 'GET /geo/square/store/7': fail(500, '', 500) })
  await detail.reload()
  expect(detail.state.value).toBe('error')
})

it('says when the kitchen opens as it is now, also where the page was left open overnight', async () => {
  // Only `Date` is faked, so promises and timers still run. It is ten to midnight by the store's
  // clock.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-05-01T23:50:00+08:00') })
  // A function, so each request gets a new object: the view is computed from the record and reads
  // the clock again when that changes.
  platform.api({ 'GET /geo/square/store/7': () => ({ store: { id: 7, business_hours: '08:30-22:00' } }) })
  const detail = useStoreDetail()
  detail.open({ id: '7' })
  await flushPromises()
  const notes = [detail.view.value?.kitchenClosed]
  // One hour on it is 00:50, and the same opening is now today's; twelve more make 12:50, when the
  // kitchen is open.
  for (const hours of [1, 12]) {
    vi.setSystemTime(Date.now() + hours * 3600_000)
    await detail.reload()
    notes.push(detail.view.value?.kitchenClosed)
  }
  // The real clock returns before the check, so a failure here does not leave later tests in the
  // faked time.
  vi.useRealTimers()
  expect(notes).toEqual(['厨房休息了，明天 08:30 开门', '厨房 08:30 开门，先看看菜单', ''])
})

it('serves a scanned table in its own store, and one that was typed in this', async () => {
  platform.api({ 'GET /geo/square/store/11': { store: { id: 11, table_gift: { enabled: 1, title: '茶' } } } })
  const detail = useStoreDetail()
  detail.open({ id: '11' })
  await flushPromises()
  // The first code names store 20. The second is a bare table number, so the table must go back to
  // store 11 and not stay in 20.
  for (const [result, seat] of Object.entries({ 'a?scene=t20_3': 'store_id=20&table_no=3', A4: 'store_id=11&table_no=A4' })) {
    platform.answers('scanCode', { result })
    await detail.scanTable()
    expect(detail.offers.value.find(({ key }) => key === 'drink')?.url).toContain(seat)
  }
})

it('leaves the reviews of a store to its guests', async () => {
  for (const is_own of [false, true]) {
    platform.api({ 'GET /geo/square/store/11': { store: { id: 11, is_own } } })
    const detail = useStoreDetail()
    detail.open({ id: '11' })
    await flushPromises()
    expect(detail.offers.value.map(({ key }) => key)).toEqual(is_own ? [] : ['review'])
  }
})

it('shares the list of stores with the first picture and the names of two owners', () => {
  const brand = { brand_name: '甲', zone_name: '丙' }
  const stores = [brand, { ...brand, store_name: '一二三四五六七八九十一二三', logo: '/a.png' }, { zone_name: '乙' }]
  // Twelve letters of the name stay before the dots. Two stores share an owner, who is named once,
  // and a zone stands in where there is no brand.
  expect(storesCard(stores, 25)).toMatchObject({ promo: '附近 25 家门店', note: '一二三四五六七八九十一二…', metas: ['甲', '乙'] })
  expect(storesCard([brand], 25)).toMatchObject({ title: '', promo: '', note: '', metas: [] })
})

it('asks for the stores around the member, and offers to look for them when their place is unknown', async () => {
  // Replaces the permission that the app reads, so one test can go from refused to granted.
  const allow = (locationAuthorized: string) => Object.assign(uni, { getAppAuthorizeSetting: () => ({ locationAuthorized }) })
  const lastQuery = () => platform.requests.filter(({ path }) => path === '/geo/square/stores').at(-1)?.data
  platform.api({ 'GET /citywalk/cities': { list: [] }, 'GET /citywalk/locate-city': {}, 'GET /geo/square/stores': { list: [{ id: 1 }] } })
  allow('denied')
  const { model } = await openModel(useStores)
  await vi.waitFor(() => expect(model.items.value).toHaveLength(1))
  // Without a place the list still loads, and the request carries no latitude at all.
  expect([model.isPlaceKnown.value, lastQuery()]).toEqual([false, expect.not.objectContaining({ latitude: expect.anything() })])

  allow('authorized')
  platform.answers('getLocation', { latitude: 30.3, longitude: 120.1 })
  await model.askForPlace()
  await flushPromises()
  // Once the place is known the list starts again at page 1. The latitude is compared loosely, to
  // within 0.05.
  expect([model.isPlaceKnown.value, lastQuery()]).toEqual([true, expect.objectContaining({ latitude: expect.closeTo(30.3, 1), page: 1 })])
})

// 4 metres reads as 10, 1249 as 1.2 kilometres, and at 163 kilometres the city takes the place of
// the distance.
it.each([
  [{ distance_m: 4 }, '10 米'],
  [{ distance_m: 1249 }, '1.2 公里'],
  [{ distance_m: 163_000, city: '上海市' }, '上海市'],
  [{}, ''],
])('says of %j that it is %s away', (store, words) => expect(distanceOf(store)).toBe(words))
