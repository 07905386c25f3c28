import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('hands out at a machine what was agreed to, once, and no code before the money has come', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const { data } = await member.get('/h5/scan/device?device_id=5&brand_id=1')
  const goods = data.goods_list as { id: number; integral: number; sale_price: number; stock: number }[]
  const wish = ({ id, integral, sale_price }: (typeof goods)[number], claim_type = integral || sale_price ? 'integral' : 'free') => ({
    device_id: 5,
    goods_id: id,
    claim_type,
    integral,
    sale_price,
  })
  const [cheap, dear] = [goods.find(({ sale_price }) => !sale_price)!, goods.find(({ sale_price }) => sale_price)!]

  expect(await member.post('/device/order/create', { ...wish(cheap), integral: cheap.integral + 1 })).toMatchObject({
    code: REFUSED.priceChanged,
  })
  const once = { ...wish(cheap), idempotency_key: 'one' }
  const first = await member.post('/device/order/create', once)
  expect(first).toMatchObject({ code: 0, data: { need_pay: 0 } })
  expect(await member.post('/device/order/create', once)).toEqual(first)
  expect((await member.get(`/device-orders/${first.data.order_id}/pickup-code`)).pickup_code).toMatch(/\d/)
  await member.post(`/orders/${first.data.order_id}/cancel`)
  expect((await member.post('/device/order/create', once)).data.order_id).toBeGreaterThan(first.data.order_id)

  const owed = await member.post('/device/order/create', wish(dear))
  expect(owed).toMatchObject({ code: 0, data: { need_pay: 1 } })
  expect((await member.get(`/device-orders/${owed.data.order_id}/pickup-code`)).pickup_code).toBe('')
  await expect(server.visitor.post('/device/order/create', wish(cheap))).rejects.toMatchObject({ status: 401 })
})

it('finds a product by the label on it, and nothing by a misread one', async () => {
  const find = async (barcode: string) => (await server.visitor.get(`/api/product/by-barcode?barcode=${barcode}`)).data
  expect(await find('2000000000015')).toMatchObject({ barcode: '2000000000015' })
  expect([await find('2000000000014'), await find('6901234567892')]).toEqual([undefined, undefined])
})
