import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useWaterSort } from './useWaterSort'

it('goes on to the next difficulty after a win', async () => {
  saveSession('token', {})
  platform.api({ 'POST /game/play/start': { session_id: 1, reward_rule: {} }, 'POST /game/play/finish': { reward_points: 1 } })
  const { model: game } = await openModel(useWaterSort)
  await game.play()
  for (const { from, to } of game.puzzle.value.solution) {
    game.tap(from)
    game.tap(to)
  }
  await flushPromises()
  expect(game.phase.value).toBe('over')
  await game.next()
  await flushPromises()
  expect([game.phase.value, game.puzzle.value.difficulty, game.moves.value]).toEqual(['playing', 'medium', 0])
})
