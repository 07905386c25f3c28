/*
 * Runs the relay's hook against a stubbed server, from the figures that choose the first leg to
 * the rounds that are settled.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { useReunionRelay } from './useReunionRelay'

serveRounds()

it('begins at the leg that comes next, and goes on only after a won one', async () => {
  platform.api({ 'GET /game/stats': { round: 2, my_score: 120, team_score: 170, members: 9, target_score: 700 } })
  const { model: game } = await openModel(useReunionRelay)
  await flushPromises()
  expect([game.stage.value, game.standing.value.teamScore, game.seen.value.targetScore]).toEqual([2, 170, 700])

  await game.play()
  game.end('lose')
  await game.next()
  expect(game.state.stage).toBe(2)
  // One boost makes 680 + 30, and passing 500 points of one's own brings a partner with 50 more:
  // 760 is over the 700 asked.
  Object.assign(game.state, { myScore: 480, teamScore: 680 })
  game.keys.hold(1, ['boost'])
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'lose' }, { result: 'win', score: 510, event_count: 3, stage: 2 }])
  await game.next()
  expect([game.state.stage, game.state.targetScore]).toEqual([3, 900])
})

it('runs no leg again for whoever starts before the figures have come, or logs in from the page', async () => {
  platform.api({ 'GET /game/stats': { round: 3 } })
  const { model: game } = await openModel(useReunionRelay)
  // The promises are not flushed before this, so `play` itself has to wait for the figures.
  await game.play()
  expect(game.state.stage).toBe(3)

  clearSession()
  const visit = await openModel(useReunionRelay)
  await flushPromises()
  expect(visit.model.stage.value).toBe(1)
  saveSession('token', { id: 7 })
  // Showing the page asks for the figures again; without a session the stage had stayed at 1.
  await callHook(visit.page, 'show')
  await flushPromises()
  expect(visit.model.stage.value).toBe(3)
})
