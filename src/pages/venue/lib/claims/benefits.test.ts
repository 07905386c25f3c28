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
  platform.api({ 'GET /brand-benefit/list': { benefits: [{ id: 4 }, { id: 5 }] }, 'POST /brand-benefit/claim': {} })
  const page = useBrandBenefits()
  await page.open({ brand_id: 7 })
  const [first, second] = page.shown.value
  await Promise.all([first, first, second].map((benefit) => page.claim(benefit!)))
  const claims = platform.requests.filter(({ path }) => path === '/brand-benefit/claim')
  expect(claims.map(({ data }) => (data as { id: number }).id)).toEqual([4, 5])
})
