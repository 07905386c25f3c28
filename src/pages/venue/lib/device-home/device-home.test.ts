import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { useUserStore } from '@/stores/user'
import { categoryTabs, distanceText, marketingText, toPickupProduct } from './product'
import { useDeviceHome } from './useDeviceHome'

const goods = (id: number, fields: object = {}) => ({
  id,
  goods_id: id,
  system_product_id: id,
  product_title: `商品 ${id}`,
  price_points_payable: 100,
  price_cash_payable: 0,
  stock: 3,
  ...fields,
})
const sent = (path: string) => platform.requests.filter((one) => one.method === 'POST' && one.path.includes(path)).map(({ data }) => data)
const opened = () => platform.calls('navigateTo').map(({ url }) => url)

async function openDevice(eggs = 1000, query: Record<string, string> = { id: '7' }) {
  const user = useUserStore()
  user.$patch({ isLogin: true, token: 'token' })
  platform.api({
    'GET /devices/7': { id: 7, name: '派样机', merchant_id: 1 },
    'GET /devices/7/products': { products: [goods(1), goods(2), goods(3, { stock: 0 })] },
    'GET /user/addresses/default': { id: 9, name: '林小满', phone: '138', province: '浙江省', city: '杭州市', detail: '小河路' },
    'GET /integral/account': { available_integral: eggs },
    'GET /brand-product/list': {
      list: [goods(101), goods(102, { source: null }), goods(103, { has_sku_stock: true }), goods(104, { source: 'integral' })],
    },
    'GET /brand-product/categories': { list: [] },
    'POST /device-orders': { order_id: 70 },
    'POST /exchanges/brand-cart': { count: 1 },
  })
  const home = useDeviceHome()
  await home.open(query)
  return home
}

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

it('orders at the machine, with money for the eggs that are missing, and empties the cart', async () => {
  const home = await openDevice(200)
  const [one, two, gone] = home.shown.value as [never, never, never]
  home.add(gone)
  expect(platform.calls('showToast')).toEqual([])
  Array.from({ length: 5 }, () => home.add(one))
  expect([home.quantityOf(one), home.missing.value, home.submitText.value]).toEqual([3, 100, '金蛋不足 · 差额补现并取货'])
  home.step(one, -9)
  await home.submit()
  const line = (id: number) => ({ firm_product_id: id, goods_id: id, quantity: 1 })
  expect(sent('device-orders')[0]).toMatchObject({ device_id: 7, ...line(1), scene: 'device', payment_mode: 'full_points_cash' })
  expect([home.count.value, opened()]).toEqual([0, ['/pages/trade/popup-store/pickup?orderId=70']])
  home.add(one)
  home.add(two)
  await home.submit()
  expect(sent('device-orders')[1]).toMatchObject({ items: [line(1), line(2)] })
})

it('shows what is left in the machine after a refused order, and asks for no more than that', async () => {
  const home = await openDevice()
  const [one, two] = home.shown.value as [never, never]
  for (const product of [one, one, two]) home.add(product)
  platform.api({
    'GET /devices/7/products': { products: [goods(1, { stock: 1 }), goods(2, { stock: 0 })] },
    'POST /device-orders': fail(REFUSED.soldOut, '不够了'),
  })
  await home.submit()
  await vi.advanceTimersByTimeAsync(10)
  expect(home.items.value.map(({ id, quantity }) => [id, quantity])).toEqual([[1, 1]])
})

it('asks once more for the last piece when the answer to its own order got lost', async () => {
  const home = await openDevice()
  home.add(home.shown.value[0]!)
  platform.api({ 'GET /devices/7/products': { products: [goods(1, { stock: 0 })] }, 'POST /device-orders': fail(504, '', 504) })
  await home.submit()
  await vi.advanceTimersByTimeAsync(10)
  expect(home.shown.value[0]!.stock).toBe(0)
  platform.api({ 'POST /device-orders': { order_id: 70 } })
  await home.submit()
  const [first, second] = sent('device-orders') as { idempotency_key: string }[]
  expect([second, home.count.value]).toEqual([first, 0])
})

it('sends one thing by the checkout, several by the cart, and lets colours be chosen first', async () => {
  const home = await openDevice()
  home.add(home.shown.value[0]!)
  home.chooseMode('express')
  await vi.advanceTimersByTimeAsync(10)
  expect(home.count.value).toBe(0)
  const [one, two, coloured, ofMall] = home.shown.value as [never, never, never, never]
  home.add(one)
  home.step(one, 1)
  await home.submit()
  expect(opened()[0]).toMatch(
    /order\/confirm\?productId=101&qty=2&source=merchant&brand_id=1&fulfillment=express&address_id=9&lp_points=100/,
  )
  home.add(one)
  home.add(two)
  home.add(coloured)
  await home.submit()
  expect(opened().slice(1)).toEqual(['/pages/exchange/detail?id=103&source=merchant', '/pages/exchange/brand-cart?address_id=9'])
  expect(sent('brand-cart')).toMatchObject([{ product_id: 101 }, { product_id: 102 }])
  // That cart holds nothing of the mall: one after the other.
  home.add(one)
  home.add(ofMall)
  await home.submit()
  expect([opened().at(-1), home.items.value.map(({ id }) => id)]).toEqual([expect.stringContaining('confirm?productId=101'), [104]])
})

it('goes back when no machine was named', async () => {
  await openDevice(0, {})
  expect(platform.calls('showToast')).toMatchObject([{ title: '设备参数缺失' }])
  await vi.advanceTimersByTimeAsync(700)
  expect(platform.requests).toEqual([])
})

it('says how far it is, what the brand says and which kinds there are', () => {
  const from = { latitude: 22.5, longitude: 113.9 }
  const north = (metres: number) => distanceText(from, { ...from, latitude: 22.5 + metres / 111195 })
  expect([north(400), north(5), north(2345)]).toEqual(['400 米', '10 米', '2.3 公里'])
  expect(['{"notice":"茶"}', { promo_text: '茶' }, '茶', '{茶', undefined].map(marketingText)).toEqual(['茶', '茶', '茶', '', ''])
  const prices = [{ integral: 300 }, { original_price: 12 }, { money: 5 }].map((price) => toPickupProduct({ id: 1, ...price } as never))
  expect(prices.map(({ points, cash }) => points + cash * 100)).toEqual([300, 1200, 500])
  const kinds = [goods(1, { category_id: 4 }), goods(2), goods(3, { category_id: 4 })].map(toPickupProduct)
  expect(categoryTabs(kinds, new Map())).toEqual([
    { id: 4, name: '分类 4' },
    { id: -1, name: '其他' },
  ])
})
