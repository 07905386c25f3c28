import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import type { CouponRecord } from '@/api/modules/coupon'
import { toCoupon } from './answers'
import { useCodeEntry } from './useCodeEntry'
import { useVerify } from './useVerify'
import { worthText } from './worth'

it('takes eight digits or twelve and gives them on when they are whole', () => {
  const used: string[] = []
  const { code, boxes, activeBox, press } = useCodeEntry((whole) => used.push(whole))
  press('del')
  expect([code.value, activeBox.value]).toEqual(['', 0])
  ;[...'1234567'].forEach(press)
  press('ok')
  expect([used, activeBox.value]).toEqual([[], 7])
  press('8')
  press('ok')
  expect([used, boxes.value.join(''), activeBox.value]).toEqual([['12345678'], '12345678', 7])
  press('9')
  press('ok')
  ;[...'0123'].forEach(press)
  press('ok')
  expect([used.slice(1), boxes.value.length, activeBox.value]).toEqual([['123456789012'], 12, 11])
})

it('uses nothing up before the member says so, and asks again with the same key when no answer came', async () => {
  const keys: unknown[] = []
  let answer: unknown = () => {
    throw { errMsg: 'request:fail' }
  }
  platform.api({
    'POST /coupons/verify': ({ data }: { data: Record<string, unknown> }) => {
      keys.push(data.idempotency_key)
      return typeof answer === 'function' ? answer() : answer
    },
  })
  const { step, hasNoAnswer, used, open, verify } = useVerify()
  open('12345678')
  expect([step.value, keys]).toEqual(['ask', []])
  await verify()
  expect([step.value, hasNoAnswer.value]).toEqual(['ask', true])
  answer = { success: true, merchant_name: 'A' }
  await verify()
  expect([step.value, used.value?.store, new Set(keys).size]).toEqual(['done', 'A', 1])
})

it.each([
  ['an answer without success', { store: 'A' }, '这个码无效或已经过期'],
  ['a refusal', fail(COUPON_REFUSED.codeOver, '这张券已经过期'), '这张券已经过期'],
])('takes %s for a failure', async (_case, answer, words) => {
  platform.api({ 'POST /coupons/verify': answer })
  const { step, refusal, open, verify } = useVerify()
  open('1')
  await verify()
  expect([step.value, refusal.value]).toEqual(['refused', words])
})

it.each([
  [{ type: 1, discount_value: 20, min_purchase: 99, end_time: '2025-03-05' }, '¥20', '满 99 元可用', '2025-03-05'],
  [{ type: 2, value: 8.5, condition: '限堂食', date: '2025-03-05', end_time: '2025-04-05' }, '8.5折', '限堂食', '2025-03-05'],
  [{ type: 2, value: '8.5折' }, '8.5折', '', ''],
  [{ type: 4, discount_value: 0 }, '免费', '', ''],
])('shows the coupon %j at the counter', (fields, worth, condition, expire_time) => {
  const coupon = toCoupon(fields as unknown as CouponRecord)
  expect(coupon).toMatchObject({ condition, expire_time })
  expect(worthText(coupon)).toBe(worth)
})
