import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { connectFour } from '@/game-kit/rules/connect-four'
import { useBoardGame } from './useBoardGame'

const settled = () =>
  platform.requests.filter(({ path }) => path === '/game/play/finish').map(({ data }) => data as Record<string, unknown>)
const drop = (col: number) => ({ row: 0, col })

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('a.b.c', { id: 7 })
  platform.api({ 'POST /game/play/start': { session_id: 1 }, 'POST /game/play/finish': { reward_points: 0 } })
})
afterEach(() => void vi.useRealTimers())

/** The computer always plays the last column. */
const open = async () => {
  const { model } = await openModel(() =>
    useBoardGame('connect_four', {
      rules: connectFour,
      first: () => '',
      think: () => drop(6),
      undoes: ({ moves }, mode, isThinking) => (isThinking ? 0 : Math.min(moves.length, mode === 'friend' ? 1 : 2)),
      scoreOf: ({ position, result }) => position.moves.length + (result === 'win' ? 100 : 0),
    }),
  )
  return model
}
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

it('takes turns with the computer, and settles a round once', async () => {
  const game = await open()
  await game.play()
  for (const col of [0, 1]) {
    game.place(drop(col))
    // While it thinks, nobody else moves, and nothing is taken back.
    game.place(drop(5))
    await pass(0)
    game.undo()
    expect(game.position.value.turn).toBe(2)
    await pass(500)
  }
  game.undo()
  expect(game.position.value.moves.map(({ col }) => col)).toEqual([0, 6])
  for (const col of [1, 2, 3]) {
    game.place(drop(col))
    await pass(500)
  }
  expect([game.phase.value, game.ended.value]).toEqual(['over', { result: 'win', score: 107, isLate: false }])
  await pass(900_000)
  expect(settled()).toHaveLength(1)
  expect(settled()[0]).toMatchObject({ result: 'win', mode: 'pve', event_count: 7, score: 107, moves: { 1: { player: 'ai', col: 6 } } })
})

it('lets two friends hand the phone over, and settles a round that begins again', async () => {
  const game = await open()
  game.mode.value = 'friend'
  await game.play()
  game.place(drop(0))
  game.place(drop(1))
  expect(game.position.value.moves).toHaveLength(1)
  await pass(400)
  game.place(drop(1))
  await pass(400)
  game.undo()
  expect(game.position.value).toMatchObject({ turn: 2, moves: { length: 1 } })
  await game.play()
  expect([settled().map(({ result }) => result), game.position.value.moves]).toEqual([['restart'], []])
  await pass(900_000)
  expect(game.ended.value?.result).toBe('timeout')
})
