import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useNumberSlide } from './useNumberSlide'

const open = () => openModel(useNumberSlide)
/** The free cell goes there and back: two moves, and the tray is as before. */
function moveTwice(game: ReturnType<typeof useNumberSlide>) {
  const free = game.state.value.board.flat().indexOf(0)
  game.tap(free % 3 ? free - 1 : free + 1)
  game.tap(free)
}

serveRounds()

it('rests while its page is hidden, until the member goes on', async () => {
  const { page, model: game } = await open()
  await game.play()
  await vi.advanceTimersByTimeAsync(20_000)
  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(60_000)
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(60_000)
  expect([game.phase.value, game.secondsLeft.value]).toEqual(['paused', 160])
  moveTwice(game)
  expect(game.state.value.moves).toBe(0)
  game.resume()
  moveTwice(game)
  await vi.advanceTimersByTimeAsync(160_000)
  expect([game.phase.value, game.state.value.moves]).toEqual(['over', 2])
  expect(settled()).toMatchObject([{ result: 'timeout', duration_seconds: 180, moves: 2 }])
})

it('settles each round once: given up for the next one, or left', async () => {
  const { page, model: game } = await open()
  await game.play()
  moveTwice(game)
  const { board } = game.state.value
  await game.play()
  await flushPromises()
  expect([game.phase.value, game.state.value.moves, game.aids.undos]).toEqual(['playing', 0, 8])
  expect(game.state.value.board).not.toEqual(board)
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { session_id: 1, result: 'cancelled', moves: 2 },
    { session_id: 2, result: 'cancelled', moves: 0 },
  ])
})

it('leaves the finished board and its card where they are when another round is refused', async () => {
  const { model: game } = await open()
  await game.play()
  await vi.advanceTimersByTimeAsync(180_000)
  const finished = game.state.value
  platform.api({ 'POST /game/play/start': () => Promise.reject(new Error('no')) })
  await game.play()
  moveTwice(game)
  expect([game.phase.value, game.state.value === finished]).toEqual(['over', true])
})

it('spends hints and steps back only where there is something to show or to take back, and tells the server of them', async () => {
  const { model: game } = await open()
  await game.play()
  const { board } = game.state.value
  game.undo()
  expect([game.notice.value?.key, game.aids.undos]).toEqual(['gameKit.nothingToUndo', 8])
  game.showHint()
  game.tap(game.hint.value!.index)
  expect(game.hint.value).toBeUndefined()
  game.undo()
  expect(game.state.value.board).toEqual(board)
  while (game.aids.hints) {
    const { hints } = game.aids
    game.showHint()
    game.showHint()
    expect(game.aids.hints).toBe(hints - 1)
    await vi.advanceTimersByTimeAsync(3000)
  }
  game.showHint()
  expect(game.notice.value?.key).toBe('gameKit.noHints')
  await vi.advanceTimersByTimeAsync(180_000)
  expect(settled()).toMatchObject([{ result: 'timeout', moves: 0, hints_used: 5, undos_used: 1 }])
})
