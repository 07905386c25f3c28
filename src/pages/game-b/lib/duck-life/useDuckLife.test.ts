/*
 * Plays lives through useDuckLife on an opened page and looks at what reaches the server and the
 * storage. `open` goes as far as the points, each test starts the round itself, and `liveTo` lets
 * the years pass. Fake time has to be moved on with `pass` before a settlement can be read.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { settled, serveRounds } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { LIFE_SAVE_KEY } from './save'
import { useDuckLife } from './useDuckLife'

serveRounds()
// The save outlives a page, so runs kept by one test would be counted in the next.
beforeEach(() => void platform.storage.delete(LIFE_SAVE_KEY))

async function open() {
  const { page, model: game } = await openModel(useDuckLife)
  game.chooseTalent(game.offer.value[0]!.id)
  game.confirmTalent()
  return { page, game }
}
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const saved = () => JSON.parse((platform.storage.get(LIFE_SAVE_KEY) as string | undefined) ?? '{"runs":0}') as { runs: number }

/**
 * It stops at an ending too, or the loop would go on for good, as nextYear does nothing for an
 * ended life.
 */
function liveTo(game: ReturnType<typeof useDuckLife>, age: number) {
  while (game.life.value!.age < age && !game.life.value!.ended) game.nextYear()
}

it('begins only with all points given, and once a round is open', async () => {
  const { game } = await open()
  game.changePoints('luck', -1)
  await game.start()
  expect([game.step.value, game.pointsLeft.value, game.notice.value]).toEqual(['attrs', 1, 'toastAllocPoints'])
  game.changePoints('family', 1)
  // The points are complete now, so it is the failed request that keeps the step at `attrs`.
  platform.api({ 'POST /game/play/start': fail(500, '', 500) })
  await game.start()
  expect(game.step.value).toBe('attrs')
})

it.each([
  [10, 'cancelled'],
  [30, undefined],
])('settles a life that is left at %d, and keeps nothing of it', async (age, reason) => {
  const { page, game } = await open()
  await game.start()
  liveTo(game, age)
  page.unmount()
  await pass()
  expect(settled()).toMatchObject([{ years: age, event_count: game.life.value!.log.length }])
  expect((settled()[0] as { exit_reason?: string }).exit_reason).toBe(reason)
  // A life left before its end is settled but not entered in the save.
  expect(saved().runs).toBe(0)
})

it.each(['shown again', 'closed'])('counts a life once that ended as the page was hidden, and is %s', async (way) => {
  const { page, game } = await open()
  await game.start()
  // No duck gets past 120, so asking for 121 lives until the ending.
  liveTo(game, 121)
  await callHook(page, 'hide')
  // Far longer than the wait before an ending: nothing settled by now shows that hiding called it
  // off.
  await pass(1000)
  expect([settled().length, saved().runs]).toEqual([0, 0])
  if (way === 'closed') page.unmount()
  else await callHook(page, 'show')
  await pass()
  // Closing the page once more must not settle or save the life a second time.
  page.unmount()
  await pass()
  expect([settled().length, saved().runs]).toEqual([1, 1])
  const { score, life_score, event_count } = settled()[0] as Record<string, number>
  expect([score, event_count]).toEqual([20 * life_score!, game.life.value!.log.length])
})
