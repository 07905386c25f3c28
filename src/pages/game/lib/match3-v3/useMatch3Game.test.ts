import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { listValidSwaps } from '../match3/board'
import { findSwapHint } from './rules'
import { useMatch3Game } from './useMatch3Game'

async function open() {
  const { page, model: match } = await openModel(useMatch3Game)
  await match.play()
  return { page, match }
}

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', {})
  platform.api({ 'POST /game/play/start': { session_id: 41 }, 'POST /game/play/finish': { reward_points: 7 } })
})
afterEach(() => void vi.useRealTimers())

it('ends when the pieces rest, once, and takes no more taps then', async () => {
  const { page, match } = await open()
  const { table, game } = match
  const missed = { from: { row: 0, col: 0 }, to: { row: 0, col: 1 } }
  if (!listValidSwaps(table.board.value).some(({ from, to }) => !from.row && !from.col && !to.row)) {
    table.swap(missed)
    await vi.advanceTimersByTimeAsync(300)
    expect(game.value!.moves_remaining).toBe(20)
  }
  while (match.phase.value === 'playing') {
    const { from, to } = findSwapHint(table.board.value, game.value!.targets)!
    table.tap(from)
    table.tap(to)
    await vi.advanceTimersByTimeAsync(20_000)
  }
  const { moves_remaining, score } = game.value!
  table.swap(listValidSwaps(table.board.value)[0]!)
  match.shuffle()
  await vi.advanceTimersByTimeAsync(5000)
  page.unmount()
  expect(game.value).toMatchObject({ moves_remaining, score, shuffles_used: 0 })
  expect(settled()).toMatchObject([{ result: match.result.value!.won ? 'win' : 'lose', moves: 20 - moves_remaining }])
})

it('settles a round that is begun again, and one that is left, as given up', async () => {
  const { page, match } = await open()
  match.hint()
  match.hint()
  expect(match.game.value!.hints_used).toBe(1)
  await match.play()
  expect(match.game.value).toMatchObject({ hints_used: 0, moves_remaining: 20 })
  const { from, to } = listValidSwaps(match.table.board.value)[0]!
  match.table.swap({ from, to })
  page.unmount()
  await vi.advanceTimersByTimeAsync(100)
  expect(settled()).toMatchObject([
    { result: 'cancelled', score: 0, moves: 0 },
    { result: 'cancelled', moves: 1 },
  ])
})

it('is won by whoever leaves while the pieces of the last swap still fall', async () => {
  const { page, match } = await open()
  const { targets } = match.game.value!
  const swap = findSwapHint(match.table.board.value, targets)!
  match.game.value!.targets = targets.map((target) => ({ ...target, progress: target.count }))
  match.table.swap(swap)
  page.unmount()
  await vi.advanceTimersByTimeAsync(100)
  expect(settled()).toMatchObject([{ result: 'win', moves: 1 }])
})

it('lets a round that was given up end without a result, while its last pieces fall', async () => {
  const { match } = await open()
  match.game.value!.moves_remaining = 1
  match.table.swap(listValidSwaps(match.table.board.value)[0]!)
  platform.api({ 'POST /game/play/start': () => new Promise(() => {}) })
  void match.play()
  await vi.advanceTimersByTimeAsync(20_000)
  expect([match.result.value, settled()]).toMatchObject([undefined, [{ result: 'cancelled', moves: 20 }]])
})
