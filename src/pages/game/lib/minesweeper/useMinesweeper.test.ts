/*
 * Plays one round through the model alone, from a hint asked too early to a mine, and compares
 * what is sent at the end.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useMinesweeper } from './useMinesweeper'

serveRounds()

it('opens, flags and hints, and loses by a mine', async () => {
  const { model: game } = await openModel(useMinesweeper)
  await game.play()
  game.showHint()
  expect([game.notice.value?.key, game.aids.hints]).toEqual(['minesweeperPage.openFirst', 5])
  game.tap(0)
  const { opened, cells } = game.state.value
  const mine = cells.findIndex(({ isMine }) => isMine)

  game.hold(mine)
  // The finger is still there.
  game.tap(mine)
  expect(game.state.value.flags).toBe(1)
  // Longer than the 420 ms in which a tap after a hold is ignored.
  vi.advanceTimersByTime(500)
  game.changeMode()
  game.tap(mine)
  expect(game.state.value.flags).toBe(0)
  game.changeMode()
  game.showHint()
  expect([game.aids.hints, game.state.value.opened > opened]).toEqual([4, true])

  game.tap(mine)
  await flushPromises()
  // Five moves: first cell, flag on, flag off, hint, mine. The ignored tap and the changes of mode
  // count for nothing.
  expect(settled()).toMatchObject([
    { result: 'lose', reason: 'mine', hints_used: 1, moves: 5, event_count: 5, flags_placed: 0, revealed_cells: game.state.value.opened },
  ])
})
