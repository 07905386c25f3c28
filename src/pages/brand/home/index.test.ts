import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { saveSession } from '@/utils/auth'
import RestaurantPage from './index.vue'

it('shows the eggs and coupons that the guest gets while the page is open', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  saveSession('a.b.c', { id: 1, available_integral: 500 })
  useUserStore().init()
  let coupons = 0
  platform.api({
    'GET /community/brand-home/7': () => ({ brand: { id: 7, name: '一盏茶社' }, assets: { points: 500, coupons } }),
    'POST /marketing/behavior-trigger/evaluate': { popup: true, coupon: { template_id: 5, type: 1, discount_value: 5 } },
    'POST /marketing/behavior-trigger/grant': () => ({ ok: !!(coupons = 1) }),
  })
  const page = await openPage(RestaurantPage, { id: '7' })
  const card = () => page.find('.guest').text()
  expect(card()).toMatch(/500.*0 张待用/)
  useUserStore().userInfo.available_integral = 520
  await vi.advanceTimersByTimeAsync(3000)
  expect(card()).toMatch(/520.*0 张待用/)
  await page.find('.offer .app-button').trigger('click')
  await vi.advanceTimersByTimeAsync(1000)
  expect(card()).toContain('1 张待用')
  vi.useRealTimers()
})
