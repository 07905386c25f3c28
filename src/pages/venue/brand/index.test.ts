import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import BrandPage from './index.vue'

it("counts a coupon among the member's own as soon as it is claimed on the page", async () => {
  saveSession('a.b.c', { id: 1 })
  let coupons = 0
  platform.api({
    'GET /brand/detail': { id: 7, homepage_id: 7, name: '一盏茶社' },
    'GET /community/brand-home/7': () => ({
      brand: { is_dining: true },
      assets: { points: 500, coupons },
      coupons: [{ id: 5, title: '喝茶立减', discount_value: 5, claimed: coupons > 0 }],
    }),
    'POST /benefits/coupon/receive': () => ({ id: (coupons = 1) }),
  })
  const page = await openPage(BrandPage, { id: '7' })
  await vi.waitFor(() => expect(page.text()).toContain('我的金蛋'))
  expect(page.text()).not.toContain('这里能用')
  await page.find('.slip').trigger('click')
  await vi.waitFor(() => expect(page.text()).toContain('这里能用 1 张券'))
})
