import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { TASK_REFUSED } from '@/api/codes/task'
import DemoAdOverlay from './DemoAdOverlay.vue'
import { useAdUnlock } from './useAdUnlock'

const CONFIG = { campaign_id: 1, ad_session: 's', ad_unit_id: 'unit', min_watch_seconds: 40 }
const locked = { is_unlocked: false, unlock_type: 'ad', ad_config: CONFIG }

/** A host whose video ends as told. */
function installVideo(isEnded: boolean) {
  let close: (result: object) => void
  const ad = {
    load: async () => {},
    show: async () => void Promise.resolve().then(() => close({ isEnded })),
    onClose: (listener: typeof close) => void (close = listener),
    onError: () => {},
  }
  Object.assign(uni, { createRewardedVideoAd: () => ad })
}

let unit = 0
const answers = (unlock: unknown, conversion: unknown = {}, episode: object = {}) =>
  platform.api({
    'GET /ad/episodes/7': { episode },
    'POST /ad/episodes/7/unlock': unlock,
    'POST /ad/callback/conversion': conversion,
  })
beforeEach(() => {
  CONFIG.ad_unit_id = `unlock-${(unit += 1)}`
})

it('opens an episode for a whole video, and tells the page', async () => {
  installVideo(true)
  const onUnlocked = vi.fn(() => {
    throw new Error('the page is at fault')
  })
  const { model } = await openModel(() => useAdUnlock({ onUnlocked }))
  for (const [answer, ok] of [
    [{ episode_unlocked: true }, true],
    [{ reward_points: 0 }, true],
    [{ reward_points: null }, true],
    [{}, false],
  ] as const) {
    answers(locked, answer)
    expect(await model.start(7)).toEqual({ ok, converted: answer })
  }
  expect(onUnlocked).toHaveBeenCalledTimes(3)
  expect(platform.requests.at(-1)!.data).toEqual({
    campaign_id: 1,
    episode_id: 7,
    ad_session: 's',
    event_type: 'video_complete',
    watch_duration: 30,
  })
  expect([model.demoSeconds.value, model.lastError.value, model.busy.value]).toEqual([45, '', false])
})

it('shows no video for what is open already', async () => {
  const { model } = await openModel(() => useAdUnlock())
  answers(locked, {}, { is_unlocked: 1, video_url: '/a.mp4' })
  expect(await model.start(7)).toMatchObject({ ok: true, already: true, episode: { video_url: '/a.mp4' } })
  expect(platform.requests).toHaveLength(1)
  answers({ is_unlocked: true })
  expect(await model.start(7)).toMatchObject({ ok: true, already: true, converted: { is_unlocked: true } })
})

it.each([
  ['no session', { ...locked, ad_config: { campaign_id: 1 }, message: '今天的视频看完了' }, '今天的视频看完了'],
  ['no configuration', {}, '广告配置获取失败，请稍后重试'],
  ['a host without videos', locked, '当前环境不支持激励视频，请在微信小程序内观看广告解锁'],
  ['a video left early', locked, '未完整观看广告，本集未解锁'],
  ['a refusal', fail(TASK_REFUSED.notMet, '这段视频不算数了'), '这段视频不算数了'],
])('says why nothing opened after %s', async (reason, answer, message) => {
  if (reason.includes('early')) installVideo(false)
  const { model } = await openModel(() => useAdUnlock())
  answers(answer)
  const [first, second] = await Promise.all([model.start(7), model.start(7)])
  expect(first).toEqual({ ok: false, message })
  expect(second).toEqual({ ok: false, message: '正在处理中，请稍候' })
  expect(model.lastError.value).toBe(message)
})

it('sends a lost report again instead of showing another video, unless it was refused', async () => {
  installVideo(true)
  const { model } = await openModel(() => useAdUnlock())
  const requestCount = () => platform.requests.filter(({ path }) => path.includes('/unlock')).length
  answers(locked, fail(500, '', 502))
  expect((await model.start(7)).ok).toBe(false)
  answers(locked, fail(TASK_REFUSED.notMet, '这段视频不算数了'))
  expect([(await model.start(7)).ok, requestCount()]).toEqual([false, 1])
  answers(locked, { episode_unlocked: true })
  expect([(await model.start(7)).ok, requestCount()]).toEqual([true, 2])
})

it('has nothing to claim for a countdown that never ran', async () => {
  const { model } = await openModel(() => useAdUnlock())
  expect(await model.finishDemo()).toEqual({ ok: false, message: '广告会话已失效，请重新观看' })
})

it('lets a countdown be claimed at its end alone', async () => {
  vi.useFakeTimers()
  const overlay = mount(DemoAdOverlay, { props: { visible: true, seconds: 3 } })
  const [claim, cancel] = overlay.findAll('button')
  expect(cancel!.text()).toBe('取消')
  await vi.advanceTimersByTimeAsync(2000)
  await claim!.trigger('click')
  expect(overlay.find('.pk-prog-bar').attributes('style')).toContain('67%')
  expect(overlay.emitted('complete')).toBeUndefined()
  await vi.advanceTimersByTimeAsync(1000)
  await claim!.trigger('click')
  expect(overlay.emitted('complete')).toHaveLength(1)
  expect(overlay.findAll('button')).toHaveLength(1)
})
