/*
 * Runs the drama page against a made-up platform and server, from loading a drama to playing,
 * unlocking and logging in. Before each test the answers are set again and the token is emptied,
 * so a test starts as a visitor unless it sets a token itself. Tests replace single answers midway
 * to let the server change its mind, and then look at the model, the storage and the requests
 * sent.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession, setMemoryToken } from '@/utils/auth'
import { useDramaPage } from './useDramaPage'

/**
 * Stands in for the platform's video context, so that calls to pause can be counted.
 */
const film = { pause: vi.fn(), exitFullScreen: vi.fn() }
/**
 * Five episodes: 1 and 2 are free and bring their film, 3 to 5 are closed and bring none. The
 * address for 103 has to come from a request of its own.
 */
const episodes = [1, 2, 3, 4, 5].map((no) => ({
  id: 100 + no,
  episode_no: no,
  is_free: no <= 2,
  is_unlocked: no <= 2,
  duration: 20,
  ...(no <= 2 ? { video_url: `https://a.cn/${no}.mp4` } : { unlock_type: 0, unlock_points: 5 }),
}))

beforeEach(() => {
  vi.clearAllMocks()
  setMemoryToken('')
  Object.assign(uni, { createVideoContext: () => film })
  platform.api({
    'GET /ad/dramas/7': { drama: { id: 7 }, episodes, user_progress: { last_episode_no: 2, seen_episodes: [2] } },
    'GET /ad/episodes/103': { episode: { video_url: 'https://a.cn/3.mp4' } },
    'POST /ad/user/progress': { success: true },
  })
})

async function openDrama() {
  const { page, model } = await openModel(useDramaPage)
  await model.open('7')
  return { page, model }
}
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const sent = (path: string) => platform.requests.filter((request) => request.path === path).map(({ data }) => data)

// A kept 5 is in the list but closed, so the first open one, 1, takes its place. A kept 9 is not
// in the list, so the server's 2 counts, as it does when nothing is kept.
it.each([
  ['nothing', undefined, 2],
  ['an episode that is closed', 5, 1],
  ['an episode that the drama has not', 9, 2],
])('begins where the member left off, with %s kept on the phone', async (_, keptEpisode, no) => {
  if (keptEpisode) platform.storage.set('drama_progress_7', keptEpisode)
  const { model } = await openDrama()
  expect(model.current.value?.no).toBe(no)
  // Finding the place only selects an episode; nothing plays until one is chosen.
  expect(model.player.isOpen).toBe(false)
})

it('plays on by itself, and asks before a closed episode', async () => {
  const { page, model } = await openDrama()
  model.choose(model.episodes.value[0]!)
  await flushPromises()
  expect(model.player.source).toBe('https://a.cn/1.mp4')
  model.end()
  await flushPromises()
  expect(model.player).toMatchObject({ source: 'https://a.cn/2.mp4', start: 2 })
  await callHook(page, 'hide')
  expect(film.pause).toHaveBeenCalled()
  // Episode 2 ends and 3 is closed, so the page asks about 3 instead of playing it.
  model.end()
  expect(model.closed.value?.no).toBe(3)
  expect(platform.storage.get('drama_watched_7')).toEqual([1, 2])
  expect(model.episodes.value.map(({ isSeen }) => isSeen)).toEqual([true, true, false, false, false])
  // Without a token, progress stays on the phone.
  expect(sent('/ad/user/progress')).toEqual([])
})

it('tells the server every eight seconds how far a member is', async () => {
  setMemoryToken('token')
  const { model } = await openDrama()
  await model.play(model.episodes.value[0]!)
  // Of these positions only 8.2 and 16.5 come eight seconds or more after the last report; they
  // are sent as 8 and 16. The end adds the full 20 seconds as completed.
  for (const position of [3, 7.9, 8.2, 12, 16.5]) model.move(position)
  model.end()
  await flushPromises()
  expect(sent('/ad/user/progress')).toMatchObject([
    { episode_id: 101, progress_seconds: 8, completed: 0 },
    { progress_seconds: 16, completed: 0 },
    { progress_seconds: 20, completed: 1 },
  ])
})

it('opens an episode for eggs, and keeps the question open when it did not', async () => {
  setMemoryToken('token')
  const { model } = await openDrama()
  model.choose(model.episodes.value[2]!)
  // A refusal must leave the episode in closed, or the member could not try again.
  platform.api({ 'POST /ad/episodes/103/unlock': fail(REFUSED.eggsShort, '金蛋余额不足') })
  await model.unlock('eggs')
  expect([model.closed.value?.no, model.isOpening.value]).toEqual([3, false])
  platform.api({ 'POST /ad/episodes/103/unlock': { is_unlocked: true } })
  // Two taps at once make one request: the two entries expected below are the refused try and this
  // one.
  await Promise.all([model.unlock('eggs'), model.unlock('eggs')])
  await flushPromises()
  expect(sent('/ad/episodes/103/unlock')).toEqual([{ unlock_via: 'points' }, { unlock_via: 'points' }])
  expect(model.closed.value).toBeUndefined()
  expect(model.player.source).toBe('https://a.cn/3.mp4')
  // The server's list may still be the old one.
  expect(model.episodes.value[2]!.isOpen).toBe(true)
})

it('does not ask a visitor any more for what is theirs once they have logged in', async () => {
  const { page, model } = await openDrama()
  model.choose(model.episodes.value[2]!)
  // Logging in while episode 3 is still asked about; the new list has it open, so showing the page
  // again must play it and drop the question.
  saveSession('a.b.c', { id: 1 })
  const ownEpisodes = episodes.map((episode) => ({ ...episode, is_unlocked: episode.episode_no <= 3 }))
  platform.api({ 'GET /ad/dramas/7': { drama: { id: 7 }, episodes: ownEpisodes } })
  await callHook(page, 'show')
  await vi.waitFor(() => expect(model.player.source).toBe('https://a.cn/3.mp4'))
  expect(model.closed.value).toBeUndefined()
})

it('leads a visitor to the login, and nobody who comes without a drama any further', async () => {
  vi.useFakeTimers()
  const { model } = await openDrama()
  model.choose(model.episodes.value[2]!)
  await model.unlock('video')
  expect(toasts()).toContain('请先登录')
  // As long as LOGIN_AFTER in the page, which lets the toast be read before the login opens.
  await vi.advanceTimersByTimeAsync(600)
  expect(platform.pages.at(-1)!.route).toBe('pages/login/index')
  // Without an id nothing is loaded, and a toast says so.
  void model.open()
  expect(toasts()).toContain('参数缺失，请从列表进入')
})
