import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { TASK_REFUSED } from '@/api/codes/task'
import { saveSession } from '@/utils/auth'
import { useRewardPopup } from '../reward/useRewardPopup'
import WelfareChest from './WelfareChest.vue'

const { popup, closePopup } = useRewardPopup()

const NOW = Date.parse('2026-03-10T12:00:00+08:00')
beforeEach(() => void vi.useFakeTimers({ now: NOW }))
// Else the next test's first tap would count as this one's second.
afterEach(() => void vi.advanceTimersByTime(400))

const video = {
  next_action: 'video',
  next_reward: 12,
  next_seq: 2,
  countdown_seconds: 45,
  video_reward_max: 15,
  ad_unit_id: 'chest',
  video_watch_token: 'token',
}

async function openChest(chest: object) {
  saveSession('a.b.c', { id: 1 })
  platform.api({ 'GET /welfare/chest-status': { chest } })
  const wrapper = mount(WelfareChest)
  await flushPromises()
  const tap = async (selector: string) => {
    await wrapper.find(selector).trigger('click')
    await flushPromises()
  }
  return { wrapper, tap, caption: () => wrapper.find('.floating').text() }
}
const openings = () =>
  platform.requests.filter(({ path }) => path === '/welfare/chest/open').map(({ data }) => data as Record<string, unknown>)
const statusCalls = () => platform.requests.filter(({ path }) => path === '/welfare/chest-status').length
const toasts = () => platform.calls('showToast').map(({ title }) => title)

it('asks a visitor to log in', async () => {
  const wrapper = mount(WelfareChest)
  await wrapper.find('.floating').trigger('click')
  expect(wrapper.text()).toBe('登录开箱')
  expect([platform.calls('navigateTo')[0].url, platform.requests.length]).toEqual([
    '/pages/login/index?redirect=%2Fpages%2Fhome%2Findex',
    0,
  ])
})

it('counts to the next opening by the clock, and then looks once more', async () => {
  vi.setSystemTime(NOW - 400)
  const { tap, caption } = await openChest({ ...video, next_open_at: '2026-03-10 12:01:30', cooldown_remaining: 5 })
  expect(caption()).toContain('91s')
  await tap('.floating')
  expect(toasts()).toEqual(['再等 91 秒就能开'])
  await vi.advanceTimersByTimeAsync(93_000)
  expect([caption(), statusCalls()]).toEqual(['开宝箱', 2])
})

it('names what is inside, and goes on with the next chest after the free one', async () => {
  const { wrapper, tap, caption } = await openChest({ next_action: 'free', next_reward: 6, countdown_seconds: 45 })
  await tap('.floating')
  expect([wrapper.find('.offer').text(), wrapper.find('.offer .is-open').exists()]).toEqual([expect.stringContaining('6'), true])
  platform.api({ 'POST /welfare/chest/open': { reward_integral: 6, opened_seq: 1 }, 'GET /welfare/chest-status': { chest: video } })
  await tap('.offer .is-wide')
  expect(openings()[0]!.idempotency_key).toMatch(/^welfare-chest-\d+-[a-z\d]{8}$/)
  expect(wrapper.emitted('rewarded')).toEqual([[{ amount: 6, seq: 1 }]])
  expect([popup.visible, popup.amount, caption()]).toEqual([true, 6, '45s下一个'])
  closePopup()
  expect(wrapper.find('.offer').text()).toContain('再等 45 秒就能开')
  await tap('.offer .is-wide')
  expect(openings()).toHaveLength(1)
})

it('says what was inside a free one whose answer got lost, and goes on with the next', async () => {
  const { wrapper, tap } = await openChest({ next_action: 'free', next_reward: 6 })
  await tap('.floating')
  let tries = 0
  platform.api({
    'POST /welfare/chest/open': () => (tries++ ? { reward_integral: 6, opened_seq: 1 } : fail(500, '', 500)),
    'GET /welfare/chest-status': { chest: video },
  })
  await tap('.offer .is-wide')
  const [lost, heard] = openings()
  expect([heard, popup.amount]).toEqual([lost, 6])
  closePopup()
  expect(wrapper.find('.offer').text()).toContain('12')
  expect(wrapper.find('.tip').exists()).toBe(false)
})

it('opens without being told of, and claims nothing about itself then', async () => {
  saveSession('a.b.c', { id: 1 })
  platform.api({ 'GET /welfare/chest-status': fail(404, '', 404), 'POST /welfare/chest/open': { reward_integral: 6 } })
  const chest = mount(WelfareChest)
  await flushPromises()
  await chest.find('.floating').trigger('click')
  await flushPromises()
  expect(chest.find('.note').exists()).toBe(false)
  await chest.find('.offer .is-wide').trigger('click')
  await flushPromises()
  expect([popup.amount, popup.description]).toEqual([6, ''])
  closePopup()
})

it('opens for a video that was watched to its end only, and asks for no second one when the answer gets lost', async () => {
  const closes: ((event: object) => void)[] = []
  Object.assign(uni, {
    createRewardedVideoAd: () => ({
      load: async () => {},
      show: async () => {},
      onClose: (listener: () => void) => closes.push(listener),
      onError: () => {},
    }),
  })
  platform.api({ 'POST /welfare/chest/open': fail(500, '', 500) })
  const { wrapper, tap } = await openChest(video)
  await tap('.floating')
  await tap('.offer .is-wide')
  closes[0]!({ isEnded: false })
  await flushPromises()
  expect([wrapper.find('.tip').text(), openings().length]).toEqual(['看完视频才能开箱', 0])

  await tap('.offer .is-wide')
  closes[0]!({ isEnded: true })
  await flushPromises()
  platform.api({ 'POST /welfare/chest/open': { reward_integral: 12, opened_seq: 2 } })
  await tap('.offer .is-wide')
  const [lost, heard] = openings()
  expect(lost).toMatchObject({ video_completed: true, video_watch_id: 'token', video_watched_seconds: 1 })
  expect(heard).toEqual(lost)
  expect([popup.amount, wrapper.find('.offer').exists()]).toEqual([12, false])
})

it('gives the server’s reason when it stays shut', async () => {
  platform.api({ 'POST /welfare/chest/open': fail(TASK_REFUSED.notMet, '还要等 9 秒') })
  const { wrapper, tap } = await openChest({ next_action: 'free' })
  await tap('.floating')
  await tap('.offer .is-wide')
  expect([wrapper.find('.tip').text(), toasts()]).toEqual(['还要等 9 秒', []])
  await vi.advanceTimersByTimeAsync(2600)
  expect(wrapper.find('.tip').exists()).toBe(false)
  // Opened on another phone meanwhile.
  platform.api({ 'GET /welfare/chest-status': { chest: video } })
  await tap('.offer .is-wide')
  expect(wrapper.find('.offer .is-wide').text()).toContain('15')
})
