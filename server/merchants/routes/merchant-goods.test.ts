import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { SERVICE, SERVICE_REASON } from '@/api/codes/after-sales'
import { ORDER } from '@/api/codes/order'
import { balanceOf } from '../../eggs/ledger'
import { CREATOR, POTTERY_OWNER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

const [TEA, POTTERY, GUEST] = [TEA_HOUSE_OWNER, POTTERY_OWNER, CREATOR]

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const fields = {
  name: '手工竹茶则',
  categoryId: 2,
  description: '',
  pointsPrice: '300',
  marketPrice: '39.5',
  stock: '20',
  limitPerPerson: '0',
}
const create = async (more: object = {}) => (await server.logIn(TEA).post('/merchant/products', { ...fields, ...more })).id as number
const order = (product_id: number, quantity = 1, member = GUEST) =>
  server.logIn(member).post('/exchanges/orders', { product_id, quantity }) as Promise<{ order_id: number }>

it('shows and changes only what is one’s own', async () => {
  const stranger = server.logIn(GUEST)
  const other = server.logIn(POTTERY)
  for (const path of [
    '/merchant/products?page=1',
    '/merchant/product-stats',
    '/merchant/orders/deliver-list',
    '/merchant/orders/delivery-stats',
  ])
    await expect(stranger.get(path)).rejects.toMatchObject({ code: REFUSED.notAllowed })
  await expect(other.get('/merchant/products/107')).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(other.put('/merchant/products/107/status', { status: 0 })).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(other.post('/merchant/inventory/107/adjust', { operation: 'set', stock: 0 })).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
  await expect(other.post('/merchant/orders/deliver', { order_id: 51, logistics_code: 'sf', tracking_no: 'SF1' })).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
  const { list } = await other.get('/merchant/products?page=1')
  expect(list.map(({ id }: { id: number }) => id)).toEqual([104, 103])
})

it('describes goods in words alone', async () => {
  const id = await create({ description: '长 < 20 cm<img src="https://x.test/a.png">' })
  expect((await server.visitor.get(`/community/product/${id}`)).description).toBe('长 ＜ 20 cm＜img src="https://x.test/a.png">')
  await server.logIn(TEA).put(`/merchant/products/${id}/status`, { status: 0 })
})

it('sorts by what members pay, whatever it costs elsewhere', async () => {
  const dear = await create({ name: '茶针', pointsPrice: '9000', marketPrice: '' })
  const cheap = await create({ name: '茶针', pointsPrice: '10', marketPrice: '99' })
  const { list } = await server.logIn(TEA).get(`/merchant/products?page=1&sort=price_asc&keyword=茶针`)
  expect(list.map(({ id }: { id: number }) => id)).toEqual([cheap, dear])
  // In their own shop, guests find things where the merchant has put them.
  server.db.update('product', dear, { sort_order: 9 })
  const shelf = await server.visitor.get('/exchanges/products?brand_id=7&keyword=茶针')
  expect(shelf.list.map(({ id }: { id: number }) => id)).toEqual([dear, cheap])
})

it('names in the menu all that a guest pays, in money', async () => {
  const id = await create({ pointsPrice: '500', marketPrice: '' })
  const { list } = await server.visitor.get('/merchant/products?merchant_id=7')
  const priceOf = (foodId: number) => list.find((food: { id: number }) => food.id === foodId).price
  // The other one costs 500 eggs and 88 yuan.
  expect([priceOf(id), priceOf(113)]).toEqual([5, 93])
  await server.logIn(TEA).put(`/merchant/products/${id}/status`, { status: 0 })
})

it('takes a product off the shelf for everybody, also out of a cart', async () => {
  const id = await create()
  const guest = server.logIn(GUEST)
  const isFound = async () => (await guest.get('/exchanges/products?keyword=竹茶则')).total > 0
  await guest.post('/exchanges/brand-cart', { product_id: id })
  expect(await isFound()).toBe(true)

  await server.logIn(TEA).put(`/merchant/products/${id}/status`, { status: 0 })
  expect(await isFound()).toBe(false)
  await expect(guest.get(`/exchanges/products/${id}`)).rejects.toBeTruthy()
  await expect(order(id)).rejects.toBeTruthy()
  expect((await guest.get('/exchanges/brand-cart')).list).toContainEqual(expect.objectContaining({ product_id: id, stock: 0 }))
})

it('hears that a paid order was called off before it was sent', async () => {
  const [paid, unpaid] = [await order(await create()), await order(await create())]
  server.db.update('purchase', paid.order_id, { status: ORDER.paid, paid_at: server.now() })
  for (const { order_id } of [paid, unpaid]) await server.logIn(GUEST).post(`/orders/${order_id}/cancel`)
  const { list } = await server.logIn(TEA).get('/notifications/list?page=1')
  expect(list).toMatchObject([{ title: '顾客取消了订单，不用发货了' }])
})

it('tells on all pages alike how many goods run low, and of none that is not on sale', async () => {
  const merchant = server.logIn(TEA)
  server.db.run('UPDATE product SET stock = 3 WHERE id = 116 AND NOT on_shelf')
  const { list, low_stock } = await merchant.get('/merchant/products?page=1')
  const marked = list.filter(({ stock, low_stock_alert }: Record<string, number>) => stock && stock <= low_stock_alert!)
  const { todos } = await merchant.get('/merchant/analytics/daily-report')
  const toDo = todos.flatMap(({ type, description }: Record<string, string>) => (type === 'inventory' ? parseInt(description!) : []))
  expect([low_stock, marked.length, (await merchant.get('/merchant/product-stats')).lowStock, toDo]).toEqual([1, 1, 1, [1, 1]])
})

it('keeps the stock right while the product is changed, and among its variants', async () => {
  const merchant = server.logIn(TEA)
  const id = await create({ limitPerPerson: '4' })
  await order(id, 3)
  await merchant.put(`/merchant/products/${id}`, { ...fields, description: '每一支都不同', stock: '', limitPerPerson: '4' })
  // Read when there were 20, and 5 more came; asked twice, as the first answer got lost.
  for (let times = 0; times < 2; times++)
    await merchant.put(`/merchant/products/${id}`, {
      ...fields,
      description: '每一支都不同',
      limitPerPerson: '4',
      stock: 25,
      stockBefore: 20,
      idempotency_key: 'five more',
    })
  expect(await merchant.get(`/merchant/products/${id}`)).toMatchObject({ stock: 22, description: '每一支都不同', market_price: 39.5 })
  await expect(order(id, 2)).rejects.toMatchObject({ message: expect.stringContaining('4') })

  // Three of a thing are no shortage while none is sold.
  expect(await merchant.get(`/merchant/products/${await create({ stock: '3' })}`)).toMatchObject({ low_stock_alert: 1 })

  const pieces = () =>
    server.db.one(
      'SELECT p.stock, SUM(s.stock) AS variants, MIN(s.stock) AS least FROM product p JOIN sku s ON s.product_id = p.id WHERE p.id = 114',
    )
  const adjust = (operation: string, stock: number, idempotency_key = '') =>
    merchant.post('/merchant/inventory/114/adjust', { operation, stock, remark: '盘点', idempotency_key })
  await adjust('add', 7, 'once')
  await adjust('add', 7, 'once')
  expect(pieces()).toMatchObject({ stock: 31, variants: 31 })
  await adjust('sub', 30)
  expect(pieces()).toMatchObject({ stock: 1, variants: 1, least: 0 })
  await expect(adjust('sub', 2)).rejects.toMatchObject({ code: REFUSED.soldOut })
  await expect(merchant.post('/merchant/inventory/114/adjust', { operation: 'set' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(adjust('add', 1.5)).rejects.toMatchObject({ code: REFUSED.badRequest })
  expect(pieces()).toMatchObject({ stock: 1 })

  await merchant.put(`/merchant/products/${id}/status`, { status: 0 })
  await merchant.put(`/merchant/products/${id}`, fields)
  expect(await merchant.get(`/merchant/products/${id}`)).toMatchObject({ status: 0 })
})

it('sends what is paid, once, and the member reads courier and number', async () => {
  const merchant = server.logIn(TEA)
  const guest = server.logIn(GUEST)
  // A new shop asks nothing for its parcels.
  server.db.run('DELETE FROM shipping_template WHERE brand_id = :brand', { brand: 7 })
  const id = await create({ pointsPrice: '1' })
  const [first, second, third] = [await order(id), await order(id), await order(id)]
  const { order_id } = first
  const parcel = { order_id, logistics_code: 'sf', logistics_name: '顺丰速运', tracking_no: 'SF0012345678' }
  // Nobody but the shop sends it.
  server.pass(3 * 3600_000)
  await guest.post(`/orders/${third.order_id}/cancel`)
  const before = await merchant.get('/merchant/orders/delivery-stats')

  expect(await merchant.post('/merchant/orders/batch-deliver', parcel)).toMatchObject({ count: 2 })
  expect(await merchant.get('/merchant/orders/delivery-stats')).toMatchObject({ pending: before.pending - 2, today: before.today + 2 })
  expect(await guest.get(`/orders/${second.order_id}/logistics`)).toMatchObject({ company: '顺丰速运', tracking_number: 'SF0012345678' })
  await expect(guest.post(`/orders/${order_id}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
  for (const sent of [order_id, third.order_id])
    await expect(merchant.post('/merchant/orders/deliver', { ...parcel, order_id: sent })).rejects.toMatchObject({ code: REFUSED.notNow })

  // What costs one egg brings none for a review.
  await guest.post(`/orders/${order_id}/confirm`)
  const idsOf = async (status: string) =>
    (await merchant.get(`/merchant/orders/deliver-list?status=${status}`)).list.map(({ id }: { id: number }) => id)
  expect([(await idsOf('completed')).includes(order_id), (await idsOf('on_way')).includes(order_id)]).toEqual([true, false])
  // Whatever becomes of it, it was sent.
  expect(await idsOf('shipped')).toContain(order_id)
  // Phones begin with a capital and go on in small letters.
  expect(await idsOf('shipped&keyword=Sf0012345678')).toContain(order_id)
  const eggs = balanceOf(server.db, GUEST)
  await guest.post(`/exchanges/products/${id}/reviews`, { quality: 5, service: 5, reputation: 5, content: '好用' })
  expect(balanceOf(server.db, GUEST)).toBe(eggs)
  // What a guest takes back is quoted to nobody.
  const isTold = async () => JSON.stringify((await merchant.get('/notifications/list')).list).includes('好用')
  expect(await isTold()).toBe(true)
  await guest.delete(`/user/reviews/${order_id}`)
  expect(await isTold()).toBe(false)
})

it('sells at the price that was shown or not at all, however it is paid', async () => {
  const merchant = server.logIn(TEA)
  const guest = server.logIn(GUEST)
  server.db.run('UPDATE shipping_template SET base_fee = 0 WHERE brand_id = 7')
  const id = await create({ pointsPrice: '100' })
  const buy = (shown: object) => guest.post('/exchanges/brand-orders', { product_id: id, ...shown })
  await buy({ use_points: 100, payment_mode: 'full_points_cash', cash_amount: 0 })

  await merchant.put(`/merchant/products/${id}`, { ...fields, pointsPrice: '400' })
  const before = balanceOf(server.db, GUEST)
  for (const payment_mode of ['full_points_cash', 'topup'])
    await expect(buy({ use_points: 100, payment_mode })).rejects.toMatchObject({ code: REFUSED.priceChanged })
  server.db.run('UPDATE product SET cash = 500 WHERE id = :id', { id })
  for (const [payment_mode, use_points, cash_amount] of [
    ['full_points_cash', 400, 0],
    ['topup', 100, 1],
    ['full_cash', 0, 4],
  ])
    await expect(buy({ use_points, payment_mode, cash_amount })).rejects.toMatchObject({ code: REFUSED.priceChanged })
  expect(balanceOf(server.db, GUEST)).toBe(before)
  // Who names no sum asks for the price as it is.
  await buy({})
})

it('gives the people of a shop nothing for buying and praising its goods', async () => {
  const owner = server.logIn(TEA)
  const id = await create({ pointsPrice: '50' })
  const growth = () => server.db.one('SELECT growth FROM member WHERE id = :id', { id: TEA })
  const before = growth()
  const { order_id } = await order(id, 1, TEA)
  await owner.post('/merchant/orders/deliver', { order_id, logistics_code: 'sf', logistics_name: '顺丰速运', tracking_no: 'SF0012345679' })
  await owner.post(`/exchanges/orders/${order_id}/confirm`)
  const review = { quality: 5, service: 5, reputation: 5, content: '真好' }
  await expect(owner.post(`/exchanges/products/${id}/reviews`, review)).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(owner.post('/review/order', { order_id, rating: 5, content: '真好' })).rejects.toMatchObject({ code: REFUSED.notNow })
  expect(growth()).toEqual(before)
  expect(await owner.get(`/merchant/products/${id}`)).toMatchObject({ sales: 0 })
})

it('hears of each order and return, and sends again what is exchanged', async () => {
  const [merchant, guest] = [() => server.logIn(TEA), () => server.logIn(GUEST)]
  const id = await create({ pointsPrice: '100' })
  const { order_id } = await order(id)
  const heard = () =>
    server.db.all('SELECT title FROM notification WHERE biz_id = :order_id AND member_id = :TEA ORDER BY id', { order_id, TEA })
  expect((await merchant().get('/merchant/orders/deliver-list')).list.at(-1)).toMatchObject({ id: order_id, total_points: 100 })
  const send = (tracking_no: string) => merchant().post('/merchant/orders/deliver', { order_id, logistics_code: 'sf', tracking_no })
  await send('SF0000000001')
  const states = async (status: string) =>
    (await merchant().get(`/merchant/orders/deliver-list?status=${status}`)).list
      .filter(({ id }: { id: number }) => id === order_id)
      .map(({ state }: { state: string }) => state)
  expect([await states('on_way'), await states('all')]).toEqual([['shipped'], ['shipped']])
  await guest().post('/after-sales/apply', { order_id, service_type: SERVICE.exchange, reason_type: SERVICE_REASON.quality })
  expect([await states('on_way'), await states('completed'), await states('all')]).toEqual([[], [], ['refunding']])
  const returns = async () => (await merchant().get('/merchant/orders/deliver-list?status=returns')).list
  expect(await returns()).toMatchObject([{ id: order_id, after_sale: { reason: SERVICE_REASON.quality, status: 0 } }])
  server.pass(2 * 60_000)
  await guest().get('/orders')
  // The parcel has to come before it can go back.
  server.pass(34 * 3600_000)
  await returns()
  server.pass(24 * 3600_000)
  expect(await guest().get(`/orders/${order_id}`)).toMatchObject({ status: ORDER.paid })
  expect(heard()).toHaveLength(3)
  server.pass(3 * 3600_000)
  await guest().get('/orders')
  expect((await merchant().get('/merchant/orders/deliver-list')).list).toContainEqual(
    expect.objectContaining({ id: order_id, is_exchange: true, is_sent: false }),
  )
  await send('SF0000000002')
  expect(await guest().get(`/orders/${order_id}/logistics`)).toMatchObject({ tracking_number: 'SF0000000002' })
})

it('keeps the mall free of the thousands of one shop', async () => {
  const id = await create({ status: 0 })
  const add = async () => {
    for (let i = 0; i <= 500; i++) await create()
  }
  await expect(add()).rejects.toMatchObject({ code: REFUSED.overLimit })
  await expect(server.logIn(TEA).put(`/merchant/products/${id}/status`, { status: 1 })).rejects.toMatchObject({ code: REFUSED.overLimit })
  expect(await create({ status: 0 })).toBeGreaterThan(id)
})
