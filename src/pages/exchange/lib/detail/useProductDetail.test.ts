import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { clearSession, saveSession } from '@/utils/auth'
import { useProductDetail } from './useProductDetail'

const SHIRT = {
  id: 105,
  title: 'T恤 100%',
  integral_price: 300,
  price: 39,
  price_points_payable: 510,
  price_cash_payable: 18,
  price_retail: 69,
  price_deduct_ratio: 0.74,
  point_cash_rate: 10,
  price_level_code: 'V3',
  kind: 'benefit',
  has_sku_stock: true,
  spec_groups: [{ key: '颜色', name: '颜色', values: ['白', '绿'] }],
  skus: [
    { key: 'a', stock: 0, values: { 颜色: '白' } },
    { key: 'b', stock: 4, values: { 颜色: '绿' } },
  ],
}
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const opened = () => platform.calls('navigateTo').map(({ url }) => url)
const sent = () => platform.requests.filter(({ method }) => method !== 'GET').map(({ path, data }) => [path, data])

async function openProduct(query: Record<string, string>, answers = {}) {
  platform.api({
    'GET /exchanges/brand-product-detail/105': SHIRT,
    'GET /exchanges/products/105': SHIRT,
    'GET /exchanges/products/105/availability': { available: true },
    'POST /behavior/goods-event': {},
    ...answers,
  })
  const page = useProductDetail()
  await page.product.open(query)
  await page.product.checkAvailability()
  return page
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
})

it("takes what was chosen, and the member's own price, to the checkout", async () => {
  const page = await openProduct({ id: '105', source: 'merchant' })
  page.chosen.quantity.value = 2
  page.buying.buyNow()
  await vi.waitFor(() =>
    expect(opened()).toEqual([
      '/pages/trade/order/confirm?productId=105&qty=2&source=merchant&kind=benefit&sku_name=%E7%BB%BF&sku_key=b&lp_points=510&lp_cash=18&lp_retail=69&lp_ratio=0.74&lp_rate=10&lp_code=V3',
    ]),
  )
})

it.each([
  ["the platform's people about what is its own", {}, '/pages/user/customer-service/index'],
  ['the shop about what is from there', { merchant_id: 7 }, '/pages/ai/customer-service/index'],
])('asks %s', async (_, shop, url) => {
  const page = await openProduct({ id: '105' }, { 'GET /exchanges/products/105': { ...SHIRT, ...shop } })
  page.openSupport()
  expect(opened().map((way) => way.split('?')[0])).toEqual([url])
})

it.each([
  ['a guest logs in', { guest: true }, ['/pages/login/index?redirect=%2Fpages%2Fhome%2Findex'], []],
  [
    'it is not for this member',
    { 'GET /exchanges/products/105/availability': { availability: { available: false, reason_text: '新人专享' } } },
    [],
    ['新人专享'],
  ],
  ['a choice is missing', { choose: '' }, [], ['请先选择完整规格']],
  ['what is chosen is sold out', { choose: '白' }, [], ['该规格已售罄']],
] as [string, Record<string, unknown>, string[], string[]][])(
  'does not buy while %s',
  async (_, { guest, choose, ...answers }, pages, words) => {
    if (guest) clearSession()
    const page = await openProduct({ id: '105' }, answers)
    if (choose !== undefined) page.chosen.choose('颜色', String(choose))
    page.buying.buyNow()
    await Promise.resolve()
    expect([opened(), toasts()]).toEqual([pages, words])
  },
)

it("puts into the cart only what a brand's shop has, and says what went wrong", async () => {
  const line = { 'POST /exchanges/brand-cart': { count: 0 } }
  await (await openProduct({ id: '105' }, line)).buying.addToCart()
  expect([sent(), toasts()]).toEqual([[], []])

  const page = await openProduct({ scene: 'pm105' }, line)
  page.chosen.quantity.value = 3
  await page.buying.addToCart()
  expect(sent()[0]).toEqual([
    '/exchanges/brand-cart',
    { product_id: 105, quantity: 3, sku_name: '绿', sku_key: 'b', sku_values: { 颜色: '绿' } },
  ])
  expect(page.buying.cartCount.value).toBe(3)
  page.chosen.choose('颜色', '白')
  await page.buying.addToCart()
  page.chosen.choose('颜色', '绿')
  platform.api({ 'POST /exchanges/brand-cart': fail(REFUSED.soldOut, '只剩 1 件') })
  await page.buying.addToCart()
  expect([...new Set(toasts())]).toEqual(['已加入购物车', '该规格已售罄', '只剩 1 件'])
})

it('keeps what is known of a favourite when the answer does not say', async () => {
  const page = await openProduct({ id: '105' }, { 'POST /exchanges/products/105/favorite': { favorites_count: 8 } })
  await page.toggleFavorite()
  expect([page.favorite.value, toasts()]).toEqual([{ isOn: false, count: 8 }, ['已取消收藏']])
})

it('loads again for a member who logged in, and leaves the choice alone', async () => {
  const page = await openProduct({ id: '105' })
  page.chosen.choose('颜色', '绿')
  await page.product.load()
  expect(page.chosen.selection.value).toEqual({ 颜色: '绿' })
  platform.api({ 'GET /exchanges/products/105': fail(500, '', 500) })
  await page.product.load()
  expect(page.product.state.value).toBe('ready')
  const other = await openProduct({ id: '105' }, { 'GET /exchanges/products/105': fail(500, '', 500) })
  expect(other.product.state.value).toBe('error')
})
