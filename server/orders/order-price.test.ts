import { afterAll, beforeAll, expect, it } from 'vitest'
import { priceCheckout, sentMode, type PaymentMode, type ShippingTemplate } from '@/subjects/orders/pricing'
import { readProduct } from '@/subjects/orders/checkout-product'
import { openServer, type TestServer } from '../testing'
import { balanceOf } from '../eggs/ledger'
import { PLAIN_MEMBER } from '../samples/members'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it.each<[string, number, number, PaymentMode]>([
  ['a price of the level', 4, 2, 'standard'],
  ['a price of the level, in money', 4, 3, 'cash'],
  ['more eggs than there are', 20, 2, 'topup'],
  ['eggs alone', 2, 1, 'standard'],
  ['a light parcel', 102, 1, 'topup'],
  ['a heavy parcel', 105, 1, 'cash'],
  ['many light pieces', 109, 3, 'standard'],
  ['a parcel that is free from its sum on', 104, 1, 'standard'],
  ['a free sample', 31, 1, 'standard'],
])('charges for %s what the checkout has shown', async (_, id, quantity, mode) => {
  const member = server.logIn()
  const isMerchant = id > 100
  const record = await member.get(isMerchant ? `/exchanges/brand-product-detail/${id}` : `/exchanges/products/${id}`)
  const { list } = await member.get(`/exchanges/available-coupons?amount=${record.price_cash_payable * quantity}&product_id=${id}`)
  const { product, hasLevelPrice, rate, templates } = readProduct(record)
  const shown = priceCheckout({
    product,
    quantity,
    rate,
    hasLevelPrice,
    mode,
    isMerchant,
    balance: balanceOf(server.db, PLAIN_MEMBER),
    coupon: list[0],
    method: record.fulfillment_type,
    template: templates[0] as ShippingTemplate | undefined,
  })
  const {
    orders: [order],
  } = await member.post(isMerchant ? '/exchanges/brand-orders' : '/exchanges/orders', {
    product_id: id,
    quantity,
    sku_key: record.skus.find(({ stock }: { stock: number }) => stock >= quantity)?.key ?? '',
    payment_mode: sentMode(mode),
    use_points: shown.eggsUsed,
    cash_amount: shown.total,
    coupon_id: list[0]?.id ?? 0,
    pickup_device_id: record.device_pickup?.locations[0].device_id,
  })
  expect([order.total_points, order.total_cash, order.shipping_fee]).toEqual([shown.eggsUsed, shown.total, shown.shipping])
  // The pages around the payment call a price that of the level where the checkout did.
  expect((await member.get(`/orders/${order.id}`)).has_level_price).toBe(Number(product.points !== product.originalPoints))
  await member.post(`/orders/${order.id}/cancel`)
})
