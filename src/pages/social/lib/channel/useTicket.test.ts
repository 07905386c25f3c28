import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { NO_SUCH_EPISODE } from '@/api/codes/episode'
import type { ChannelDrama } from '@/api/modules/drama-channel'
import { setMemoryToken } from '@/utils/auth'
import { RewardedAdError, showRewardedVideoAd } from '@/utils/rewarded-ad'
import { channelDrama } from './record'
import { useTicket } from './useTicket'

vi.mock('@/utils/rewarded-ad', async (original) => ({ ...(await original<object>()), showRewardedVideoAd: vi.fn() }))
const video = vi.mocked(showRewardedVideoAd)

const DRAMA: ChannelDrama = { drama_id: 5, drama_name: '雨', total_episodes: 10, free_episodes: 3, ad_unit_id: 'unit', target_appid: 'wx1' }
const sent = (path: string) =>
  platform.requests.filter((request) => request.path === path).map(({ data }) => data as Record<string, unknown>)
const toasts = () => platform.calls('showToast').map(({ title }) => title)

beforeEach(() => {
  setMemoryToken('token')
  video.mockReset().mockResolvedValue({ completed: true, isEnded: true })
  platform.api({ 'POST /ad/drama/ticket': { ticket: 'T' }, 'POST /ad/drama/jump-log': { success: true } })
})
async function choose(fields: Partial<ChannelDrama> = {}) {
  const { model } = await openModel(useTicket)
  model.choose(channelDrama({ ...DRAMA, ...fields }))
  return model
}

it.each([
  [NO_SUCH_EPISODE, 'No such episode'],
  [500, '该剧集不存在'],
])('asks for the first closed episode, and for the whole drama when that one is not known (%s)', async (code, words) => {
  platform.api({
    'POST /ad/drama/ticket': ({ data }: { data: { episode_no: number } }) =>
      data.episode_no ? fail(code, words) : { ticket: 'T', target_appid: 'wx2' },
  })
  const model = await choose()
  await model.goOn()
  expect(sent('/ad/drama/ticket').map(({ episode_no }) => episode_no)).toEqual([4, 0])
  expect(toasts()).toEqual(['本集已解锁'])

  platform.answers('navigateToMiniProgram', {})
  platform.api({ 'POST /ad/drama/jump-log': fail(500, '服务器内部错误', 500) })
  await model.goOn()
  expect(sent('/ad/drama/jump-log')).toMatchObject([{ ticket: 'T', target_appid: 'wx2', source_channel: 'miniprogram_channel' }])
})

it('opens nothing for half a video, and asks for no second one when only the ticket got lost', async () => {
  const model = await choose({ total_episodes: 0 })
  video.mockResolvedValueOnce({ completed: false, isEnded: false }).mockRejectedValueOnce(new RewardedAdError('AD_TIMEOUT', ''))
  await model.goOn()
  await model.goOn()
  expect(toasts()).toEqual(['未完整观看广告，无法解锁本剧', '广告播放超时，请重试'])
  expect(sent('/ad/drama/ticket')).toEqual([])

  platform.api({ 'POST /ad/drama/ticket': fail(500, '服务器内部错误', 500) })
  await model.goOn()
  expect([model.step.value, toasts().length]).toEqual([1, 3])
  platform.api({ 'POST /ad/drama/ticket': {} })
  await model.goOn()
  expect([model.step.value, video.mock.calls.length]).toEqual([2, 3])
  expect(sent('/ad/drama/ticket').at(-1)).toMatchObject({ episode_no: 0 })
})

it.each([
  ['a web page', { target_mode: 'h5', target_path: 'https://a.cn/5' }, '请在浏览器打开', 'https://a.cn/5'],
  ['a web page without an address', { target_mode: 'h5' }, '暂不可跳转', undefined],
  ['nobody who shows it', { target_appid: '' }, '暂不可跳转', undefined],
  ['a mini program that does not open', { target_path: '/play' }, '跳转未完成', 'wx1/play'],
] as const)('leads to %s', async (_, fields, title, copied) => {
  platform.fails('navigateToMiniProgram', 'cancel')
  platform.answers('showModal', { confirm: true })
  const model = await choose(fields)
  await model.goOn()
  await model.goOn()
  await flushPromises()
  expect(platform.calls('showModal').at(-1)!.title).toBe(title)
  expect(platform.calls('setClipboardData').at(-1)?.data).toBe(copied)
})
