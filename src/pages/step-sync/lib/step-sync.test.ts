/*
 * Runs the step page's model against a faked platform and server, and checks what a member would
 * notice: the requests in their order, the toasts and the dialogs. Each test sets the server's
 * answers, opens the model through `opened` and then calls `sync`. A session is saved before each
 * test, because without one `sync` goes to the login instead of reading steps. Toasts are compared
 * with the Chinese texts word for word, so a change of wording has to be made here too.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { STEPS_REFUSED } from '@/api/codes/steps'
import { saveSession } from '@/utils/auth'
import { fail, platform } from '@tests/platform'
import { useStepSync } from './useStepSync'

const SYNC = 'POST /steps/sync'
const VERIFY = 'POST /tasks/36/verify'
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const sent = () => platform.requests.map(({ method, path }) => `${method} ${path}`)

/**
 * Without `isHost` the step reading gets no answer, as in a build outside the mini program.
 * `start` runs before the model is handed out, since it sets task and target.
 */
async function opened(query = {}, isHost = true) {
  if (isHost) platform.answers('getWeRunData', { encryptedData: 'sealed', iv: 'iv' })
  const { model } = await openModel(useStepSync)
  model.start(query)
  return model
}
beforeEach(() => saveSession('token', { id: 8 }))
afterEach(() => vi.useRealTimers())

// The target is the usual 10,000 in each case. 9,000 steps give 90 percent and no verifying;
// 12,000 would be 120 and stop at 100.
it.each([
  ['the task is done as soon as the steps are there', '36', 10_000, [SYNC, VERIFY], ['同步成功', '步数达标，任务已核验']],
  ['what is missing is said', '36', 9000, [SYNC], ['同步成功', '今日 9,000 步，距 10,000 步还差 1,000 步，达标后可返回任务页核验']],
  ['without a task nothing more happens', '', 12_000, [SYNC], ['同步成功']],
])('%s', async (_, task_id, step_count, calls, expectedToasts) => {
  platform.api({ [SYNC]: { step_count, step_date: '2026-05-01' }, [VERIFY]: { verified: true } })
  const model = await opened({ task_id })
  await model.sync()
  expect([sent(), toasts(), model.progress.value]).toEqual([calls, expectedToasts, Math.min(100, step_count / 100)])
})

// The code 500 says nothing of a session: there the words alone must set off the new login.
it.each([STEPS_REFUSED.sessionOver, 500])(
  'has the host log in anew once when the server can no longer read its steps: %s',
  async (code) => {
    platform.api({ [SYNC]: fail(code, '微信会话已过期'), 'POST /auth/session-refresh': {} })
    const model = await opened()
    await model.sync()
    // The second refusal ends it: no third sync, and the words are told once.
    expect(sent()).toEqual([SYNC, 'POST /auth/session-refresh', SYNC])
    expect(toasts()).toEqual(['微信会话已过期'])
    expect([model.isSyncing.value, model.record.value]).toEqual([false, undefined])
  },
)

it.each([
  ['steps that the host has not counted yet', { [SYNC]: fail(STEPS_REFUSED.notYet, '') }, '', '今日步数尚未更新'],
  ['the same in words', { [SYNC]: fail(50001, '未获取到步数') }, '', '今日步数尚未更新'],
  ['a member who said no', {}, 'auth deny', '需要微信运动授权'],
  ['a phone that counts none', {}, 'not enabled', '未开启微信运动'],
])('explains %s', async (_, api, refusal, title) => {
  platform.api(api)
  const model = await opened()
  if (refusal) platform.fails('getWeRunData', refusal)
  await model.sync()
  expect(platform.calls('showModal')).toMatchObject([{ title }])
})

// An empty answer to the sync makes the model read today's steps, whose number and mark come as
// text here.
it('asks how many steps there are where the server took them without a word', async () => {
  platform.api({ [SYNC]: {}, 'GET /steps/today': { step_count: '8000', synced: '1' } })
  const model = await opened()
  await model.sync()
  expect([model.steps.value, toasts()]).toEqual([8000, ['同步成功']])
})

it('sends nothing from other builds, and visitors to the login and back', async () => {
  const model = await opened({ target_steps: '0' }, false)
  expect(model.target.value).toBe(1)
  await model.sync()
  // Faked only now, for the wait before the login opens. `sync` is not awaited below, as the clock
  // has to be moved on meanwhile.
  vi.useFakeTimers()
  saveSession('', {})
  void model.sync()
  await vi.advanceTimersByTimeAsync(800)
  expect([sent(), toasts()]).toEqual([[], ['请在微信小程序中使用', '请先登录']])
  expect(platform.calls('navigateTo')[0].url).toContain('/pages/login/index?redirect=')
})
