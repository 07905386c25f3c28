/*
 * Places orders through the exchange routes and compares them with what the product page and the
 * payment route say. The first test holds the shown price against the stored order. The second
 * tries the payment route with the right and wrong brand and member, and with money still due.
 * Products are picked from the sample data by condition, not by fixed id.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLAIN_MEMBER, POTTERY_MANAGER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const receiver = { receiver_name: '林小满', receiver_phone: '13800000001', receiver_address: '小河路 88 号' }
/**
 * Only brand products without variants and with some stock, so an order needs no further choice
 * and doesn't run out.
 */
const idOf = (condition: string) =>
  server.db.value<number>(`SELECT id FROM product WHERE brand_id AND specs = '{}' AND stock > 5 AND ${condition}`)!

/**
 * Calls the brand's payment route directly with the member's token and gives back the code in the
 * body, so refusals can be compared like successes.
 */
async function pay(memberId: number, brand: number, order_id: number) {
  const { body } = await server.app.inject({
    method: 'POST',
    url: `/h5web/api/brand/${brand}/order-pay`,
    payload: { order_id },
    headers: { authorization: `Bearer ${server.logIn(memberId).token}` },
  })
  return JSON.parse(body).code
}

it('names the price that the order then has, for higher levels too', async () => {
  // A product that costs money and has a level tag, so that the level of the buyer can matter for
  // its price.
  const id = server.db.value<number>("SELECT id FROM product WHERE cash > 0 AND tags LIKE '%level%' AND specs = '{}' AND stock > 5")!
  for (const memberId of [9, 11]) {
    const member = server.logIn(memberId)
    // The price is asked as the same member who then orders, just before the order is placed.
    const { integral_price, cash_price } = await member.get(`/community/product/${id}`)
    const { orders } = await member.post('/exchanges/orders', { product_id: id, quantity: 1, ...receiver })
    const placed = server.db.one<{ points: number; cash: number; shipping: number }>('SELECT * FROM purchase WHERE id = :id', {
      id: orders[0].id,
    })!
    // The order keeps money in hundredths and with shipping included, the page in whole units
    // without it. A price of 12.5 must match 1250 once shipping is taken off.
    expect([placed.points, placed.cash - placed.shipping]).toEqual([integral_price, Math.round(cash_price * 100)])
  }
})

it('takes the word of a brand only for an order of its own that no money is open for', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  const order = async (condition: string) => {
    const product = await member.get(`/community/product/${idOf(condition)}`)
    const { order_id } = await member.post('/exchanges/orders', { product_id: product.id, quantity: 1, ...receiver })
    // The brand is taken from the product page, because the payment route needs it in its address.
    return { order_id, brand: product.homepage_id }
  }
  // One order is paid with eggs alone, the other still has money due.
  const [free, open] = [await order('cash = 0'), await order('cash > 0')]
  // The calls run one after another. Paying twice gives 200 both times, so a repeat does no harm.
  // The wrong brand and a member who didn't order both hear that the order is missing, and an
  // order with money due can't be settled this way.
  expect([
    await pay(POTTERY_MANAGER, free.brand, free.order_id),
    await pay(POTTERY_MANAGER, free.brand, free.order_id),
    await pay(POTTERY_MANAGER, free.brand + 1, free.order_id),
    await pay(PLAIN_MEMBER, free.brand, free.order_id),
    await pay(POTTERY_MANAGER, open.brand, open.order_id),
  ]).toEqual([200, 200, REFUSED.orderMissing, REFUSED.orderMissing, REFUSED.notNow])
})
