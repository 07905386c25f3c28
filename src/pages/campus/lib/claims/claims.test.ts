/*
 * Runs the brand task and the claim page through their models against a played server. For the
 * tasks, opened() sets a fake clock, a session and the answers, then enters task 1, which already
 * begins it; the tests go on from there by moving the clock, changing answers and calling look or
 * claim. What counts is mostly the number and the content of the requests, which sent() picks out
 * by method and path. Requests add up within a test, also over several opened() calls, so the
 * expected counts include the earlier ones.
 */
import { afterEach, expect, it, vi } from 'vitest'
import '../texts-claims'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { saveSession } from '@/utils/auth'
import { useBrandTask } from './useBrandTask'
import { useClaim } from './useClaim'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))
// opened() replaces the clock, and the last test needs the real one again.
afterEach(() => void vi.useRealTimers())

/** As the channel sends it: its number stands in the address alone. */
const task = { title: '关注', brand_name: '慢渡', reward: { text: '30 金蛋' }, verify_mode: 3, my_status: 0 }
const CONTEXT = 'GET /campus/channel/context'
const START = 'POST /campus/partner/tasks/start'
const STATUS = 'GET /campus/partner/tasks/1/status'
const CLAIM = 'POST /campus/partner/tasks/claim'

/**
 * `record` overrides fields of the task, `answers` whole addresses. Both are spread last and so
 * win over the defaults.
 */
async function opened(record: object, answers: object = {}) {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  saveSession('token', { id: 9 })
  platform.api({
    [CONTEXT]: { navigation: [], user: { logged_in: true, student_verified: true } },
    [START]: {},
    [STATUS]: { status: 0 },
    'GET /campus/channel/tasks/1': { ...task, ...record },
    ...answers,
  })
  const { model, page } = await openModel(useBrandTask)
  // Entering is awaited only after the clock has moved: under fake timers, whatever waits for a
  // timer would else never go on.
  const entering = model.enter({ task_id: '1' }, '1')
  await vi.advanceTimersByTimeAsync(100)
  await entering
  return { model, page }
}
const sent = (address: string) => platform.requests.filter(({ method, path }) => `${method} ${path}` === address)

it('looks every three seconds whether somebody follows, until it is so or the page closes', async () => {
  const { model } = await opened({ verify_mode: 1 })
  // Just past one interval of 3000 ms, so exactly one look has happened.
  await vi.advanceTimersByTimeAsync(3100)
  expect([sent(START).length, sent(STATUS).length, model.status.value]).toEqual([1, 1, 0])
  platform.api({ [STATUS]: { status: 2 } })
  await vi.advanceTimersByTimeAsync(12_000)
  // 12 seconds hold four intervals, yet a single request is added: status 2 ends the polling.
  expect([sent(STATUS).length, model.checkTold.value?.good]).toEqual([2, true])

  const { page } = await opened({ verify_mode: 2 })
  page.unmount()
  await vi.advanceTimersByTimeAsync(12_000)
  // Still the two from before: the second page closed before its first interval was over.
  expect(sent(STATUS)).toHaveLength(2)
})

it('shows the way to the verification when the server knows of none', async () => {
  // The same refusal in both its forms, once by its code and once in words under another code.
  for (const refusal of [fail(CAMPUS_REFUSED.notStudent, 'Verify first'), fail(500, '请先完成学生认证')]) {
    const { model } = await opened({}, { [START]: refusal })
    // Being logged in stays true, so the way shown is the verification and not the login.
    expect([model.needsProof.value, model.isLoggedIn.value]).toEqual([true, true])
  }
})

it('begins a task of whose start nobody heard when the student looks again', async () => {
  const { model } = await opened({ verify_mode: 1 }, { [START]: fail(500, '', 500) })
  await model.look()
  expect(model.checkTold.value?.words).toBeTruthy()
  platform.api({ [START]: {}, [STATUS]: { status: 2 } })
  await model.look()
  // Three starts: the one on opening and the first look both failed, and the second look tried
  // again because nothing had marked the task as begun.
  expect([sent(START).length, model.status.value]).toEqual([3, 2])

  const { model: begun } = await opened({}, { [START]: fail(50001, '任务已经开始'), [STATUS]: { status: 2 } })
  // One start more than before, made on opening. That refusal marks the task as begun, so look()
  // goes straight to the status.
  await begun.look()
  // What was refused is not asked for again.
  expect([sent(START).length, begun.status.value]).toEqual([4, 2])
})

it('belongs to whom the channel names, and else to whom the task does', async () => {
  const campus_context = { partner_id: 7, school_id: 3 }
  await opened({ campus_context })
  await opened({ campus_context }, { [CONTEXT]: { user: { logged_in: true, student_verified: true }, partner: { id: 5 } } })
  // The first channel names nobody, so the task gives 7 and 3. The second names partner 5, which
  // wins, while the school it leaves out still comes from the task.
  expect(sent(START).map(({ data }) => data)).toMatchObject([campus_context, { partner_id: 5, school_id: 3 }])
})

it('claims with the same key until an answer comes, and opens what was claimed', async () => {
  const { model } = await opened({ my_status: 2 }, { [CLAIM]: fail(500, '', 500) })
  await model.claim()
  // A failure leaves words without `good`, and the status asked for afterwards doesn't say claimed
  // either.
  expect([model.isClaimed.value, model.claimTold.value?.good]).toEqual([false, undefined])
  // The key is built with the time. Moving the clock makes sure that an equal key was kept and not
  // made anew in the same millisecond.
  await vi.advanceTimersByTimeAsync(1000)
  platform.api({ [CLAIM]: { claim_id: 7 } })
  await model.claim()
  // Longer than the 350 ms for which the success is shown before the page opens.
  await vi.advanceTimersByTimeAsync(400)
  const bodies = sent(CLAIM).map(({ data }) => data as Record<string, unknown>)
  expect(bodies[1]).toEqual(bodies[0])
  expect(Object.keys(bodies[0]!)).toEqual(['task_id', 'idempotency_key'])
  expect(platform.calls('navigateTo')[0]?.url).toContain('/pages/campus/gift-code?claim_id=7')
})

it('takes the channel of the claim, and puts what was said in the place of the form', async () => {
  saveSession('token', { id: 9 })
  platform.api({
    [CONTEXT]: { navigation: [] },
    'GET /campus/partner/claims/2': { can_feedback: true, partner_id: 7 },
    'POST /campus/partner/claims/2/feedback': { rating: 4, reward_points: 50 },
  })
  const { model } = await openModel(useClaim)
  await model.enter({ partner_id: '1', school_id: '3' }, '2')
  // The address says partner 1 but the claim says 7, and already the first request for the channel
  // uses 7. School 3 comes from the address, as the claim names none.
  expect(sent(CONTEXT)[0]?.data).toMatchObject({ partner_id: 7, school_id: 3 })

  model.words.value = '  '
  await model.send()
  model.words.value = ' 好喝 '
  model.rating.value = 4
  await model.send()
  // One body for two calls: the blank words were not sent, and the others went without their outer
  // spaces.
  expect(sent('POST /campus/partner/claims/2/feedback').map(({ data }) => data)).toEqual([{ rating: 4, content: '好喝' }])
  // What was typed and the points from the answer together make up the feedback shown, without
  // reading the claim again.
  expect(model.claim.value).toMatchObject({ can_feedback: false, feedback: { rating: 4, content: '好喝', reward_points: 50 } })
})
