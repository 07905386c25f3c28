import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useColorSort } from './useColorSort'

async function open() {
  const { page, model: game } = await openModel(useColorSort)
  const pour = (count: number) =>
    game.puzzle.value.solution.slice(0, count).forEach(({ from, to }) => {
      game.tap(from)
      game.tap(to)
    })
  return { page, game, pour }
}

beforeEach(() => {
  saveSession('token', {})
  platform.api({
    'POST /game/play/start': { session_id: 41, reward_rule: { mode: 'score', points_per_100_score: 1 } },
    'POST /game/play/finish': { reward_points: 8 },
  })
})

it('counts no pour that was taken back, and plays a sorted puzzle once more from its beginning', async () => {
  const { game, pour } = await open()
  game.tap(0)
  expect(game.table.value.selected).toBeUndefined()
  await game.play()
  pour(3)
  game.undo()
  game.undo()
  expect(game.moves.value).toBe(1)
  game.undo()
  const { puzzle } = game
  pour(Infinity)
  await flushPromises()
  const steps = puzzle.value.reference_steps
  expect(settled()).toMatchObject([{ result: 'win', score: 890, moves: steps, minimum_steps: steps, event_count: steps, hints_used: 0 }])
  game.undo()
  expect(game.moves.value).toBe(steps)

  const before = puzzle.value
  await game.play()
  expect([puzzle.value === before, game.table.value.bottles === before.bottles, game.moves.value]).toEqual([true, true, 0])
})

it('settles each round that is given up once, as cancelled', async () => {
  const { page, game, pour } = await open()
  await game.play()
  pour(2)
  const before = game.puzzle.value
  await game.next()
  expect(game.puzzle.value).not.toBe(before)
  pour(1)
  page.unmount()
  await vi.waitFor(() => expect(settled()).toHaveLength(2))
  expect(settled()).toMatchObject([
    { result: 'cancelled', score: 0, difficulty: 'easy', moves: 2, event_count: 2 },
    { result: 'cancelled', score: 0, difficulty: 'easy', moves: 1, event_count: 1 },
  ])
})
