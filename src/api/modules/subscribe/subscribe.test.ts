/*
 * Runs the consent and benefit functions against a fake platform, from the call down to the
 * request, prompt, toast or page that comes of it. The templates that a test loads stay in the
 * consent module for the rest of the file, so the order of the tests matters: the one without
 * usable templates has to run before the one that loads some. Stored cooldowns decide in the same
 * way whether a later call opens the prompt. Each test starts with a session, and the claim test
 * ends it to reach the login page.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { expectCalls } from '@tests/recording-client'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { claimFeaturedBenefit, openBenefitItem, requestSubscribeConsent, subscribeApi } from '.'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

const templates = (...list: object[]) => platform.api({ 'GET /subscribe/templates': { list } })
/**
 * Answers by template id, as the host does. The prompt stays in place until another one is
 * assigned.
 */
const host = (answer: object) => Object.assign(uni, { requestSubscribeMessage: vi.fn(({ success }) => success(answer)) })
const toasts = () => platform.calls('showToast').map(({ title }) => title)

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'info').mockImplementation(() => {})
  saveSession('token', {})
})

it('calls the server as agreed', async () => {
  const settings = { settings: [] }
  await expectCalls(subscribeApi, {
    getSubscribeTemplates: [[], 'GET /subscribe/templates'],
    getOaBindQr: [[], 'GET /subscribe/oa/bind-qr', {}, { silent401: true, silentBizError: true }],
    updateSubscribeSettings: [
      [settings],
      'PUT /subscribe/settings',
      settings,
      { showLoading: false, silentBizError: true, silentFail: true },
    ],
  })
})

// An entry with an empty `tmpl_id` is dropped on loading, so no id is left to ask for. An unknown
// action ends even earlier and gives no reason.
it('asks for no messages that the server does not send', async () => {
  templates({ tmpl_id: '', scene: 'order.paid' })
  expect(await requestSubscribeConsent('unknown')).toEqual({ accepted: [], declined: [], banByUser: [], skipped: true })
  expect(await requestSubscribeConsent('order_pay')).toMatchObject({ skipped: true, reason: 'subscribe_templates_not_configured' })
  // Nobody was asked, so no cooldown may begin.
  expect(platform.storage.has('sub_req_order_pay')).toBe(false)
})

// ' a ' is trimmed and meets the second 'a', which gets its scene from `type`. That leaves a, b, c
// and d for this action, and the limit of three cuts off d; e belongs to another action.
it('asks once for each template, and after a no only twelve hours later', async () => {
  vi.useFakeTimers()
  templates(
    { tmpl_id: ' a ', scene: 'order.paid' },
    { tmpl_id: 'a', type: 'integral.changed' },
    { tmpl_id: 'b', scene: 'order.shipped' },
    { tmpl_id: 'c', scene: 'order.shipped' },
    { tmpl_id: 'd', scene: 'order.shipped' },
    { tmpl_id: 'e', scene: 'queue.called' },
  )
  // A prompt that the host doesn't open has asked nobody.
  Object.assign(uni, {
    requestSubscribeMessage: vi.fn(({ fail: refuse }) => refuse({ errMsg: 'can only be invoked by user TAP gesture' })),
  })
  // With all three lists empty no cooldown is written, which is why the next call can ask at once.
  expect(await requestSubscribeConsent('order_pay')).toEqual({ accepted: [], declined: [], banByUser: [] })
  host({ a: 'reject', b: 'ban' })
  // The host says nothing about c, so c is in none of the lists.
  expect(await requestSubscribeConsent('order_pay')).toEqual({ accepted: [], declined: ['a'], banByUser: ['b'] })
  expect(uni.requestSubscribeMessage).toHaveBeenCalledWith(expect.objectContaining({ tmplIds: ['a', 'b', 'c'] }))
  expect(await requestSubscribeConsent('order_pay')).toMatchObject({ skipped: true, reason: 'cooldown' })

  // Exactly the length of the cooldown: the comparison is a strict "less than", so asking is
  // allowed again at this very millisecond.
  vi.advanceTimersByTime(43_200_000)
  host({ a: 'accept' })
  expect(await requestSubscribeConsent('order_pay')).toMatchObject({ accepted: ['a'] })
  // A yes starts no cooldown and clears an older one, so the prompt may open twice in a row.
  expect(await requestSubscribeConsent('order_pay')).toMatchObject({ accepted: ['a'] })
  vi.useRealTimers()
})

it('claims a coupon for members, once', async () => {
  const item = { id: 5, kind: 'coupon', claimed: false }
  platform.api({ 'POST /benefits/coupon/receive': {} })
  expect(await claimFeaturedBenefit(item)).toEqual({ ok: true })
  expect(platform.requests.at(-1)).toMatchObject({ data: { coupon_id: 5 } })
  // The first call has set `claimed` on this same object, so this one ends before login, consent
  // and request.
  expect(await claimFeaturedBenefit(item)).toEqual({ ok: false, claimed: true })
  expect(toasts()).toEqual(['领取成功', '已领取'])

  platform.api({ 'POST /benefits/coupon/receive': fail(REFUSED.notClaimable, '优惠券已抢光') })
  // A refusal other than "already claimed" leaves `claimed` out, and the item can be tried again.
  expect(await claimFeaturedBenefit({ id: 6 })).toEqual({ ok: false, message: '优惠券已抢光' })

  saveSession('', {})
  expect(await claimFeaturedBenefit({ id: 7 })).toEqual({ ok: false, needLogin: true })
  expect(platform.pages.at(-1)!.route).toBe('pages/login/index')
})

// The first item is a coupon, yet its action sends it to the exchange page. A source other than
// 'merchant' becomes 'integral' in the address. Digital benefits open the brand's page and are not
// claimed here.
it.each([
  [{ id: 3, action: 'exchange', kind: 'coupon' }, '/pages/exchange/detail?id=3&source=integral'],
  [{ id: 3, source: 'merchant' }, '/pages/exchange/detail?id=3&source=merchant'],
  [{ id: 3, kind: 'digital', merchant_id: 8 }, '/pages/venue/brand/benefit?brand_id=8&tab=available'],
])('opens %j', async (item, url) => {
  await openBenefitItem(item)
  expect(platform.calls('navigateTo')[0].url).toBe(url)
})
