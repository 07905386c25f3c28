import { beforeEach, expect, it, vi } from 'vitest'
import { settled, serveRounds } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { clearSession } from '@/utils/auth'
import { useIdleDuck } from './useIdleDuck'

serveRounds()
const HOUR = 3600_000
const START = 'POST /game/play/start'
const serve = (answers = {}) =>
  platform.api({
    [START]: { session_id: 7, reward_rule: { mode: 'score', points_per_100_score: 4, counts_parts: true } },
    'POST /game/play/finish': ({ data }: { data: { score: number } }) => ({ reward_points: Math.floor(data.score / 25) }),
    'GET /game/detail-stats': { today_plays: 1 },
    ...answers,
  })
beforeEach(() => {
  serve()
  platform.storage.set('idle_duck:save:v1', { level: 10, pending_eggs: 80, last_seen_ms: Date.now(), achievements: ['level_3'] })
})

async function open() {
  const { page, model: game } = await openModel(useIdleDuck)
  await vi.advanceTimersByTimeAsync(0)
  return { page, game }
}
async function close(page: { unmount: () => void }) {
  page.unmount()
  await vi.advanceTimersByTimeAsync(0)
}

it('settles a grown duck once, then only what is new, and keeps it after the result', async () => {
  for (let visit = 0; visit < 3; visit++) await close((await open()).page)
  const { game } = await open()
  game.claim()
  game.end()
  expect(game.ended.value).toMatchObject({ score: 50, level: 10 })
  await game.begin()
  game.end()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled().map((round) => (round as { score: number }).score)).toEqual([900, 0, 0, 50, 0])
  expect([game.save.level, game.save.lifetime.best_score]).toEqual([10, 950])
})

it('keeps a few points for the next visit instead of settling them for nothing', async () => {
  platform.storage.set('idle_duck:save:v1', { pending_eggs: 20, last_seen_ms: Date.now() })
  const { page, game } = await open()
  game.claim()
  await close(page)
  const { page: next, game: later } = await open()
  later.save.pending_eggs = 10
  later.claim()
  await close(next)
  expect(settled()).toMatchObject([{ score: 0 }, { score: 30, result: 'win' }])
})

it('settles points again that brought nothing on a full day', async () => {
  serve({ 'POST /game/play/finish': { reward_points: 0 } })
  const { game } = await open()
  for (let times = 0; times < 2; times++) {
    game.end()
    await vi.advanceTimersByTimeAsync(0)
    expect(game.keptPoints.value).toBe(900)
    await game.begin()
  }
  serve()
  game.end()
  await vi.advanceTimersByTimeAsync(0)
  await game.begin()
  game.end()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled().map((round) => (round as { score: number }).score)).toEqual([900, 900, 900, 0])
})

it('keeps the points that came too soon after the last gold eggs to be paid for', async () => {
  serve({ [START]: { session_id: 7, reward_rule: { mode: 'score', points_per_100_score: 4, eggs_per_second: 0.1, seconds_before: 10 } } })
  await close((await open()).page)
  serve({ 'POST /game/play/finish': { reward_points: 1 } })
  const { game } = await open()
  game.end()
  await vi.advanceTimersByTimeAsync(0)
  expect(game.keptPoints.value).toBe(850)
  serve()
  await game.begin()
  game.end()
  await vi.advanceTimersByTimeAsync(0)
  await game.begin()
  game.end()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled().map((round) => (round as { score: number }).score)).toEqual([25, 875, 850, 0])
})

it('settles points once where the server names neither their price nor what they brought', async () => {
  serve({ [START]: { session_id: 7 }, 'POST /game/play/finish': {} })
  const { page, game } = await open()
  game.end()
  await vi.advanceTimersByTimeAsync(0)
  expect(game.keptPoints.value).toBe(0)
  await game.begin()
  game.claim()
  await close(page)
  await close((await open()).page)
  expect(settled()).toMatchObject([{ score: 900 }, { score: 50, result: 'win' }, { score: 0 }])
})

it('begins anew only when that was confirmed', async () => {
  const { game } = await open()
  platform.answers('showModal', { confirm: false })
  await game.startOver()
  expect(game.save.level).toBe(10)
  platform.answers('showModal', { confirm: true })
  await game.startOver()
  expect([game.save.level, game.phase.value]).toEqual([1, 'playing'])
  expect(settled()).toMatchObject([{ score: 900, result: 'win' }])
})

it('credits the time away once a round is open, and none of a pause', async () => {
  const { page, game } = await open()
  const eggs = () => Math.floor(game.save.pending_eggs)
  const away = async (hours: number) => {
    await callHook(page, 'hide')
    vi.setSystemTime(Date.now() + hours * HOUR)
    await callHook(page, 'show')
    await vi.advanceTimersByTimeAsync(0)
  }
  await away(30 / 3600)
  expect([eggs(), game.notice.value]).toEqual([91, undefined])
  await away(3)
  expect([eggs(), game.notice.value?.key]).toEqual([97, 'idleDuckPage.offlineToast'])
  game.pause()
  await away(3)
  game.resume()
  expect(eggs()).toBe(97)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(eggs()).toBe(100)
  await close(page)

  vi.setSystemTime(Date.now() + 2 * HOUR)
  serve({ [START]: fail(500, '', 500) })
  const { page: offline, game: waiting } = await open()
  await vi.advanceTimersByTimeAsync(10_000)
  expect([waiting.phase.value, Math.floor(waiting.save.pending_eggs)]).toEqual(['setup', 100])
  serve()
  await waiting.begin()
  expect(Math.floor(waiting.save.pending_eggs)).toBe(104)
  await close(offline)
})

it('leaves the duck of a visitor asleep, without a dialog', async () => {
  clearSession()
  const { page, game } = await open()
  await vi.advanceTimersByTimeAsync(10_000)
  game.claim()
  await close(page)
  expect([game.save.pending_eggs, settled(), platform.calls('showModal')]).toEqual([80, [], []])
})
