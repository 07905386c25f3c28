import { beforeEach, expect, it, vi } from 'vitest'
import { settled, serveRounds } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { clearSession } from '@/utils/auth'
import { useDuckGarden } from './useDuckGarden'

serveRounds()
// At midnight a new day begins in the garden, too.
beforeEach(() => void vi.setSystemTime('2026-05-01T12:00:00+08:00'))
const HOUR = 3600_000
const START = 'POST /game/play/start'
const FINISH = 'POST /game/play/finish'
const PAYING = { session_id: 7, reward_rule: { mode: 'score', points_per_100_score: 5, counts_parts: true } }
const serve = (answers = {}) =>
  platform.api({
    [START]: { session_id: 7, reward_rule: {} },
    [FINISH]: { reward_points: 1 },
    'GET /game/detail-stats': { today_plays: 1 },
    ...answers,
  })

async function open() {
  const { page, model: game } = await openModel(useDuckGarden)
  await vi.advanceTimersByTimeAsync(0)
  return { page, game }
}
async function harvest({ select, plant }: ReturnType<typeof useDuckGarden>, count: number) {
  for (let plot = 0; plot < count; plot++) {
    select(plot)
    plant()
  }
  await vi.advanceTimersByTimeAsync(90_000)
  for (let plot = 0; plot < count; plot++) select(plot)
}

it('turns eggs into points only in a round that the server has opened, and sends a lost answer again', async () => {
  serve({ [START]: fail(500, '', 500) })
  const { page, game } = await open()
  await harvest(game, 4)
  game.finish()
  page.unmount()
  expect([game.garden.eggs, game.settled.value, settled()]).toEqual([14, undefined, []])

  serve({ [START]: PAYING, [FINISH]: fail(500, '', 500) })
  const { game: next } = await open()
  await harvest(next, 3)
  next.finish()
  await vi.advanceTimersByTimeAsync(0)
  expect([next.garden.eggs, next.settled.value?.points, next.reward.value.rewardState]).toEqual([14, 3, 'failed'])
  await next.sendAgain()
  expect(settled()).toMatchObject([{ score: 60, exit_reason: 'settled' }, { score: 60 }])
})

it('settles a round that is left, and none for visitors', async () => {
  serve({ [START]: PAYING })
  const { page, game } = await open()
  await harvest(game, 2)
  page.unmount()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([{ session_id: 7, score: 40, result: 'win', exit_reason: 'cancelled', eggsProduced: 2, egg_balance: 10 }])
  clearSession()
  const { page: visited, game: visit } = await open()
  await harvest(visit, 2)
  visited.unmount()
  expect([visit.isVisitor.value, visit.garden.eggs, settled().length]).toEqual([true, 12, 1])
  expect(platform.calls('showModal')).toEqual([])
})

it.each(['left', 'finished'])('keeps the eggs of a round that is %s when they would bring nothing', async (how) => {
  serve({ [START]: { session_id: 7, reward_rule: { mode: 'none' } } })
  const { page, game } = await open()
  await harvest(game, 2)
  if (how === 'left') page.unmount()
  else game.finish()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([{ score: 0, convert_eggs: 0, eggsProduced: 2, egg_balance: 12 }])
})

it('keeps them also on the first visit of a day that is full, when the round begins before the garden knows the time', async () => {
  serve()
  const { page } = await open()
  page.unmount()
  await vi.advanceTimersByTimeAsync(24 * HOUR)
  const timeComesLater = () => new Promise((resolve) => setTimeout(resolve, 500, { today_plays: 1 }))
  serve({ [START]: { session_id: 8, reward_rule: { mode: 'none' } }, 'GET /game/detail-stats': timeComesLater })
  const { page: next, game } = await open()
  await vi.advanceTimersByTimeAsync(1000)
  game.claimAway()
  next.unmount()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled().at(-1)).toMatchObject({ session_id: 8, eggsProduced: 16, convert_eggs: 0, egg_balance: 26 })
})

it('turns eggs in where the server names no price, and where the day that was full is over', async () => {
  serve({ [START]: { session_id: 7, reward_rule: null } })
  const { game } = await open()
  await harvest(game, 2)
  game.finish()
  serve({ [START]: { session_id: 8, reward_rule: { mode: 'none' } } })
  game.goOn()
  await vi.advanceTimersByTimeAsync(0)
  await harvest(game, 1)
  await vi.advanceTimersByTimeAsync(24 * HOUR)
  game.finish()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([{ convert_eggs: 2 }, { convert_eggs: 1 }])
})

it('says when the next round finds no connection, and tries again at a tap', async () => {
  serve({ [START]: PAYING })
  const { game } = await open()
  game.finish()
  serve({ [START]: fail(500, '', 500) })
  game.goOn()
  await vi.advanceTimersByTimeAsync(0)
  expect(game.isCutOff.value).toBe(true)
  serve({ [START]: PAYING })
  await game.begin()
  expect([game.isCutOff.value, game.phase.value]).toEqual([false, 'playing'])
})

it('credits the time away once, also that of a pause, whichever is left first', async () => {
  serve()
  const { page, game } = await open()
  const away = async (hours: number) => {
    await callHook(page, 'hide')
    vi.setSystemTime(Date.now() + hours * HOUR)
    await callHook(page, 'show')
    await vi.advanceTimersByTimeAsync(0)
  }
  await away(2)
  expect(game.garden.pendingOffline).toEqual({ hours: 2, eggs: 4 })
  game.pause()
  await away(3)
  expect(game.garden.pendingOffline.eggs).toBe(4)
  game.resume()
  expect(game.garden.pendingOffline).toEqual({ hours: 5, eggs: 10 })
  game.claimAway()
  await away(0.01)
  expect([game.garden.eggs, game.produced.value, game.garden.pendingOffline.eggs]).toEqual([20, 10, 0])
})

it('knows how long a crop has grown after the app was killed', async () => {
  serve()
  const { game } = await open()
  await vi.advanceTimersByTimeAsync(600_000)
  game.select(0)
  game.plant()
  const { total } = game.plots.value[0]!
  vi.setSystemTime(Date.now() + 20_000)
  const { game: next } = await open()
  expect(next.plots.value[0]).toMatchObject({ state: 'GROWING', remaining: total - 20 })
})
