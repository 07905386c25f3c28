import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useCouponUse } from './useCouponUse'

const COUPON = {
  id: 5,
  status: 'available',
  type: 1,
  discount_value: 8,
  min_amount: 25,
  products: [
    // The mall has another product of this number.
    { id: 102, price: 60 },
    { id: 102, source: 'merchant', price: 25 },
    { id: 101, source: 'merchant', price: 39 },
    { id: 9, price: 20 },
    { name: '没有编号', price: 30 },
  ],
}
const BEANS = {
  id: 101,
  spec_groups: [{ key: '研磨', name: '研磨', values: ['豆子', '手冲'] }],
  has_sku_stock: true,
  skus: [
    { key: 'a', stock: 0, values: { 研磨: '豆子' } },
    { key: 'b', stock: 3, values: { 研磨: '手冲' } },
  ],
}
const page = () => platform.pages.at(-1)?.$page?.fullPath
const toasts = () => platform.calls('showToast').map(({ title }) => title)

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
  platform.api({
    'GET /coupons/detail': COUPON,
    'GET /exchanges/brand-product-detail/102': { id: 102 },
    'GET /exchanges/brand-product-detail/101': BEANS,
  })
})

it('takes the coupon to the checkout of a product that it fits, with the variant', async () => {
  const use = useCouponUse()
  await use.open(5, 'legacy')
  await use.confirm()
  use.toggle('integral-9')
  await use.confirm()
  expect([toasts(), use.saving.value, page()]).toEqual([['先选一件商品', '这件不到 25 元，换一件吧'], '0.00', '/pages/home/index'])
  use.toggle('at-4')
  await use.confirm()
  expect([toasts().at(-1), page()]).toEqual(['这件商品不能在这里下单', '/pages/home/index'])

  use.toggle('merchant-102')
  const confirming = use.confirm()
  use.toggle('integral-9')
  await confirming
  expect([use.saving.value, page()]).toEqual(['8.00', '/pages/trade/order/confirm?productId=102&qty=1&source=merchant&coupon_id=5'])

  use.toggle('merchant-101')
  await use.confirm()
  expect([use.isChoosing.value, use.choice.value?.name]).toEqual([true, '手冲'])
  await use.checkOut()
  expect(page()).toBe(
    `/pages/trade/order/confirm?productId=101&qty=1&source=merchant&sku_name=${encodeURIComponent('手冲')}&sku_key=b&coupon_id=5`,
  )

  use.toggle('merchant-101')
  expect(use.saving.value).toBe('0.00')
})
