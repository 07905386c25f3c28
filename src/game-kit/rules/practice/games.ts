/** The rules of the three practice games, and how their computer players err. */
import { isBomb } from './plays'
import type { PracticeRound, PracticeRules } from './round'

const sideOnTable = ({ sides }: PracticeRules, { top, turn }: PracticeRound) =>
  top && top.seat !== turn && sides[top.seat] === sides[turn] ? top.seat : undefined

/** One against two. The farmers spare each other. */
export const DOUDIZHU: PracticeRules = {
  sizes: {
    single: [1, 1],
    pair: [2, 2],
    triple: [3, 3],
    triple_single: [4, 4],
    triple_pair: [5, 5],
    straight: [5, 12],
    pair_straight: [6, 20],
    airplane: [6, 20],
    bomb: [4, 4],
    rocket: [2, 2],
  },
  sides: [0, 1, 1],
  outs: 1,
  choose(plays, round, level) {
    if (sideOnTable(DOUDIZHU, round) !== undefined) return undefined
    return level === 'easy' ? plays[(round.history.length + round.turn) % Math.min(3, plays.length)] : plays[0]
  },
}

/** Each for themselves. The computer passes now and then, and keeps its bombs while it holds many cards. */
const PASSES_EACH: Record<string, number> = { easy: 4, normal: 7, hard: 13 }
export const PAODEKUAI: PracticeRules = {
  sizes: {
    single: [1, 1],
    pair: [2, 2],
    triple: [3, 3],
    triple_single: [4, 4],
    triple_pair: [5, 5],
    straight: [5, 12],
    pair_straight: [6, 16],
    airplane: [6, 16],
    bomb: [4, 4],
  },
  sides: [0, 1, 2],
  outs: 1,
  choose(plays, { top, turn, hands, history }, level) {
    const cardsHeld = hands[turn]!.length
    const isAsleep = (history.length + 7 * turn + 3 * cardsHeld) % (PASSES_EACH[level] ?? Infinity) === 0
    return top && (isAsleep || (plays.every(isBomb) && cardsHeld > 4)) ? undefined : plays[0]
  },
}

/** Two against two. A partner's play stands, unless a rival is nearly out. */
export const GUANDAN: PracticeRules = {
  sizes: {
    single: [1, 1],
    pair: [2, 2],
    triple: [3, 3],
    triple_pair: [5, 5],
    straight: [5, 5],
    pair_straight: [6, 6],
    bomb: [4, 8],
    joker_bomb: [4, 4],
  },
  sides: [0, 1, 0, 1],
  outs: 2,
  choose(plays, round, level) {
    const { hands, turn, history } = round
    const isRivalClose = hands.some(({ length }, seat) => GUANDAN.sides[seat] !== GUANDAN.sides[turn] && length > 0 && length <= 2)
    if (sideOnTable(GUANDAN, round) !== undefined && !isRivalClose) return undefined
    return level === 'easy' ? plays[(history.length + turn) % plays.length] : plays[0]
  },
}
