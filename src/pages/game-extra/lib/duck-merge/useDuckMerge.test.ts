/*
 * Runs the model of the game against served answers, to see what price it shows before and after a
 * start and which rounds it settles. Rounds are ended by hand, without playing them.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useDuckMerge } from './useDuckMerge'

serveRounds()

it('knows what the next round costs, and settles a full pool, but none that is left', async () => {
  // Every start uses one up: the first answers session 3 - 2 = 1, the second 2, and the list then
  // tells 0.
  let free_left = 2
  platform.api({
    'GET /game/tasks': () => ({ list: [{ points_cost: 10, free_left }] }),
    'POST /game/play/start': () => ({ session_id: 3 - free_left--, reward_rule: {} }),
  })
  const { page, model: game } = await openModel(useDuckMerge)
  void game.open()
  await flushPromises()
  expect(game.price.value).toEqual({ cost: 0, later: 10, free: 2 })

  await game.play()
  Object.assign(game.state.round, { score: 186, highestTier: 5 })
  game.end('lose')
  await flushPromises()
  // No step was played, so all 90 seconds are left and the duration is 0.
  expect(settled()).toMatchObject([{ session_id: 1, result: 'lose', score: 186, highest_tier: 5, duration: 0 }])

  await game.play()
  page.unmount()
  await flushPromises()
  // The starts told no `free_left`, so this price comes from the list, read again.
  expect([settled().length, game.price.value]).toEqual([1, { cost: 10, later: 10, free: 0 }])
})

it('finds its price among other games, and the free rounds in the answer to a start', async () => {
  platform.api({
    'GET /game/tasks': [
      { game_type: 'quiz', cost: 3 },
      { game_type: 'duck_merge', cost: 10 },
    ],
    'POST /game/play/start': { session_id: 1, free_left: 0 },
  })
  const { model: game } = await openModel(useDuckMerge)
  void game.open()
  await flushPromises()
  // The list names no free rounds, so the usual 2 stand in until a start tells 0.
  expect(game.price.value).toEqual({ cost: 0, later: 10, free: 2 })
  await game.play()
  expect(game.price.value).toEqual({ cost: 10, later: 10, free: 0 })
})
