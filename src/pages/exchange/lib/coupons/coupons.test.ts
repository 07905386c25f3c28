import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import type { CouponRecord } from '@/api/modules/coupon'
import AppButton from '@/components/common/AppButton.vue'
import PartFailed from '@/components/common/PartFailed.vue'
import { saveSession } from '@/utils/auth'
import CouponDetail from '../../coupon-detail.vue'
import MyCoupons from '../../coupon/my-coupons.vue'
import { claimState } from './claim'
import { percentOffOf } from '@/subjects/sales/percent-off'
import { couponCategoryLabel, couponSpan, isDiscountCoupon, normalizeCouponListItem, normalizeMyCoupon } from './display'
import { couponSaving } from './use'
import { unbroken } from '@tests/unbroken'

const coupon = (fields: object) => ({ name: '', ...fields }) as CouponRecord

it('tells coupons of a list apart, and what they are worth', () => {
  expect(normalizeCouponListItem(coupon({ name: '首单券', is_new_user: false }))).toMatchObject({
    id: 0,
    list_key: 'legacy-0',
    is_new_user: true,
    type: 1,
  })
  expect(normalizeMyCoupon(coupon({ type: 1, value: 20 }), 2)).toMatchObject({
    id: 3,
    value: '20.00',
    condition: '无门槛',
    type: 'cash',
    tagType: 'green',
    until: '',
  })
  expect(
    normalizeMyCoupon(coupon({ name: undefined, title: '茶券', validity_text: '领取后7天', condition_desc: '限堂食' }), 0),
  ).toMatchObject({
    name: '茶券',
    until: '领取后7天',
    condition: '限堂食',
  })
  expect(normalizeMyCoupon(coupon({ valid_days: 7, date: '2025-03-05' }), 0).until).toBe(unbroken('有效期至 2025 年 3 月 5 日'))
  expect(normalizeMyCoupon(coupon({ type: 'percent', value: 8.5, status_code: 1 }), 0)).toMatchObject({
    value: '8.5',
    theme: 'brand',
    tagType: '',
  })
  expect([8.5, 0, 10, 12, '9'].map(percentOffOf)).toEqual([15, 0, 0, 0, 10])
  expect([2, '2', 'Percent'].map((type) => isDiscountCoupon({ type }))).toEqual([true, false, true])
  expect([couponCategoryLabel('2'), couponCategoryLabel('toString')]).toEqual(['折扣', '优惠券'])
})

it('writes until when a coupon is good', () => {
  expect(couponSpan('2026.01.01', '')).toBe('长期有效')
  expect(couponSpan('', '2025-03-05 10:00:00')).toBe(unbroken('有效期至 2025 年 3 月 5 日'))
  expect(couponSpan(1735718400, 1738396800)).toBe(unbroken('有效期至 2025 年 2 月 1 日'))
  expect(couponSpan('2099-01-01', '2099-02-01')).toBe(unbroken('2099 年 1 月 1 日 - 2099 年 2 月 1 日'))
})

it.each([
  ['discount', '8', 0, '100.00', '20.00'],
  ['2', '0.8', 0, '100.00', '20.00'],
  ['discount', '85', 0, '100.00', '0.00'],
  ['cash', '20', 0, '15.00', '15.00'],
  ['cash', '20', 0, '50.00', '20.00'],
  ['cash', '20', 99, '50.00', '0.00'],
  ['4', '免费', 0, '19.00', '19.00'],
])('saves with a %s coupon of %s from %i yuan on %s: %s', (type, value, minAmount, price, saving) => {
  expect(couponSaving({ type, value, minAmount }, { price })).toBe(saving)
})

it.each([
  [
    { can_receive: false, total_quantity: 9 },
    { canClaim: false, refusalKey: 'couponDetailPage.cannotClaim' },
  ],
  [{ can_receive: true, total_quantity: 9, used_quantity: 9 }, { canClaim: true }],
  [
    { total_count: 100, receive_count: 120 },
    { canClaim: false, remaining: 0, progress: 100, refusalKey: 'couponDetailPage.allClaimed' },
  ],
  [
    { user_received_count: 1, limit_per_person: 1, total_quantity: 1, used_quantity: 1 },
    { canClaim: false, refusalKey: 'couponDetailPage.received' },
  ],
  [
    { status: 0, total_quantity: 5 },
    { canClaim: false, refusalKey: 'couponDetailPage.offShelf' },
  ],
  [{}, { canClaim: true, progress: 0 }],
])('knows whether %o can be claimed', (fields, state) => {
  expect(claimState(coupon(fields))).toMatchObject(state)
})

it('counts the coupons of a member only when all of them came', async () => {
  const answers = { 'GET /coupons/mine': { list: [coupon({ id: 1, name: '首单券' })] } }
  platform.api({ ...answers, 'GET /brand-benefit/my': fail(500) })
  saveSession('token', { id: 1 })
  const page = await openPage(MyCoupons)
  await flushPromises()
  expect(page.text()).toContain('– 张可以用')
  platform.api({ ...answers, 'GET /brand-benefit/my': { list: [] } })
  page.findComponent(PartFailed).vm.$emit('retry')
  await flushPromises()
  expect(page.text()).toContain('1 张可以用')
})

it('tells a coupon as claimed only when the answer says something', async () => {
  platform.api({ 'GET /coupons/detail': coupon({ id: 4, name: '茶券' }), 'POST /coupons/4/receive': () => null })
  saveSession('token', { id: 1 })
  const page = await openPage(CouponDetail, { id: '4' })
  await flushPromises()
  const claim = page.findComponent(AppButton)
  claim.vm.$emit('tap')
  await flushPromises()
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['没有领到，请再试一次'])
  expect(claim.text()).toBe('立即领取')
})
