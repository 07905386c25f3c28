import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useTrackVideo } from './useTrackVideo'

const job = (status: string, more: object = {}) => ({ job_id: 5, status, music: 'sprint', file_url: '', error: '', ...more })
const NONE = { ...job(''), job_id: 0, music: '', is_mine: true }

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', { id: 8 })
  platform.pages.push({ route: 'pages/challenge/video', options: {} })
})
afterEach(() => vi.useRealTimers())

async function opened(answers: object) {
  platform.api({ 'GET /ride/video-job': NONE, 'POST /ride/video-job': job('queued'), ...answers })
  const { model } = await openModel(useTrackVideo)
  model.open({ track_id: '7', music: 'sprint' })
  model.show()
  await vi.advanceTimersByTimeAsync(0)
  return model
}
const asked = (path: string) => platform.requests.filter((request) => request.path === path).length

it('follows a film until it is there, whatever gets lost on the way', async () => {
  let answer: unknown = job('rendering')
  const model = await opened({ 'GET /ride/video-job/5': () => answer })
  await model.createTrackVideo()
  expect([model.busy.value, model.video.progress]).toEqual([true, 8])
  await vi.advanceTimersByTimeAsync(2000)
  expect([model.line.value, model.video.progress]).toEqual(['正在渲染…', 14])
  answer = fail(500, 'broken', 500)
  await vi.advanceTimersByTimeAsync(2000)
  answer = job('done', { file_url: '/uploads/a.mp4' })
  await vi.advanceTimersByTimeAsync(2000)
  expect(model.video).toMatchObject({ url: expect.stringMatching(/\/uploads\/a\.mp4$/), progress: 100, problem: '' })
  await vi.advanceTimersByTimeAsync(10_000)
  expect([model.busy.value, asked('/ride/video-job/5')]).toEqual([false, 3])
})

it('lets go after a minute, and asks for the same film then', async () => {
  const model = await opened({ 'GET /ride/video-job/5': job('queued') })
  await model.createTrackVideo()
  await vi.advanceTimersByTimeAsync(30 * 2000)
  expect([model.busy.value, model.video.problem, model.video.progress]).toEqual([false, '生成超时，请稍后重试', 95])
  await model.createTrackVideo()
  await flushPromises()
  expect([model.busy.value, model.video.problem]).toEqual([true, ''])
  expect(platform.requests.filter(({ method }) => method === 'POST')).toHaveLength(1)
})

it('says why a film was not made, and shows friends the finished one', async () => {
  const model = await opened({ 'POST /ride/video-job': fail(50002, '上一个视频还在做，稍等一下') })
  await model.createTrackVideo()
  expect(model.video).toMatchObject({ status: 'failed', problem: '上一个视频还在做，稍等一下' })

  const friend = await opened({ 'GET /ride/video-job': { ...job('done', { file_url: 'https://x.cn/a.mp4' }), is_mine: false } })
  expect(friend.video).toMatchObject({ isFriends: true, url: 'https://x.cn/a.mp4' })
})
