/*
 * Plays tours on an opened page, with requests and storage faked and the clock moved by hand. A
 * case opens the composable, starts a round through play and then compares its refs with the
 * requests or settlements that came of it. The day's mark is deleted before each case, so that a
 * tour begun in one does not use up the first bonus of the next.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { isTourFinished } from './rules'
import { useDuckStoreTour } from './useDuckStoreTour'

const LAST_DAY = 'duck_store_tour_daily_checkin'
serveRounds()
beforeEach(() => void platform.storage.delete(LAST_DAY))
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
/**
 * Lists the daily_first flag of each start request in order, a refused one included.
 */
const starts = () =>
  platform.requests.filter(({ path }) => path === '/game/play/start').map(({ data }) => (data as { daily_first: number }).daily_first)

it("keeps the day's first bonus for a tour that begins, and gives it once", async () => {
  platform.api({ 'POST /game/play/start': fail(500, '', 500) })
  const { model: game } = await openModel(useDuckStoreTour)
  await game.play()
  expect([game.phase.value, game.isDailyDue.value, platform.storage.has(LAST_DAY)]).toEqual(['setup', true, false])
  platform.api({ 'POST /game/play/start': { session_id: 7, reward_rule: {} } })
  await game.play()
  expect([game.state.value.progress, game.isDailyDue.value]).toEqual([200, false])
  const { model: next } = await openModel(useDuckStoreTour)
  await next.play()
  // The refused start asked with 1 as well, because the day is marked after an answer and not
  // before; the third start finds the mark and sends 0.
  expect([next.state.value.progress, starts()]).toEqual([0, [1, 1, 0]])
})

it('rolls, walks cell by cell, and takes no second roll meanwhile', async () => {
  const { model: game } = await openModel(useDuckStoreTour)
  await game.play()
  game.roll()
  game.roll()
  // One millisecond short of ROLL_MS. At 600 the first cell is taken at once, without a step's
  // delay.
  await pass(599)
  expect([game.isRolling.value, game.cell.value]).toEqual([true, 0])
  await pass(1)
  expect([game.isRolling.value, game.cell.value, game.state.value.roll_serial]).toEqual([false, 1, 1])
  await pass(1500)
  expect([game.cell.value, game.isMoving.value]).toEqual([game.state.value.position, false])
})

it('ends the move of a page that is hidden, and settles once when it is left', async () => {
  const { page, model: game } = await openModel(useDuckStoreTour)
  await game.play()
  game.roll()
  await callHook(page, 'hide')
  expect([game.phase.value, game.state.value.roll_serial, game.cell.value]).toEqual(['paused', 1, game.state.value.position])
  game.resume()
  game.roll()
  page.unmount()
  // The second roll was still pending when the page was left, so the settlement counts one roll,
  // and the time that passes adds no other.
  await pass(5000)
  expect(settled()).toMatchObject([{ result: 'draw', roll_count: 1, mode: 'pve' }])
})

it('settles a whole tour with what it brought', async () => {
  const { model: game } = await openModel(useDuckStoreTour)
  await game.play()
  while (!isTourFinished(game.state.value)) {
    // Enough for the walk of the previous roll to end, since roll does nothing while the duck
    // moves.
    await pass(2700)
    game.roll()
    await pass(600)
  }
  // Back during the last move: nothing is left to give up.
  expect([await game.mayLeave(), game.phase.value, platform.calls('showModal')]).toEqual([false, 'over', []])
  await pass()
  const { score, grade } = game.result.value!
  expect(settled()).toMatchObject([
    { score, normal_turns: game.state.value.completed_turns, idempotency_key: expect.stringMatching(/^duck_store_tour:\d+$/) },
  ])
  expect(grade).toMatch(/[SABC]/)
  void game.play()
  expect([game.phase.value, game.state.value.roll_serial]).toEqual(['setup', 0])
})
