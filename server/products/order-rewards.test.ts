import { afterAll, beforeAll, expect, it } from 'vitest'
import { REVIEW_REWARD } from '@/api/codes/order-review'
import { POTTERY_ANALYST, TEA_HOUSE_OWNER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { balanceOf } from '../eggs/ledger'
import { bringsRewards, type Bought } from './order-rewards'

const [TEA, GUEST] = [TEA_HOUSE_OWNER, POTTERY_ANALYST]
let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it.each<[Pick<Bought, 'source' | 'points' | 'cash'>, boolean]>([
  // A review brings 20 eggs, the order 20 growth.
  [{ source: 'merchant', points: 21, cash: 0 }, false],
  [{ source: 'merchant', points: 41, cash: 0 }, true],
  [{ source: 'merchant', points: 0, cash: 500 }, true],
  [{ source: 'integral', points: 10, cash: 0 }, true],
])('rewards no order that costs a shop’s guest less than it brings: %o', (order, isSo) =>
  expect(bringsRewards(server.db, { ...order, id: 1, payer_id: 9, created_at: server.now() })).toBe(isSo),
)

it('lets nobody get rich by buying the same trifle all day from a friend’s shop', async () => {
  const [shop, guest] = [server.logIn(TEA), server.logIn(GUEST)]
  const { id } = await shop.post('/merchant/products', { name: '一包茶', categoryId: 2, pointsPrice: '41', stock: '50' })
  const growthOf = async () => (await guest.get('/user/profile')).growth_value as number
  const [growth, eggs] = [await growthOf(), balanceOf(server.db, GUEST)]
  const promised: number[] = []
  for (let i = 0; i < 7; i++) {
    const { order_id } = await guest.post('/exchanges/brand-orders', { product_id: id, quantity: 1 })
    const { payment_no } = await guest.post('/payment/create', { order_type: 'merchant', order_id, payment_mode: 'full_cash' })
    await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
    await shop.post('/merchant/orders/deliver', { order_id, logistics_code: 'sf', tracking_no: `SF10000000${i}` })
    await guest.post(`/exchanges/orders/${order_id}/confirm`)
    promised.push((await guest.get(`/orders/${order_id}`)).review_reward)
    await guest.post('/review/order', { order_id, rating: 5, content: '好茶' })
  }
  expect(promised).toEqual([...Array<number>(5).fill(REVIEW_REWARD), 0, 0])
  // With the week's task to exchange something, and the first step of the day.
  expect(balanceOf(server.db, GUEST) - eggs).toBe(5 * REVIEW_REWARD + 30 + 5)
  // One exchange a week counts, and the first one was earlier.
  expect((await growthOf()) - growth).toBe(14)
})
