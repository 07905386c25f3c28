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

it('claims once for two taps', async () => {
  saveSession('token', {})
  platform.api({ 'GET /brand-benefit/list': { benefits: [{ id: 4, remain_count: 1 }] }, 'POST /brand-benefit/claim': {} })
  const page = useBrandBenefits()
  await page.open({ brand_id: 7 })
  const [benefit] = page.shown.value
  await Promise.all([page.claim(benefit!), page.claim(benefit!)])
  expect(platform.requests.filter(({ path }) => path === '/brand-benefit/claim')).toHaveLength(1)
})
