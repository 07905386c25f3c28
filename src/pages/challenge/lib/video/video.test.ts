import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { routeOf } from './route-drawing'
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
const requestCount = (path: string) => platform.requests.filter((request) => request.path === path).length

it('follows a film until it is there, whatever gets lost on the way', async () => {
  let answer: unknown = job('rendering')
  const model = await opened({ 'GET /ride/video-job/5': () => answer })
  await model.createTrackVideo()
  expect([model.busy.value, model.video.progress]).toEqual([true, 8])
  await vi.advanceTimersByTimeAsync(2000)
  expect([model.line.value, model.video.progress]).toEqual(['正在渲染…', 14])
  answer = fail(500, 'broken', 500)
  await vi.advanceTimersByTimeAsync(2000)
  answer = job('done')
  await vi.advanceTimersByTimeAsync(2000)
  answer = job('done', { file_url: '/uploads/a.mp4' })
  await vi.advanceTimersByTimeAsync(2000)
  expect(model.video).toMatchObject({ url: expect.stringMatching(/\/uploads\/a\.mp4$/), progress: 100, problem: '' })
  await vi.advanceTimersByTimeAsync(10_000)
  expect([model.busy.value, requestCount('/ride/video-job/5')]).toEqual([false, 4])
})

it('lets go after a minute, and asks for the same film then', async () => {
  const model = await opened({ 'GET /ride/video-job/5': job('queued') })
  await model.createTrackVideo()
  await vi.advanceTimersByTimeAsync(30 * 2000)
  expect([model.busy.value, model.video.problem, model.video.progress]).toEqual([false, '生成超时，请稍后重试', 95])
  model.choose('breeze')
  expect(model.video.music).toBe('sprint')
  await model.createTrackVideo()
  await flushPromises()
  expect([model.busy.value, model.video.problem]).toEqual([true, ''])
  expect(platform.requests.filter(({ method }) => method === 'POST')).toHaveLength(1)
})

it('waits for no slow answer, and takes what comes late', async () => {
  const answers: ((film: object) => void)[] = []
  const model = await opened({ 'GET /ride/video-job/5': () => new Promise((resolve) => answers.push(resolve)) })
  await model.createTrackVideo()
  await vi.advanceTimersByTimeAsync(30 * 2000)
  expect([answers.length, model.video.problem]).toEqual([30, '生成超时，请稍后重试'])
  answers.at(-1)!(job('done', { file_url: '/a.mp4' }))
  await flushPromises()
  answers.at(-2)!(job('rendering'))
  await flushPromises()
  expect(model.video).toMatchObject({ status: 'done', progress: 100, problem: '' })
})

it('draws a way north up, with its end where the duck stands', () => {
  const way = [
    [120, 30],
    [120, 30.01],
  ] as [number, number][]
  const drawn = routeOf([way])!
  expect(drawn.end).toBe('left:320rpx;top:50rpx')
  expect(decodeURIComponent(drawn.picture)).toContain('points="320,290 320,50"')
  expect([routeOf([]), routeOf([[way[0]!]])]).toEqual([undefined, undefined])
})

it('has begun nothing without a number for it', async () => {
  const model = await opened({ 'POST /ride/video-job': { status: 'queued' } })
  await model.createTrackVideo()
  expect([model.busy.value, model.video.problem]).toEqual([false, '创建任务失败'])
})

const FILM = job('done', { file_url: 'https://x.cn/a.mp4' })

it('says why a film was not made, and keeps the one that there is', async () => {
  const model = await opened({
    'GET /ride/video-job': { ...FILM, is_mine: true },
    'POST /ride/video-job': fail(REFUSED.notNow, '上一个视频还在做'),
  })
  await model.createTrackVideo()
  expect(model.video).toMatchObject({ status: 'failed', problem: '上一个视频还在做', url: FILM.file_url })

  const answers = [{ ...job('rendering', { job_id: 6 }), is_mine: true }]
  const returned = await opened({
    'GET /ride/video-job': () => answers.pop() ?? { ...FILM, is_mine: true },
    'GET /ride/video-job/6': job('failed', { job_id: 6, error: '渲染失败' }),
  })
  await vi.advanceTimersByTimeAsync(2000)
  expect(returned.video).toMatchObject({ problem: '渲染失败', url: FILM.file_url })
})

it.each([
  ['a friend watches', { ...FILM, is_mine: false }, true],
  ['a friend finds none', { ...NONE, is_mine: false }, true],
  ['nobody knows who a visitor is, or a member whose session was ended', { ...NONE, is_mine: undefined }, false],
])('%s', async (_, answer, isFriends) => {
  expect((await opened({ 'GET /ride/video-job': answer })).video.isFriends).toBe(isFriends)
})
