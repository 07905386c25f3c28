import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import BrandProfile from '../../brand-profile.vue'
import { findCustomers } from './customers'
import { iconOf, useFood } from './useFood'
import { useOwnBrand } from './useOwnBrand'
import { useShopFront } from './useShopFront'

it('keeps a cart that counts prices of any kind, and closes with it', async () => {
  const food = (id: number, category_id: number | string, price: number | string) => ({ id, category_id, price, name: String(id) })
  platform.api({
    'GET /merchant/product-categories': { list: [{ id: 3, name: '面' }] },
    'GET /merchant/products': { list: [food(12, 3, '42'), food(7, '3', 15), food(3, 9, 1)] },
  })
  const { open, products, shown, lines, count, total, isOpen, add, remove, clear, togglePanel } = useFood()
  await open()
  expect(shown.value.map(({ id }) => id)).toEqual([12, 7])

  togglePanel()
  expect(isOpen.value).toBe(false)
  for (const index of [0, 0, 1]) add(products.value[index]!)
  expect([lines.value.map(({ id }) => id), count.value, total.value.toFixed(2)]).toEqual([[7, 12], 3, '99.00'])

  togglePanel()
  for (const id of [12, 12, 7, 7]) remove({ id })
  expect([lines.value, isOpen.value]).toEqual([[], true])
  togglePanel()
  expect(isOpen.value).toBe(true)
  clear()
  expect(isOpen.value).toBe(false)
})

it('has an empty menu where the server keeps it for shops', async () => {
  platform.api({ 'GET /merchant/product-categories': { list: [{ id: 3, name: '面' }] }, 'GET /merchant/products': fail(403, '', 403) })
  const { open, state, categories } = useFood()
  await open()
  expect([state.value, categories.value]).toEqual(['ready', []])
})

it('calls a shop collected once the server has kept it', async () => {
  platform.api({ 'GET /brand/favorite/status': { is_favorited: false }, 'POST /brand/favorite': fail(500, '', 500) })
  const { load, isCollected, collect } = useShopFront()
  await load('7')
  expect([await collect(), isCollected.value]).toEqual([undefined, false])
  platform.api({ 'POST /brand/favorite': { is_favorited: true } })
  expect([await collect(), isCollected.value]).toEqual([true, true])
})

it('makes nothing up for a real shop, and keeps the sample for those without one', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /merchant/info': { id: 7, name: '桥边小面', phone: null }, 'GET /brand/favorite/status': {} })
  const { load, shop } = useShopFront()
  await load('')
  expect(shop.value).toMatchObject({ name: '桥边小面', phone: '', reviewTags: [] })
  platform.api({ 'GET /merchant/info': { rating: 4.25 } })
  await load('')
  expect(shop.value).toMatchObject({ rating: 4.25, reviewCount: 856 })
  platform.api({ 'GET /merchant/info': fail(403, '', 403) })
  const { load: open, state } = useShopFront()
  await open('')
  expect(state.value).toBe('missing')
})

it('reads the own brand also where it is told as guests see it', async () => {
  platform.api({ 'GET /brand/detail': { id: 7, brand_name: '桥边小面', is_followed: 1, fans_count: 31, activities: 12, stores: null } })
  const { open, brand } = useOwnBrand()
  await open()
  expect(brand.value).toMatchObject({ name: '桥边小面', isFollowed: true, followers: 31, fans: 31, activities: [], stores: [] })
  platform.api({ 'GET /brand/detail': { id: 7, name: '桥边小面', followers: null } })
  await open()
  expect(brand.value.followers).toBe(0)
  platform.api({ 'GET /brand/detail': { id: 7, followers: 0, fans_count: 31 } })
  await open()
  expect(brand.value).toMatchObject({ followers: 0, fans: 31 })
})

it('shares the brand itself, not the page on which friends would see their own', async () => {
  platform.api({ 'GET /brand/detail': { id: 7, name: '桥边小面' } })
  const page = await openPage(BrandProfile)
  expect(await callHook(page, 'shareAppMessage')).toMatchObject({ path: expect.stringMatching(/^\/pages\/venue\/brand\/index\?id=7\b/) })
})

it('shows our own icons only', () => {
  expect(['arrow-up', 'Bowl', 'a b', '', undefined].map(iconOf)).toEqual(['arrow-up', 'shop', 'shop', 'shop', 'shop'])
})

it.each([
  ['商品', '', [0, 4]],
  ['商品', 'vip', [0]],
  [' 商品', '', []],
  ['', 'silent', [2]],
  ['', 'active', [0, 4]],
])('finds customers by "%s" and the tag "%s"', (words, filter, places) => {
  const all = findCustomers('', '')
  expect(findCustomers(words, filter).map((customer) => all.indexOf(customer))).toEqual(places)
})
