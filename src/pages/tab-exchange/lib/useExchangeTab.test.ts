import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { cityState } from '@/stores/city'
import { useUserStore } from '@/stores/user'
import { clearSession, saveSession } from '@/utils/auth'
import { useExchangeTab } from './useExchangeTab'
import { BENEFIT_CHIPS } from './useProductQuery'
import { AFFORDABLE } from './useScenes'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))
vi.mock('./useResultsScroll', () => ({ useResultsScroll: () => ({ reservedHeight: { value: 0 }, scrollToResults: () => {} }) }))

const LIST = 'GET /exchanges/products'
const pageOf = (...ids: number[]) => ({ list: ids.map((id) => ({ id, stock: 1 })), pagination: { total: 20, last_page: 3 } })
const queries = () =>
  platform.requests.filter(({ path }) => path.startsWith('/exchanges/products')).map(({ data }) => data as Record<string, unknown>)
const toasts = () => platform.calls('showToast').map(({ title }) => title)

let member = 100
beforeEach(() => {
  for (const level of ['error', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  saveSession('token', { id: ++member })
  useUserStore().init()
  cityState.position = null
  platform.api({
    [LIST]: pageOf(1, 2),
    'GET /exchanges/categories': [
      { id: 'all', name: '全部' },
      { id: 3, name: '文创' },
    ],
    'GET /integral/account': { available_integral: 1200 },
    'GET /exchanges/friends-bought': { list: [{ product_id: 1 }], friend_count: 501 },
    'GET /exchanges/daren-picks': { list: [] },
    'GET /exchanges/cart': { items: [] },
    'GET /exchanges/brand-cart': { list: [] },
  })
})

async function open() {
  const tab = useExchangeTab()
  await tab.loadAll()
  platform.requests.length = 0
  return tab
}

it('asks for what was chosen', async () => {
  const {
    wishes,
    query: { buildProductQuery },
  } = await open()
  const ask = (changes: object) => {
    Object.assign(wishes, changes)
    return buildProductQuery()
  }
  expect(ask({ category: 3 })).toEqual({ kind: 'all', category_id: 3 })
  expect(ask({ subCategory: 31, sort: 'integral', order: 'asc' })).toEqual({ kind: 'all', category_id: 31, sort: 'integral', order: 'asc' })
  expect(ask({ category: BENEFIT_CHIPS.digital, subCategory: '', sort: '', order: '' })).toEqual({ kind: 'all', benefit_type: 'digital' })
  Object.assign(wishes.filter, { minPoints: 100, maxPoints: 5000, cashMode: 'lt10', inStock: true })
  expect(ask({ keyword: '茶' })).toEqual({ keyword: '茶', min_integral: 100, max_integral: 5000, max_cash: 9.9, stock: 'in_stock' })
  expect(ask({ affordable: true, scope: 'nearby' })).toMatchObject({ max_integral: 1200, available: 1, scope_mode: 'nearby' })
  wishes.filter.maxPoints = 200
  expect(buildProductQuery()).toMatchObject({ max_integral: 200, available: 1 })
})

it('paints what this member saw last, and drops it when another choice fails to load', async () => {
  await open()
  platform.api({ [LIST]: fail(500, '', 500) })
  const again = useExchangeTab()
  await again.grid.loadProducts()
  expect([again.grid.products.value.map(({ id }) => id), toasts().at(-1)]).toEqual([[1, 2], '加载失败'])

  again.wishes.category = 3
  await again.grid.loadProducts()
  expect([again.grid.products.value, again.grid.productState.value]).toEqual([[], 'error'])

  saveSession('token', { id: 'somebody else' })
  const other = useExchangeTab()
  await other.grid.loadProducts()
  expect(other.grid.products.value).toEqual([])
})

it('asks once for a choice that does not load, and leaves it to the page to say so, also where its end was reached meanwhile', async () => {
  const { grid, wishes } = await open()
  platform.api({ [LIST]: fail(500, '', 500) })
  wishes.category = 3
  await Promise.all([grid.loadProducts(), grid.loadMoreProducts()])
  expect([grid.productState.value, queries().length, toasts().includes('加载失败')]).toEqual(['error', 1, false])
})

it('keeps as many products as were read when the place of the member becomes known', async () => {
  platform.api({
    [LIST]: ({ data }: { data: { page: number } }) => pageOf(...Array.from({ length: 8 }, (_, index) => data.page * 10 + index)),
  })
  const { grid } = await open()
  // They get to the end of what is shown while it is read anew.
  await Promise.all([grid.loadProducts(), grid.loadMoreProducts()])
  cityState.position = { latitude: 30.3, longitude: 120.1, coordinate_system: 'gcj02' }
  await flushPromises()
  expect(grid.products.value).toHaveLength(16)
})

it('keeps as many products as a visitor has read when they log in, and none of a member for the next', async () => {
  platform.api({
    [LIST]: ({ data }: { data: { page: number } }) => pageOf(...Array.from({ length: 8 }, (_, index) => data.page * 10 + index)),
  })
  clearSession()
  const { grid, changeMember, show } = await open()
  await grid.loadMoreProducts()
  const comeBackAs = async (id: number) => {
    saveSession('token', { id })
    changeMember()
    show()
    const atOnce = grid.products.value.length
    await flushPromises()
    return [atOnce, grid.products.value.length]
  }
  expect([await comeBackAs(1), await comeBackAs(2)]).toEqual([
    [16, 16],
    [0, 8],
  ])
})

it('ends where nothing is answered behind the last page', async () => {
  platform.api({ [LIST]: ({ data }: { data: { page: number } }) => (data.page === 1 ? pageOf(1, 2, 3, 4, 5, 6, 7, 8) : null) })
  const { grid } = await open()
  await grid.loadMoreProducts()
  expect([grid.products.value.length, grid.productState.value, toasts()]).toEqual([8, 'end', []])
})

it('runs scenes, and leaves them again', async () => {
  const {
    wishes,
    scenes: { scene, sceneChips, onSceneChip },
    wallet,
  } = await open()
  const chip = (key: string) => sceneChips.value.find((one) => one.key === key)!
  await onSceneChip(chip('eggsOnly'))
  expect(queries().at(-1)).toMatchObject({ free_cash: 1, sort: 'sales_count', order: 'desc' })
  await onSceneChip(AFFORDABLE)
  expect([wishes.affordable, scene.value]).toEqual([true, ''])
  await onSceneChip(chip('under500'))
  expect(queries().at(-1)).toMatchObject({ max_integral: 500 })
  await onSceneChip(chip('under500'))
  expect(queries().at(-1)).not.toHaveProperty('max_integral')

  await onSceneChip(chip('rank'))
  for (const link of ['https://example.com/pages/a', '/pages/a#b', '/pages/a/b?c=1']) await onSceneChip({ key: 'link', link })
  expect(platform.calls('navigateTo').map(({ url }) => url)).toEqual(['/pages/exchange/hot-rank?tab=hot', '/pages/a/b?c=1'])

  wallet.balance.value = 0
  await onSceneChip(AFFORDABLE)
  expect(toasts()).toEqual(['还没有金蛋，先去做个任务'])
  // Whoever spent the last egg meanwhile gets the other products back.
  wishes.affordable = true
  await onSceneChip(AFFORDABLE)
  expect(wishes.affordable).toBe(false)
})

it('knows one balance with the other pages, and none that the server has not told', async () => {
  const { wallet, social } = await open()
  expect([wallet.balance.value, wallet.affordableCount.value, useUserStore().integralBalance, social.collapsed.value]).toEqual([
    1200,
    20,
    1200,
    false,
  ])
  useUserStore().userInfo.available_integral = 900
  await flushPromises()
  expect([wallet.balance.value, queries().at(-1)]).toEqual([900, { page: 1, limit: 1, max_integral: 900, available: 1, stock: 'in_stock' }])

  platform.api({ 'GET /integral/account': fail(500, '', 500) })
  await wallet.loadWalletCard()
  expect([wallet.balance.value, wallet.isKnown.value]).toEqual([900, true])
})

it('shows a star as the server confirmed it, also on a list that was read meanwhile, until the next one says otherwise', async () => {
  const { favorites, grid } = await open()
  const first = () => grid.products.value[0]!
  const product = first()
  let confirm: (answer: object) => void = () => {}
  platform.api({ 'POST /exchanges/products/1/favorite': () => new Promise((resolve) => (confirm = resolve)) })
  const taps = [favorites.toggleCardFavorite(product), favorites.toggleCardFavorite(product)]
  await grid.loadProducts()
  confirm({ favorited: true, favorites_count: 8 })
  await Promise.all(taps)
  const posts = platform.requests.filter(({ method }) => method === 'POST')
  expect([first().favorited, first().favoriteCount, posts.length]).toEqual([true, 8, 1])
  platform.api({ 'POST /exchanges/products/1/favorite': fail(REFUSED.productGone, '商品不存在') })
  await favorites.toggleCardFavorite(first())
  expect([platform.requests.at(-1)!.data, first().favorited, toasts().at(-1)]).toEqual([
    { source: 'integral', action: 'unfavorite' },
    true,
    '商品不存在',
  ])
  await grid.loadProducts()
  expect(first().favorited).toBe(false)
})

it('offers all categories to whoever has left a brand before its own had come', async () => {
  let answer: (rows: object[]) => void = () => {}
  const ofBrand = new Promise((resolve) => (answer = resolve))
  platform.api({
    'GET /exchanges/categories': ({ data }: { data: { brand_id?: string } }) => (data.brand_id ? ofBrand : [{ id: 3, name: '文创' }]),
  })
  const tab = useExchangeTab()
  tab.open('7')
  const loading = tab.loadAll()
  await flushPromises()
  tab.leaveBrand()
  await flushPromises()
  answer([{ id: 9, name: '豆子' }])
  await loading
  expect(tab.categories.categories.value.map(({ id }) => id)).toEqual(['', 3])
})

it("offers nothing of the whole mall to whoever comes by a shop's code, also where that shop has nothing", async () => {
  const tab = await open()
  platform.api({ [LIST]: { list: [] }, 'GET /exchanges/categories': [] })
  uni.setStorageSync('pending_exchange_brand', '15')
  tab.show()
  await flushPromises()
  expect(tab.categories.tabs.value.map(({ id }) => id)).toEqual([''])
})

it('leads to the cart of the shops once the last number was sent, but nobody who has gone on meanwhile', async () => {
  vi.useFakeTimers()
  platform.api({
    'GET /exchanges/brand-cart': { list: [{ cart_id: 5, product_id: 104, quantity: 1, integral_price: 500 }] },
    'PUT /exchanges/brand-cart/5': () => new Promise((resolve) => setTimeout(resolve, 2000, {})),
  })
  const { model, page } = await openModel(useExchangeTab)
  const { cart, loadCart, changeCartQuantity, checkoutCart } = model.cart
  await loadCart()
  const seen: unknown[] = []
  for (const goesOn of [false, true]) {
    void changeCartQuantity(cart.value.items[0]!, 1)
    void checkoutCart()
    if (goesOn) {
      await uni.navigateTo({ url: '/pages/exchange/coupon/my-coupons' })
      await callHook(page, 'hide')
    }
    await vi.advanceTimersByTimeAsync(3000)
    seen.push(platform.pages.at(-1)?.$page?.fullPath)
  }
  vi.useRealTimers()
  expect(seen).toEqual(['/pages/exchange/brand-cart', '/pages/exchange/coupon/my-coupons'])
})
