/*
 * Plays a short tank round through the model, with the server's side replaced by helpers, and
 * checks steering, the scan and what is settled on a restart.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useMiniTank } from './useMiniTank'

serveRounds()

it('fires at once for the quickest tap, follows the newest arrow, and settles a round before the next one', async () => {
  const { model: game } = await openModel(useMiniTank)
  const play = await seat(game)
  await game.play()
  const { round } = game.state
  // Pressed and let go before any step runs, so the one shot counted below must come from
  // `onPress`.
  game.keys.hold(1, ['fire'])
  game.keys.hold(1, [])
  game.keys.hold(2, ['up'])
  game.keys.hold(2, ['up', 'left'])
  play(0.1)
  expect([round.shotsFired, round.player.direction]).toEqual([1, 'left'])
  game.scan()
  expect(game.notice.value?.key).toMatch(/^miniTankPage/)

  await game.play()
  await flushPromises()
  expect(game.state.round).not.toBe(round)
  expect(settled()).toMatchObject([{ result: 'restart', reason: 'restart', enemies_destroyed: 0, lives_left: 4 }])
})
