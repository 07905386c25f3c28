/*
 * Runs the whole fit guide against a fake platform: requests get scripted replies, and the tests
 * read back the state of the guide, the toasts, the page openings and the bodies that were posted.
 * `beforeEach` scripts a member who has agreed and a server that accepts everything, and a test
 * then replaces just the replies it is about. Most go through `openGuide`, and those about sending
 * continue with `answer`, which walks to the last step and submits.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { SIZE_REFUSED } from '@/api/codes/size'
import { saveSession } from '@/utils/auth'
import { useFitGuide } from './useFitGuide'

/**
 * Weight and girths share one wide range, while the male height range differs from the female one,
 * so that a change of gender shows in the form.
 */
const range = [50, 200]
const ranges = { height_cm: [140, 190], weight_kg: range, bust_cm: range, waist_cm: range, hip_cm: range }
const config = {
  ranges: { female: ranges, male: { ...ranges, height_cm: [170, 201] } },
  brands: [
    { id: 1, name: '雨衣', offsets: { top: -1 } },
    { id: 2, name: '骑行服', offsets: { top: 1 } },
  ],
  shape_types: [
    { type: '沙漏型', type_name: 'Hourglass', description: 'a clear waist', advice: [] },
    { type: '梨型', type_name: 'Pear', description: 'wider hips', advice: [] },
  ],
}
const toast = () => platform.calls('showToast').at(-1)?.title
/**
 * Looks at POST requests alone, so loading the config and the profile does not count. Each entry
 * pairs the last part of the path with the body, as in `['consent', {}]`.
 */
const sent = () => platform.requests.filter(({ method }) => method === 'POST').map(({ path, data }) => [path.split('/').at(-1), data])

beforeEach(() => {
  platform.api({
    'GET /size/fitguide/config': config,
    'GET /size/profile': { body: {}, consent: { agreed: true } },
    'POST /size/fitguide/consent': {},
    'POST /size/fitguide/submit': { reward: { points: 20 } },
    'POST /size/fitguide/feedback': {},
  })
})

/**
 * The session has to be saved before `checkLogin`, which reads the token. That call does not
 * return the promise of the profile request, hence the flush before the guide is handed over.
 */
async function openGuide() {
  saveSession('token', { id: 1 })
  const guide = useFitGuide()
  await guide.loadConfig()
  guide.checkLogin()
  await flushPromises()
  return guide
}

/**
 * Skipping the brands lands on step 4 and the first `next` on step 5. The second one tries to
 * submit with both questions open, which only brings the toast; the third one really sends.
 */
async function answer(guide: Awaited<ReturnType<typeof openGuide>>, fit: '合身' | '偏大' | '偏小') {
  guide.skipBrands()
  guide.next()
  await guide.next()
  expect(toast()).toBe('两个问题都选一下')
  guide.fit.value = fit
  guide.cut.value = '常规'
  await guide.next()
}

// The columns are the name of the case, the reply to the profile request, the expected state,
// whether the member still counts as logged in, and how many pages were opened.
it.each([
  ['a refusal', fail(SIZE_REFUSED.consentMissing), 'ready', true, 0],
  ['an ended session', fail(401, '', 401), 'loading', false, 1],
  ['a server in trouble', fail(500, '', 500), 'failed', true, 0],
])('after %s of the own measures the way on is open', async (_, answer, state, isLoggedIn, logins) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  platform.api({ 'GET /size/profile': answer })
  const guide = await openGuide()
  // Longer than the 300 ms that `checkLogin` waits before it opens the login page.
  await vi.advanceTimersByTimeAsync(400)
  vi.useRealTimers()
  expect([guide.state.value, guide.isLoggedIn.value, platform.calls('navigateTo').length]).toEqual([state, isLoggedIn, logins])
  // Only the refusal for missing consent leaves a usable form, and there the first step must lead
  // to the consent.
  if (state !== 'ready') return
  guide.next()
  expect(guide.consent.isOpen).toBe(true)
})

it('asks for consent once before the second step', async () => {
  platform.api({ 'GET /size/profile': { body: { waist_cm: 300, hip_cm: 0, gender: 1 }, consent: { agreed: false } } })
  const guide = await openGuide()
  // A waist of 300 is kept although the range ends at 200, but a hip of 0 counts as not given and
  // a default takes its place.
  expect(guide.form).toMatchObject({ gender: 1, waist_cm: 300, hip_cm: 92 })
  guide.setGender(1)
  // Both expected values are the middles of the male ranges: 170 to 201 gives 185.5, rounded to
  // 186, and 50 to 200 gives 125. The waist of 300 is gone.
  expect(guide.form).toMatchObject({ height_cm: 186, waist_cm: 125 })
  guide.next()
  await guide.agree()
  // Agreeing without the tick sends nothing and leaves the dialog open on step 1.
  expect([guide.consent.isOpen, guide.step.value, sent()]).toEqual([true, 1, []])
  guide.consent.isTicked = true
  await guide.agree()
  expect([guide.consent.isOpen, guide.step.value, sent()]).toEqual([false, 2, [['consent', {}]]])
})

it('offers no form until the measures of the member are there', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.api({ 'GET /size/profile': fail(500, '出错了') })
  const guide = await openGuide()
  expect(guide.state.value).toBe('failed')
  platform.api({ 'GET /size/profile': { body: { waist_cm: 88 }, consent: { agreed: true } } })
  guide.retry()
  await flushPromises()
  expect([guide.state.value, guide.form.waist_cm]).toEqual(['ready', 88])
})

it('counts for the brand that is looked at', async () => {
  const guide = await openGuide()
  expect(guide.shape.value).toMatchObject({ name: 'Pear', description: 'wider hips' })
  const sizes = () => [guide.result.value.size, guide.activeBrand.value]
  expect(sizes()).toEqual(['M', '__universal__'])
  guide.step.value = 3
  guide.next()
  expect(guide.step.value).toBe(3)
  // Brand 2 is chosen first and so is the active one: its offset of +1 turns M into L. Remembering
  // brand 1 with its -1 gives S, and dropping it goes back to brand 2.
  guide.toggleBrand(2)
  guide.toggleBrand(1)
  expect(sizes()).toEqual(['L', 2])
  guide.rememberedBrand.value = 1
  expect(sizes()).toEqual(['S', 1])
  guide.toggleBrand(1)
  expect(sizes()).toEqual(['L', 2])
})

// The recommended size is M throughout, so too big means S and too small means L. Reaching the
// feedback limit still finishes the guide, while any other failure leaves it open for another try.
it.each([
  ['偏大', 'S', {}, true, '已保存，得 20 枚金蛋'],
  ['合身', 'M', fail(SIZE_REFUSED.feedbackLimit, '太多了'), true, '反馈已经够多了，尺码已保存'],
  ['偏小', 'L', fail(500, '出错了'), false, '出错了'],
] as const)('sends what the member says of the fit: %s', async (fit, actual, reply, isDone, words) => {
  platform.api({ 'POST /size/fitguide/feedback': reply })
  const guide = await openGuide()
  await answer(guide, fit)
  expect(sent()).toEqual([
    ['submit', { ...guide.form, idempotency_key: expect.any(String) }],
    ['feedback', { product_id: 0, recommended: 'M', actual, fit_result: fit, cut_result: '常规' }],
  ])
  expect([guide.isDone.value, guide.isSubmitting.value, toast()]).toEqual([isDone, false, words])
})

it('tells of the eggs that the first try brought, when the second one gets through', async () => {
  platform.api({ 'POST /size/fitguide/feedback': fail(500, '出错了') })
  const guide = await openGuide()
  await answer(guide, '合身')
  // The second try earns 0 points, yet the guide must go on showing the 20 of the first.
  platform.api({ 'POST /size/fitguide/submit': { reward: { points: 0 } }, 'POST /size/fitguide/feedback': {} })
  await guide.next()
  expect([guide.isDone.value, guide.points.value]).toEqual([true, 20])
})

// The second message names both height and weight and leads to height, which comes first in the
// list of words. The fourth names no measure, so the guide stays on step 5 with nothing
// highlighted.
it.each([
  [fail(SIZE_REFUSED.outOfRange, '腰围要在 52 到 120 厘米之间'), 2, 'waist_cm', false, '腰围要在 52 到 120 厘米之间'],
  [fail(SIZE_REFUSED.outOfRange, '身高和体重对不上'), 1, 'height_cm', false, '身高和体重对不上'],
  [fail(SIZE_REFUSED.outOfRange, 'Hips must be between 76 and 136 cm'), 2, 'hip_cm', false, 'Hips must be between 76 and 136 cm'],
  [fail(SIZE_REFUSED.outOfRange, '不对'), 5, undefined, false, '不对'],
  [fail(SIZE_REFUSED.consentMissing, '过期'), 1, undefined, true, '授权过期了，请再同意一次'],
])('leads to what is wrong: %#', async (refusal, step, measure, asksConsent, words) => {
  platform.api({ 'POST /size/fitguide/submit': refusal })
  const guide = await openGuide()
  await answer(guide, '合身')
  expect([guide.step.value, guide.highlighted.value, guide.consent.isOpen, toast(), guide.isDone.value]).toEqual([
    step,
    measure,
    asksConsent,
    words,
    false,
  ])
})

it('sends a visitor to the login page once', () => {
  vi.useFakeTimers()
  const { checkLogin } = useFitGuide()
  // Each round waits past the 300 ms delay, so a second opening would have shown up by the end.
  for (let show = 0; show < 3; show++) {
    checkLogin()
    vi.advanceTimersByTime(400)
  }
  expect(platform.calls('navigateTo')).toMatchObject([{ url: '/pages/login/index?redirect=%2Fpages%2Fhome%2Findex' }])
})
