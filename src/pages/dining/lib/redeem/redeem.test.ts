import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import '../texts-redeem'
import { benefitsIn, dishesIn, distanceText, goodsIn, hintFor } from './offers'
import { useRedeem } from './useRedeem'

it.each([
  [-1, 'canGetNone'],
  [0, 'canGetNone'],
  [1, 'canGetFew'],
  [300, 'canGetDrink'],
  [1000, 'canGetCoupon'],
  [1200, 'canGetBoth'],
])('says what %i eggs are enough for', (eggs, hint) => expect(hintFor(eggs)).toBe(hint))

it.each([
  [undefined, ''],
  [999.6, '1.0 公里'],
  [1000, '1.0 公里'],
  [1500, '1.5 公里'],
])('writes the distance %s', (metres, text) => expect(distanceText(metres)).toBe(text))

it('takes a price of 0 at its word for goods, and looks on for dishes', () => {
  expect(goodsIn([{ id: 1, points: 0, integral: 300 }])).toMatchObject([{ points: 0, source: 'integral' }])
  expect(dishesIn([{ id: 1, points: 0, integral_price: 300 }, { id: 2 }])).toMatchObject([{ id: 1, points: 300 }])
})

it('reads the price of each kind of offer under the names that it has there', () => {
  const price = { price: 50, cash: 10, price_points_payable: 5 }
  expect([
    benefitsIn([{ ...price, id: 1, name: '券', integral: 5 }]),
    goodsIn([{ ...price, id: 1, points: 5, cash_price: 20 }]),
  ]).toMatchObject([[{ cash: 10 }], [{ cash: 10 }]])
})

it('lists a dish once that several shops of a brand have', () => {
  const row = { name: '龙井', points: 100, merchant_id: 7 }
  const rows = [
    { ...row, id: 1, store_name: '一盏茶社（拱宸桥店）' },
    { ...row, id: 2, store_name: '一盏茶社（湖滨店）' },
    { ...row, id: 3, merchant_id: 8 },
  ]
  const [dish, ...others] = dishesIn(rows)
  expect([dish!.desc, dish!.places!.map(({ id }) => id), others.length]).toEqual(['一盏茶社 2 家店可选 · 到店核销', [1, 2], 1])
})

const DISH = { id: 5, name: '芝麻汤圆', points: 100, store_name: '阿婆汤圆' }
const answers = (balance: unknown) => ({
  'GET /user/integral/balance': balance,
  'GET /geo/square/store/18': { store: { id: 18, homepage_id: 13 } },
  'GET /community/brand-home/13': {
    brand: { merchant_id: 13 },
    redeem_products: [
      { id: 9, integral: 90, name: '汤圆券' },
      { id: 8, integral: 5 },
    ],
  },
  'GET /brand-combo/list': { list: [] },
  'GET /brand-product/list': fail(500, '', 500),
  'GET /dining/redeem/items': { list: [DISH] },
  'POST /dining/redeem/orders': { verify_code: '123' },
})
const sent = () => platform.requests.filter(({ method }) => method === 'POST')

it("exchanges a dish once for two quick taps, and knows the shop's dishes by its home", async () => {
  saveSession('a.b.c', { id: 7 })
  platform.api(answers({ available_integral: 100 }))
  platform.answers('showModal', { confirm: true })
  const { eggs, itemsOf, lists, open, take } = useRedeem()
  await open({ store_id: '18' })
  expect(platform.requests.find(({ path }) => path === '/dining/redeem/items')?.data).toMatchObject({ merchant_id: 13, limit: 30 })
  expect([itemsOf('benefit').length, lists.goods.state.value, lists.group.state.value]).toEqual([1, 'error', 'ready'])

  const [dish] = itemsOf('menu')
  platform.api({ 'GET /user/integral/balance': fail(500, '', 500) })
  await Promise.all([take(dish!, 'menu'), take(dish!, 'menu')])
  await vi.waitFor(() => expect([sent().length, eggs.value]).toEqual([1, 0]))
  expect(platform.calls('showModal').at(-1)).toMatchObject({ title: '兑换成功', content: '核销码：123\n门店：阿婆汤圆\n有效期至：' })
  await take(dish!, 'menu')
  expect(sent()).toHaveLength(1)
})

it('names the money, too, before a benefit that takes both is exchanged', async () => {
  platform.answers('showModal', { confirm: false })
  const { take } = useRedeem()
  await take({ id: 2, name: '早餐券', image: '', desc: '', points: 180, cash: 6 }, 'benefit')
  expect(platform.calls('showModal')[0]!.content).toContain('180 枚金蛋 + ¥6.00')
})

it('never says "not enough" before the balance is known', async () => {
  saveSession('a.b.c', { id: 7 })
  platform.api(answers(fail(500, '', 500)))
  platform.answers('showModal', { confirm: true })
  const { isEnough, itemsOf, open, take } = useRedeem()
  await open({ brand_id: '13' })
  expect(isEnough(itemsOf('menu')[0]!)).toBe(true)
  platform.api({ ...answers({}), 'POST /dining/redeem/orders': fail(REFUSED.eggsShort, '金蛋余额不足') })
  await take(itemsOf('menu')[0]!, 'menu')
  expect(platform.calls('showModal')).toHaveLength(1)
})
