/*
 * Checks how the profile page turns server answers into one of its views and into cleaned sizes
 * and measures, and what follows from feedback and deletion. `openSizes` saves a session, scripts
 * both replies and waits for `load`, so a test starts from a settled page. Dialog choices are
 * scripted before the action that asks for them.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { SIZE_REFUSED } from '@/api/codes/size'
import { saveSession } from '@/utils/auth'
import { FIT_GUIDE, useSizeProfile } from './useSizeProfile'

const line = (size_value: string | number, confidence_tier = 'B') => ({
  category_l1: ' 上装 ',
  category_l2: '',
  size_value,
  confidence_tier,
  reason_text: '',
})
/**
 * Zero, a negative number and free text are all no measure, so only height and hip remain.
 */
const body = { height_cm: 165, weight_kg: 0, bust_cm: -1, waist_cm: '约 70', hip_cm: 92, shape_type: '梨型' }
const config = { shape_types: [{ type: '梨型', description: '臀比胸宽', advice: ['裤子按臀围选'] }], reward_rules: { fitguide_points: 20 } }

async function openSizes(profile: unknown, settings: unknown = config) {
  // The session carries `user_id` instead of `id`, which `load` accepts as well.
  saveSession('token', { user_id: 9 })
  platform.api({ 'GET /size/profile': profile, 'GET /size/fitguide/config': settings })
  const page = useSizeProfile()
  await page.load()
  return page
}

it('reads sizes and measures with care', async () => {
  // The blank size is dropped, " M " is trimmed and its tier "a" read as A, and the number 38
  // becomes text with the unknown tier Z as mere reference.
  const { view, sizes, measures, shape, reward } = await openSizes({ profiles: [line(' '), line(' M ', 'a'), line(38, 'Z')], body })
  expect([view.value, reward.value, measures.value.map(({ value }) => value)]).toEqual(['profile', 20, [165, 92]])
  expect(sizes.value).toMatchObject([
    { category: '上装', size: 'M', confidence: '很准' },
    { size: '38', confidence: '供参考' },
  ])
  expect(shape.value).toEqual({ name: '梨型', description: '臀比胸宽', advice: '裤子按臀围选' })
})

// A failed config does not cost the member the sizes; only the profile answer decides the view.
it.each([
  ['empty', { profiles: [line('')], body }, config],
  ['profile', { profiles: [line('M')] }, fail(500, '出错了')],
  ['error', fail(500, '出错了'), config],
  ['login', fail(401, '登录已过期', 401), config],
])('shows "%s" for what the server answers', async (expected, profile, settings) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  expect((await openSizes(profile, settings)).view.value).toBe(expected)
})

it('asks nothing of the server for a visitor', async () => {
  const { view, load } = useSizeProfile()
  await load()
  expect([view.value, platform.requests]).toEqual(['login', []])
})

it('leads to the guide when the consent has run out, and keeps the sizes', async () => {
  const { view, sendFeedback, remove } = await openSizes({ profiles: [line('M')] })
  platform.api({ 'POST /size/fitguide/feedback': fail(SIZE_REFUSED.consentMissing), 'DELETE /size/profile': {} })
  // Index 2 is the third choice, too tight, which is sent as 偏小.
  platform.answers('showActionSheet', { tapIndex: 2 })
  platform.answers('showModal', { confirm: true })
  vi.useFakeTimers()
  await Promise.all([sendFeedback(), vi.advanceTimersByTimeAsync(0)])
  expect(platform.requests.at(-1)!.data).toEqual({ product_id: 0, recommended: 'M', actual: 'M', fit_result: '偏小', cut_result: '常规' })
  // The guide opens only after the 800 ms in which the toast can be read.
  await vi.advanceTimersByTimeAsync(800)
  expect([view.value, platform.calls('navigateTo')]).toMatchObject(['profile', [{ url: FIT_GUIDE }]])
  await Promise.all([remove(), vi.advanceTimersByTimeAsync(0)])
  await flushPromises()
  expect([view.value, platform.requests.at(-1)!.data]).toEqual(['deleted', { reason: 'user_delete' }])
})
