import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { connectFour } from '@/game-kit/rules/connect-four'
import { gomoku } from '@/game-kit/rules/gomoku'
import { reversi } from '@/game-kit/rules/reversi'
import type { BoardRules, Position } from '@/game-kit/rules/board'
import { saveSession } from '@/utils/auth'
import { useOnlineBoardRoom } from './useOnlineBoardRoom'

const API = '/game/room'

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('a.b.c', { id: 7 })
})
afterEach(() => void vi.useRealTimers())

/** A member who was found by a quick match, on the second seat unless the answer names another. */
async function sit<P extends Position>(rules: BoardRules<P>, state: object, match: object = {}) {
  platform.api({ [`POST ${API}/match`]: { matched: true, room_id: 5, ...match }, [`GET ${API}`]: state, [`POST ${API}/leave`]: null })
  const { model } = await openModel(() =>
    useOnlineBoardRoom('board', { rules, wish: () => ({ board_size: 9 }), first: () => '', alone() {} }),
  )
  model.match()
  await flushPromises()
  return model
}
const dropped = (cols: number[]) =>
  cols.map((col, i) => ({ seq: String(i + 1), row: '0', col: String(col), player: i % 2 ? 'white' : 'black' }))

it('tells the end that only the rules know, from moves that come as text', async () => {
  const won = { status: 1, moves: dropped([0, 1, 0, 1, 0, 1, 0]) }
  expect((await sit(connectFour, won)).outcome.value?.mine).toBe('lose')
  expect((await sit(connectFour, won, { player: 'black' })).outcome.value?.mine).toBe('win')
})

it('takes the last move that is named beside the list', async () => {
  const model = await sit(connectFour, { status: 1, moves: dropped([3]), seq: 2, row: 0, col: 4, player: 'white' })
  expect(model.position.value.moves.map(({ col, side }) => [col, side])).toEqual([
    [3, 1],
    [4, 2],
  ])
})

it('keeps seat and code where later answers leave them empty, and asks for what follows the last move', async () => {
  const state = { room_id: 0, room_code: '', my_player: '', status: 1, seq: 1, row: 0, col: 4, player: 'black' }
  const model = await sit(connectFour, state, { room_code: 'K7', my_player: '', player: 'white' })
  expect(model.room.value).toMatchObject({ room_id: 5, room_code: 'K7', my_player: 'white' })
  await vi.advanceTimersByTimeAsync(1000)
  expect(platform.requests.at(-1)).toMatchObject({ data: { room_id: 5, last_seq: 1 } })
})

it('believes the grid of a server in gomoku alone', async () => {
  const grid = Array.from({ length: 15 }, (_, row) => Array.from({ length: 15 }, (_, col) => (row || col ? 'empty' : 'black')))
  const { cells, rows, turn } = (await sit(gomoku, { status: 1, turn: 'white', board_state: { grid } })).position.value
  expect([cells.reduce((sum, side) => sum + side), cells[0], rows, turn]).toEqual([1, 1, 15, 2])
  const other = await sit(reversi, { status: 1, turn: 'black', board_state: { grid } })
  expect([other.position.value.cells.length, other.isMyTurn.value]).toEqual([64, false])
})

it('has lost a game that the server ended without a word about who won', async () => {
  const model = await sit(reversi, { status: 2, moves: [{ seq: 1, row: 2, col: 3, player: 'black' }] })
  expect([model.outcome.value?.mine, model.position.value.winner]).toEqual(['lose', undefined])
})
