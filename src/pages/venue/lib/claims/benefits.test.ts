import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useBrandBenefits } from './useBrandBenefits'

it('reads benefits of any form, and stays quiet when they do not load', async () => {
  platform.api({ 'GET /brand-benefit/list': { data: { benefits: [{ id: '4' }], my: 'none' } } })
  const page = useBrandBenefits()
  await page.open({})
  expect([page.state.value, platform.requests.length]).toEqual(['missing', 0])
  await page.open({ brand_id: 7 }, 'available')
  expect(page.shown.value).toMatchObject([{ id: 4, kind: 'digital', product_id: 0, remain_count: 0, claimed: false }])
  platform.api({ 'GET /brand-benefit/list': fail(500) })
  const failing = useBrandBenefits()
  await failing.open({ brand_id: 7 })
  expect([failing.shown.value, platform.calls('showToast')]).toEqual([[], []])
})

it('claims each benefit once, also while another is claimed', async () => {
  saveSession('token', {})
  platform.api({
    'GET /brand-benefit/list': { benefits: [{ id: 4 }, { id: 5 }, { id: 5, kind: 'coupon' }] },
    'POST /brand-benefit/claim': {},
    'POST /benefits/coupon/receive': fail(1, '您已领取过该优惠券'),
  })
  const page = useBrandBenefits()
  await page.open({ brand_id: 7 })
  const [first, second, coupon] = page.shown.value
  await Promise.all([first, first, second, coupon].map((benefit) => page.claim(benefit!)))
  expect(platform.requests.filter(({ method }) => method === 'POST')).toMatchObject([
    { path: '/brand-benefit/claim', data: { batch_id: 4 } },
    { path: '/brand-benefit/claim', data: { batch_id: 5 } },
    { path: '/benefits/coupon/receive', data: { coupon_id: 5 } },
  ])
  expect(coupon!.claimed).toBe(true)
})
