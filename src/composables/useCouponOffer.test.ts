import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { behaviorTriggerApi } from '@/api/modules/behavior-trigger'
import '@/texts/coupon-offer'
import { clearSession, saveSession } from '@/utils/auth'
import { describeOffer, offerSession, useCouponOffer } from './useCouponOffer'
import { unbroken } from '@tests/unbroken'

const coupon = { template_id: 4, type: 1, discount_value: 10 }
const open = (delay = 0) => useCouponOffer({ delay: () => delay, reportStay: () => true })

beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 })
  saveSession('a.b.c', { id: 1 })
  for (const name of ['trackBehaviorTrigger', 'reportGoodsEvent'] as const)
    vi.spyOn(behaviorTriggerApi, name).mockReset().mockResolvedValue({})
  vi.spyOn(behaviorTriggerApi, 'evaluateBehaviorTrigger')
    .mockReset()
    .mockResolvedValue({ data: { popup: true, coupon, scene_key: 'cart_unpaid', rule_id: 9 } })
})
afterEach(() => void vi.useRealTimers())

it.each([
  [{ type: 2, discount_value: 8.5, min_amount: 30 }, ['8.5', '满 ¥30 可用', '长期有效']],
  [{ type: 1, discount_value: 5.5, valid_type: 2, valid_days: 7 }, ['5.50', '无门槛使用', '领取后 7 天内有效']],
  [
    { type: 1, discount_value: 10, valid_type: 2, valid_days: 0, end_time: '2027-01-02 10:00:00' },
    ['10', '无门槛使用', unbroken('有效期至 1 月 2 日')],
  ],
])('describes %j', (fields, words) => {
  const { figure, condition, validity } = describeOffer({ template_id: 1, ...fields })
  expect([figure, condition, validity]).toEqual(words)
})

it('groups the reports of half an hour', () => {
  const first = offerSession()
  vi.advanceTimersByTime(29 * 60_000)
  expect(offerSession()).toBe(first)
  vi.advanceTimersByTime(2 * 60_000)
  expect(offerSession()).not.toBe(first)
})

it('asks for members only, and reports a stay only after an offer', async () => {
  const offer = open(1500)
  offer.leave()
  expect(behaviorTriggerApi.reportGoodsEvent).not.toHaveBeenCalled()
  clearSession()
  await open().tryShow()
  expect(behaviorTriggerApi.evaluateBehaviorTrigger).not.toHaveBeenCalled()
})

it('shows the offer, claims it once, and tells what came of it', async () => {
  const offer = open()
  await offer.tryShow({ product_id: 7 })
  expect([offer.isVisible.value, offer.coupon.value]).toEqual([true, { ...coupon, scene_key: 'cart_unpaid', rule_id: 9 }])
  const grant = vi.spyOn(behaviorTriggerApi, 'grantBehaviorTrigger').mockRejectedValueOnce(new Error('offline'))
  await offer.act()
  expect([offer.isClaimed.value, offer.isVisible.value, platform.calls('showToast').at(-1)?.title]).toEqual([
    false,
    true,
    '领取失败，请稍后再试',
  ])
  grant.mockResolvedValue({ ok: true })
  await Promise.all([offer.act(), offer.act()])
  expect([grant.mock.calls.length, offer.isClaimed.value]).toEqual([2, true])
  vi.advanceTimersByTime(4000)
  offer.close()
  expect(behaviorTriggerApi.trackBehaviorTrigger).toHaveBeenLastCalledWith(
    expect.objectContaining({ action: 'close', duration: 4, product_id: 7, template_id: 4 }),
  )
  offer.leave()
  expect(behaviorTriggerApi.reportGoodsEvent).toHaveBeenCalledWith(
    expect.objectContaining({ event_type: 'stay', duration: 4, product_id: 7 }),
  )
})
