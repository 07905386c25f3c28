import { expect, it } from 'vitest'
import { seededRandom, type Random } from '@/game-kit/rules/random'
import { darkChessActionScore, darkChessChooseAction } from './computer'
import { DARK_CHESS_KINDS, type Faction } from './levels'
import {
  cellAt,
  darkChessAllActions,
  darkChessApplyAction,
  darkChessCellActions,
  darkChessDeal,
  darkChessMaterial,
  type DarkChessAction,
  type DarkChessState,
} from './rules'

/** A board with only these pieces: red ones as on the pieces, in order of the cells; `#` lies face down. */
function boardOf(map: string, turn: Faction = 'red'): DarkChessState {
  const board = [...map.padEnd(32, '.')].map((label, i) => {
    for (const [rank, kind] of Object.entries(DARK_CHESS_KINDS))
      for (const faction of ['red', 'black'] as const)
        if (kind[faction] === label)
          return { id: `${faction}-${rank}-${i}`, faction, rank: Number(rank), revealed: true, label, value: kind.value }
    return label === '#' ? { id: `black-1-${i}`, faction: 'black' as const, rank: 1, revealed: false, label: '卒', value: 15 } : undefined
  })
  return { ...darkChessDeal('any'), board, turn }
}
const goals = (state: DarkChessState, row: number, col: number) =>
  darkChessCellActions(state, row, col).map((action) => (action.type === 'move' ? `${action.to.row}${action.to.col}` : 'reveal'))

it.each([
  ['a general takes no soldier', '帅卒', ['10']],
  ['a soldier takes the general', '兵将', ['10', '01']],
  ['a rank takes its like', '车車', ['10', '01']],
  ['and nothing above it', '马車', ['10']],
  ['nobody takes what lies face down', '帅#', ['10']],
  ['a cannon takes no neighbour', '炮卒', ['10']],
  ['a cannon jumps over one piece, face down too', '炮.#将', ['10', '01', '03']],
  ['a cannon jumps over no two', '炮##将', ['10']],
])('%s', (_, map, expected) => expect(goals(boardOf(map), 0, 0)).toEqual(expected))

it('deals all pieces face down, the same for the same seed, and lets either side turn them', () => {
  const deal = darkChessDeal('one')
  expect([deal, darkChessAllActions(deal, 'black').length]).toEqual([darkChessDeal('one'), 32])
  expect([darkChessMaterial(deal, 'red'), darkChessMaterial(deal, 'black')]).toEqual([645, 645])
  const next = darkChessApplyAction(deal, { type: 'reveal', row: 3, col: 1 })!
  expect([next.turn, next.moveCount, next.board[13]!.revealed, deal.board[13]!.revealed]).toEqual(['black', 1, true, false])
  expect(darkChessApplyAction(next, { type: 'reveal', row: 3, col: 1 })).toBeUndefined()
})

it('is won by the last piece taken, and by leaving the other side nothing to do', () => {
  const take = (from: number, to: number): DarkChessAction => ({
    type: 'move',
    from: cellAt(from),
    to: cellAt(to),
    capture: false,
    targetValue: 0,
  })
  expect(darkChessApplyAction(boardOf('车車'), take(0, 1))).toMatchObject({ over: true, winner: 'red', captured: { black: [{ rank: 4 }] } })
  // Black has a soldier in the corner, between two pieces that it can't take.
  expect(darkChessApplyAction(boardOf('卒车..相.车'), take(6, 5))).toMatchObject({ over: true, winner: 'red' })
  expect(darkChessApplyAction(boardOf('卒车..相.车'), take(0, 1))).toBeUndefined()
})

it('likes to turn pieces in the middle, and to take', () => {
  const deal = darkChessDeal('one')
  const score = (row: number, col: number) => darkChessActionScore(deal, { type: 'reveal', row, col }, 'red')
  expect(score(3, 1) - score(0, 0)).toBe(32)
  expect(darkChessChooseAction(boardOf('車兵..................#', 'black'), 'black', 'hard', () => 0.9)).toMatchObject({ capture: true })
})

type Player = (state: DarkChessState, random: Random) => DarkChessAction
const levelled =
  (level: string): Player =>
  (state, random) =>
    darkChessChooseAction(state, state.turn, level, random)!
/** Takes the best piece that it sees, mostly; otherwise turns one, or moves somewhere. */
const beginner: Player = (state, random) => {
  const actions = darkChessAllActions(state)
  const prey = actions.filter((one) => one.type === 'move' && one.capture).sort((a, b) => valueOf(b) - valueOf(a))[0]
  if (prey && random() < 0.85) return prey
  const reveals = actions.filter(({ type }) => type === 'reveal')
  const from = reveals.length ? reveals : actions
  return from[Math.floor(random() * from.length)]!
}
const valueOf = (action: DarkChessAction) => (action.type === 'move' ? action.targetValue : 0)

function shareOf(one: Player, other: Player, rounds = 40): number {
  let wins = 0
  for (let seed = 1; seed <= rounds; seed++) {
    const random = seededRandom(77 * seed, 1)
    const ownSide: Faction = seed % 2 ? 'red' : 'black'
    let state = darkChessDeal(seed)
    while (!state.over && state.moveCount < 120) {
      const next = darkChessApplyAction(state, (state.turn === ownSide ? one : other)(state, random))
      if (!next) throw new Error('An action that the rules forbid')
      state = next
    }
    const lead = darkChessMaterial(state, ownSide) - darkChessMaterial(state, ownSide === 'red' ? 'black' : 'red')
    wins += state.winner ? Number(state.winner === ownSide) : lead > 0 ? 1 : lead ? 0 : 0.5
  }
  return wins / rounds
}

it('plays whole rounds by the rules: a beginner has a chance, and each level is harder than the one before', () => {
  const easy = shareOf(levelled('easy'), beginner)
  expect(easy).toBeGreaterThan(0.35)
  expect(easy).toBeLessThan(0.65)
  expect(shareOf(levelled('normal'), levelled('easy'))).toBeGreaterThan(0.6)
  expect(shareOf(levelled('hard'), levelled('normal'))).toBeGreaterThan(0.55)
  expect(shareOf(levelled('expert'), levelled('hard'))).toBeGreaterThan(0.6)
})
