import { expect, it } from 'vitest'
import { seededRandom, type Random } from '@/game-kit/rules/random'
import { chooseMove, evaluate, hintMove, WON } from './computer'
import { CHESS_LEVELS } from './levels'
import { BLACK, boardFrom, COLS, isInCheck, movesOf, play, reachOf, RED, ROWS, type Board, type Move } from './rules'

/** From pieces with their points, such as "rK94 bK04". */
function boardOf(pieces: string): Board {
  const rows = Array.from({ length: ROWS }, () => Array<string>(COLS).fill('.'))
  for (const piece of pieces.split(' ')) rows[Number(piece[2])]![Number(piece[3])] = piece.slice(0, 2)
  return boardFrom(rows.map((row) => row.join(' ')))
}
const at = (point: string) => Number(point[0]) * COLS + Number(point[1])
const say = (points: number[]) => points.map((point) => `${Math.floor(point / COLS)}${point % COLS}`).join(' ')

it.each([
  ['kings see each other through a free column', 'rK94 bK04', '94', '84 93 95 04'],
  ['and not past a piece', 'rK94 bK04 rP54', '94', '84 93 95'],
  ['a king stays in its palace', 'rK75 bK03', '75', '85 74'],
  ['an advisor, too', 'rA93', '93', '84'],
  ['an elephant stays on its bank', 'bE42', '42', '20 24'],
  ['and does not pass a piece', 'rE72 rP61 bP83', '72', '54 90'],
  ['a horse is held by any piece at its side', 'rH44 bP34 rP43', '44', '63 65 36 56'],
  ['a cannon jumps over one piece to take the next', 'rC94 rP84 bA54 bK04 bR91 rH92', '94', '54 93 95 96 97 98 91'],
  ['only if it is the other side’s', 'rC90 rP91 rP92 bR93 rP80', '90', ''],
  ['a pawn goes forward', 'rP64', '64', '54'],
  ['across the river also sideways', 'rP44 bR43', '44', '34 43 45'],
  ['and on the last row only so', 'bP90', '90', '91'],
])('%s', (_, pieces, from, reach) => {
  expect(
    say(reachOf(boardOf(pieces), at(from)))
      .split(' ')
      .sort(),
  ).toEqual(reach.split(' ').sort())
})

it('forbids moves that leave one’s own king attacked, and takes the game from whoever has none', async () => {
  const pinned = boardOf('rK94 rR54 bR24 bK03')
  expect(say(movesOf(pinned, RED).flatMap(({ from, to }) => (from === at('54') ? [to] : [])))).toBe('44 34 24 64 74 84')
  // The elephant that steps aside gives the cannon its screen.
  expect(movesOf(boardOf('rK94 rE92 bC54 bK03'), RED)).not.toContainEqual({ from: at('92'), to: at('74') })

  const mated = boardOf('bK04 rR00 rR11 rK95')
  const starved = boardOf('bK03 rR14 rK95 rP24')
  for (const board of [mated, starved])
    expect([movesOf(board, BLACK), evaluate(board, BLACK), evaluate(board, RED)]).toEqual([[], -WON, WON])
  expect([isInCheck(mated, BLACK), isInCheck(starved, BLACK), isInCheck(boardOf('rK94'), BLACK)]).toEqual([true, false, true])
  expect(await chooseMove(mated)).toBeUndefined()
})

it('finds the same moves and checks by its short ways as by trying everything', () => {
  const random = seededRandom(7, 1)
  const pieces = 'rK bK rA rE rH rH rR rC rC rP rP bA bE bH bH bR bC bC bP bP'.split(' ')
  for (let tries = 0; tries < 400; tries++) {
    // Kings stand in their palaces, all else anywhere.
    const points = pieces.map((piece, i) => {
      const row = Math.floor(random() * ROWS)
      return `${piece}${i > 1 ? row : (row % 3) + (i ? 0 : 7)}${i > 1 ? Math.floor(random() * COLS) : 3 + Math.floor(random() * 3)}`
    })
    const board = boardOf([...points.slice(2), points[0], points[1]].join(' '))
    const all = (side: number) =>
      board.flatMap((piece, from) => (piece && (piece & 8) === side ? reachOf(board, from).map((to) => ({ from, to })) : []))
    for (const side of [RED, BLACK] as const) {
      const isAttacked = (now: Board) =>
        now.some((piece, from) => piece && (piece & 8) !== side && reachOf(now, from).includes(now.indexOf(side + 1)))
      expect(isInCheck(board, side)).toBe(isAttacked(board))
      expect(movesOf(board, side)).toEqual(all(side).filter((move) => !isAttacked(play(board, move))))
    }
  }
})

type Player = (board: Board, random: Random) => Move | Promise<Move>
/** How many moves red needs, or nothing if it does not win. */
async function playOut(level: string, red: Player, random: Random, most: number): Promise<number | undefined> {
  let board = CHESS_LEVELS.find(({ id }) => id === level)!.endgame.board
  for (let made = 0; made < 2 * most; made++) {
    const side = made % 2 ? BLACK : RED
    const legal = movesOf(board, side)
    if (!legal.length) return side === BLACK ? (made + 1) / 2 : undefined
    const move = side === RED ? await red(board, random) : (await chooseMove(board, BLACK, level, () => 0.5))!
    expect(legal).toContainEqual({ from: move.from, to: move.to })
    board = play(board, move)
  }
  return undefined
}

it.each(CHESS_LEVELS.map(({ id }) => id))('can be won by following hints: %s', async (level) => {
  expect(await playOut(level, async (board) => (await hintMove(board, RED, level))!, Math.random, 6)).toBeGreaterThan(2)
})

/** Thinks of a few answers to each move, and sometimes of none. */
const beginner: Player = (board, random) => {
  const worth = (move: Move) => {
    const next = play(board, move)
    const answers = movesOf(next, BLACK)
    if (!answers.length) return Infinity
    const seen = Array.from({ length: 5 }, () => answers[Math.floor(random() * answers.length)]!)
    return Math.min(...seen.map((answer) => evaluate(play(next, answer), RED))) + 60 * random()
  }
  const moves = movesOf(board, RED)
  if (random() < 0.1) return moves[Math.floor(random() * moves.length)]!
  return moves.map((move) => ({ ...move, worth: worth(move) })).sort((one, other) => other.worth - one.worth)[0]!
}

it('gives a beginner a chance, and less of it on each level', async () => {
  const wins: number[] = []
  for (const { id } of CHESS_LEVELS) {
    let won = 0
    for (let seed = 1; seed <= 15; seed++) won += (await playOut(id, beginner, seededRandom(seed, 1), 24)) ? 1 : 0
    wins.push(won)
  }
  expect(wins[0]).toBeGreaterThan(7)
  expect([...new Set(wins)].sort((one, other) => other - one)).toEqual(wins)
})
