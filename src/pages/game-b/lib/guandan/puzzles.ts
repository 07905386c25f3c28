/** Small positions to practise on: beat what lies there, or be out before a rival is. Seats 1, 2 and 3 hold the other hands. */
import { parseCards } from '@/game-kit/rules/guandan/cards'
import type { PlayType } from '@/game-kit/rules/guandan/plays'
import { createRound, type GuandanRound } from '@/game-kit/rules/guandan/round'

export interface GuandanPuzzle {
  id: string
  /** Lay one play on what lies there, or all cards before a rival does: in "block" one is nearly out. */
  goal: 'beat' | 'finish' | 'block'
  /** It can be done in so many plays. */
  target: number
  hands: string[]
  /** What seat 3 has laid. */
  top?: string
  /** What the solution of a "beat" is; other plays that beat it count as well. */
  answer?: PlayType
}

/** Each with the level rank 2, so that the two of hearts is wild. */
export const PUZZLE_LEVEL = '2'

const beat = (id: string, answer: PlayType | undefined, top: string, ...hands: string[]): GuandanPuzzle => ({
  id,
  goal: 'beat',
  target: 1,
  hands,
  top,
  answer,
})
const finish = (id: string, target: number, ...hands: string[]): GuandanPuzzle => ({ id, goal: 'finish', target, hands })
const block = (id: string, target: number, ...hands: string[]): GuandanPuzzle => ({ id, goal: 'block', target, hands })

export const PUZZLES: readonly GuandanPuzzle[] = [
  beat('P01', undefined, 'S-K', 'S-A H-4 C-7', 'H-9 C-2', 'D-5 S-8', 'H-6 D-K'),
  beat('P02', 'pair', 'S-Q H-Q', 'S-K H-K C-3 D-3', 'H-9 C-2', 'D-5 S-8', 'C-4 D-6'),
  beat('P03', 'triple', 'S-8 H-8 C-8', 'S-9 H-9 C-9 D-3 S-3', 'H-4 C-J', 'D-5 S-7', 'C-2 D-6'),
  beat('P04', 'full_house', 'S-5 H-5 C-5 D-3 S-3', 'S-9 H-9 C-9 D-4 S-4', 'H-6 C-J', 'D-8 S-10', 'C-2 D-7'),
  beat('P05', 'straight', 'S-3 H-4 C-5 D-6 S-7', 'S-4 H-5 C-6 D-7 S-8', 'H-9 C-J', 'D-10 S-Q', 'C-2 D-A'),
  beat('P06', 'pair_run', 'S-3 H-3 C-4 D-4', 'S-5 H-5 C-6 D-6', 'H-9 C-J', 'D-10 S-Q', 'C-2 D-8'),
  beat('P07', 'triple_run', 'S-5 H-5 C-5 D-6 S-6 H-6', 'S-7 H-7 C-7 D-8 S-8 H-8', 'H-9 C-J', 'D-10 S-Q', 'C-2 D-4'),
  beat('P08', 'bomb', 'S-K H-K C-K', 'S-5 H-5 C-5 D-5 D-3 S-3', 'H-9 C-J', 'D-10 S-Q', 'C-2 D-4'),
  beat('P09', 'straight_flush', 'S-9 H-9 C-9 D-9', 'S-5 S-6 S-7 S-8 S-9', 'H-4 C-J', 'D-10 S-Q', 'C-2 D-3'),
  beat('P10', 'joker_bomb', 'S-8 H-8 C-8 D-8 S-8 H-8', 'X-BJ X-BJ X-RJ X-RJ', 'H-4 C-J', 'D-10 S-Q', 'C-2 D-3'),
  beat('P11', 'pair', 'S-J H-J', 'H-2 S-K C-4 D-4', 'H-9 C-6', 'D-5 S-7', 'C-3 D-8'),
  beat('P12', 'straight', 'S-3 H-4 C-5 D-6 S-7', 'H-2 S-5 H-6 S-7 S-8', 'H-9 C-J', 'D-10 S-Q', 'C-2 D-4'),
  beat('P13', 'bomb', 'S-5 S-6 S-7 S-8 S-9', 'H-7 C-7 D-7 H-7 C-7 D-7', 'H-4 C-J', 'D-10 S-Q', 'C-2 D-3'),
  finish('P14', 1, 'S-K H-K', 'S-3 H-5 C-7', 'D-4 S-9 H-J', 'C-2 D-8 H-Q'),
  finish('P15', 1, 'S-9 H-9 C-9', 'S-3 H-5 C-7', 'D-4 S-J H-Q', 'C-2 D-8 H-K'),
  finish('P16', 1, 'S-3 H-3 C-3 D-3', 'S-5 H-7 C-9', 'D-4 S-J H-Q', 'C-2 D-8 H-K'),
  finish('P17', 1, 'S-5 H-6 C-7 D-8 S-9', 'S-3 H-J C-Q', 'D-4 S-K H-10', 'C-2 D-J H-4'),
  finish('P18', 1, 'S-6 H-6 C-6 D-7 S-7 H-7', 'S-3 H-J C-Q', 'D-4 S-K H-10', 'C-2 D-J H-4'),
  finish('P19', 1, 'S-9 H-9 C-10 D-10 S-J H-J', 'S-3 H-Q C-K', 'D-4 S-K H-8', 'C-2 D-Q H-4'),
  finish('P20', 2, 'S-9 H-9 C-9 S-3 H-3 S-K H-K', 'S-7 H-J C-Q', 'D-4 S-8 H-10', 'C-2 D-6 H-5'),
  finish('P21', 1, 'H-2 S-A', 'S-3 H-J C-Q', 'D-4 S-8 H-10', 'C-2 D-6 H-5'),
  finish('P22', 2, 'S-3 H-4 C-5 D-6 S-7 D-A', 'S-9 H-J C-Q', 'D-8 S-10 H-K', 'C-2 D-J H-8'),
  block('P23', 2, 'S-3 H-3 C-4 D-4', 'S-K', 'D-5 H-6 C-7 S-8', 'H-9 D-10 C-J'),
  block('P24', 2, 'S-3 H-3 C-3 S-4 H-4', 'S-K H-K', 'D-5 H-6 C-7 S-8', 'H-9 D-10 C-J'),
]

export const puzzleById = (id: string): GuandanPuzzle => PUZZLES.find((puzzle) => puzzle.id === id) ?? PUZZLES[0]!

/** The member is to act, whoever has laid the last play. */
export const openPuzzle = (puzzle: GuandanPuzzle): GuandanRound =>
  createRound({
    levelRank: PUZZLE_LEVEL,
    hands: puzzle.hands.map(parseCards),
    starter: 0,
    ...(puzzle.top && { top: { seat: 3, cards: parseCards(puzzle.top) } }),
  })

const ownPlays = ({ plays }: GuandanRound): number => plays.filter(({ seat }) => seat === 0).length
const isOut = ({ hands }: GuandanRound, seat: number): boolean => !hands[seat]!.length

/** Whether it is done, has failed, or goes on. */
export function judgePuzzle(round: GuandanRound, { goal }: GuandanPuzzle): boolean | undefined {
  if (goal === 'beat' ? ownPlays(round) : isOut(round, 0)) return true
  return round.phase === 'over' || isOut(round, 1) || isOut(round, 3) ? false : undefined
}

/** One more play than needed costs a star, any further one another. */
export function ratePuzzle({ target }: GuandanPuzzle, round: GuandanRound) {
  const plays = Math.max(1, ownPlays(round))
  const stars = plays <= target ? 3 : plays === target + 1 ? 2 : 1
  return { plays, stars, score: 50 + 40 * stars }
}

/** What the server is told of a puzzle that is over. */
export function puzzleSettlement(puzzle: GuandanPuzzle, round: GuandanRound, solved: boolean, seconds: number) {
  const { stars, score } = ratePuzzle(puzzle, round)
  return {
    score: solved ? score : 0,
    result: solved ? 'win' : 'lose',
    event_count: ownPlays(round),
    duration_seconds: seconds,
    mode: 'pve',
    problem_id: puzzle.id,
    stars: solved ? stars : 0,
    target_plays: puzzle.target,
    level_rank: round.levelRank,
    wager: 0,
    player_settlement: false,
    cash_settlement: false,
  }
}
