import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { sharePage } from '@/subjects/share/payload'
import ServicePage from './index.vue'

it("shares the shop's desk without the product, which would be sent there in the friend's name", async () => {
  await uni.navigateTo({ url: '/pages/ai/customer-service/index?merchant_id=3&product_id=7&ask=1' })
  await openPage(ServicePage, { merchant_id: '3', product_id: '7', ask: '1' })
  expect(sharePage().path).toBe('/pages/ai/customer-service/index?merchant_id=3&brand_id=0&homepage_id=0')
})
