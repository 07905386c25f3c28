import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { setMemoryToken } from '@/utils/auth'
import { readAdvertisement } from './advertisement'
import { useEpisodeVideo } from './useEpisodeVideo'

it('puts nothing invented beside a real drama', () => {
  expect(readAdvertisement({ drama: { id: 1 }, products: [], reviews: [{ id: 2 }] })).toMatchObject({
    body: '',
    action: '立即观看',
    views: 0,
    goods: [],
    reviews: [{ name: '用户', time: '', images: [] }],
  })
})

it('leads to a video only where nothing else opens the next episode', () => {
  const next = (...episodes: object[]) => readAdvertisement({ episodes }).next
  const free = { id: 1, episode_no: 1, is_free: true, unlock_type: 1 }
  expect(next(free, { id: 2, episode_no: 2, unlock_type: 2 })).toEqual({ id: 2, no: 2 })
  expect(next(free, { id: 2, episode_no: 2, unlock_type: 0 }, { id: 3, unlock_type: 2 })).toBeUndefined()
})

const CONFIG = { campaign_id: 1, ad_session: 's', ad_unit_id: 'unit', reward_points: 2 }
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const api = (episode: object, unlock: unknown = { unlock_type: 'ad', ad_config: CONFIG }, conversion: unknown = {}) =>
  platform.api({
    'GET /ad/episodes/7': { episode },
    'POST /ad/episodes/7/unlock': unlock,
    'POST /ad/callback/conversion': conversion,
  })

let shows = 0
let isEnded = true
function installVideo() {
  let close: (result: object) => void
  const show = async () => {
    shows += 1
    void Promise.resolve().then(() => close({ isEnded }))
  }
  const ad = { load: async () => {}, show, onClose: (listener: typeof close) => void (close = listener), onError: () => {} }
  Object.assign(uni, { createRewardedVideoAd: () => ad })
}

let unit = 0
beforeEach(() => {
  vi.useFakeTimers()
  setMemoryToken('token')
  installVideo()
  shows = 0
  isEnded = true
  CONFIG.ad_unit_id = `episode-${(unit += 1)}`
  platform.pages.push({ route: 'pages/advertisement/unlock', options: {} })
})

it.each([
  ['该内容已解锁', 900, { is_free: 1 }],
  ['该内容已解锁', 900, { unlock_type: 1 }],
  ['当前内容无需广告解锁', 1200, { unlock_type: 0 }],
  ['当前内容无需广告解锁', 1200, { unlock_type: 3 }],
])('says "%s" and goes back', async (words, delay, episode) => {
  api(episode)
  const { model } = await openModel(useEpisodeVideo)
  void model.start({ episode_id: '7', id: '9' })
  await vi.advanceTimersByTimeAsync(delay - 1)
  expect([toasts(), platform.pages.length]).toEqual([[words], 2])
  await vi.advanceTimersByTimeAsync(2)
  expect(platform.pages).toHaveLength(1)
})

it.each([
  ['not_configured', { ad_config: { ...CONFIG, campaign_id: 0 } }],
  ['not_configured', { ad_config: { ...CONFIG, ad_unit_id: ' ' } }],
  ['not_configured', fail(60003, '没有广告'), '没有广告'],
  ['error', fail(20005, '先实名认证'), '先实名认证'],
])('is "%s" after %o', async (status, answer, refusal = '') => {
  api({ unlock_type: 2 }, answer)
  const { model } = await openModel(useEpisodeVideo)
  await model.start({ id: '7' })
  expect(model.page).toMatchObject({ status, refusal })
})

it('claims a whole video once, and asks for no second one when the answer got lost', async () => {
  api({ unlock_type: 'ad' })
  const { model } = await openModel(useEpisodeVideo)
  await model.start({ id: '7' })
  isEnded = false
  await model.watch()
  expect([toasts().at(-1), model.page.status]).toEqual(['完整观看广告才能领取奖励', 'ready'])

  isEnded = true
  platform.fails('request', 'no connection')
  await model.watch()
  expect([model.page.status, shows]).toEqual(['ready', 2])
  platform.answers('request', { statusCode: 200, data: { code: 200, data: { episode_unlocked: false } } })
  await model.watch()
  expect([toasts().at(-1), model.page.status, shows]).toEqual(['领取失败，请重试', 'ready', 2])
  platform.answers('request', { statusCode: 200, data: { code: 200, data: { reward_points: 0 } } })
  void model.watch()
  await vi.advanceTimersByTimeAsync(1000)
  expect([toasts().at(-1), model.page.status, shows]).toEqual(['领取成功', 'busy', 3])
  await vi.advanceTimersByTimeAsync(300)
  expect(platform.pages).toHaveLength(1)
})
