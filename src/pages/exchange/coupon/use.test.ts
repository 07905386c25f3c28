import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import CouponPage from './use.vue'

it('holds out no code any more once staff have accepted it', async () => {
  saveSession('a.b.c', { id: 1 })
  const coupon = { id: 5, status: 'available', type: 1, discount_value: 8, code: '53001286' }
  platform.api({ 'GET /coupons/detail': coupon })
  const page = await openPage(CouponPage, { id: '5' })
  await flushPromises()
  expect(page.text()).toContain('5300 1286')
  platform.api({ 'GET /coupons/detail': { ...coupon, status: 'used' } })
  uni.$emit('ws:notification', { biz_type: 'verified_code' })
  await flushPromises()
  expect(page.text()).not.toContain('5300 1286')
})
