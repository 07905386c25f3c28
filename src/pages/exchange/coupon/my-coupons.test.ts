import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import MyCoupons from './my-coupons.vue'

it('shows the used coupon to whoever comes from the news about it', async () => {
  saveSession('a.b.c', { id: 1 })
  const coupon = { type: 1, discount_value: 5 }
  platform.api({
    'GET /coupons/mine': {
      list: [
        { ...coupon, id: 1, name: '喝茶立减', status: 'used' },
        { ...coupon, id: 2, name: '咖啡满减', status: 'available' },
      ],
    },
    'GET /brand-benefit/my': { list: [] },
  })
  const page = await openPage(MyCoupons, { tab: 'used' })
  await flushPromises()
  expect(page.text()).toContain('喝茶立减')
  expect(page.text()).not.toContain('咖啡满减')
})
