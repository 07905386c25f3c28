import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { cityState } from '@/stores/city'
import { saveSession } from '@/utils/auth'
import { useDining } from '../home/useDining'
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

it('claims a sample from the machine that was named, though the app has learned meanwhile where the member is', async () => {
  saveSession('token', {})
  const sample = { id: 31, product_id: 31, kind: 'device' }
  platform.api({ 'GET /brand-benefit/list': { benefits: [sample], device_benefits: [sample] }, 'POST /brand-benefit/claim': {} })
  const home = useDining(() => ({ brandId: 7, homepageId: 0, askedHomepageId: 0 }))
  const page = useBrandBenefits()
  await Promise.all([home.load(Promise.resolve(undefined)), page.open({ brand_id: 7 })])
  cityState.position = { latitude: 30.2, longitude: 120.2, coordinate_system: 'gcj02' }
  await home.claimSample(home.samples.value[0]!)
  await page.claim(page.shown.value[0]!)
  const claims = platform.requests.filter(({ path }) => path === '/brand-benefit/claim')
  expect(claims.map(({ data }) => Object.hasOwn(Object(data), 'lat'))).toEqual([false, false])
  cityState.position = null
})
