/**
 * Games in which members lay cards in turn. The server deals, by chance that nobody can foretell, and tells each seat its own
 * hand alone. A game brings its rules, in which cards go by their names:
 *   defineCardGame('doudizhu', { seats: 3, deal, handsOf, turnOf, topOf, step, outcome, rivalsOf })
 */
import { randomInt } from 'node:crypto'
import { ROOM_REFUSED } from '@/api/codes/game-room'
import type { CardAction, CardTable } from '@/api/modules/game-room'
import type { Random } from '@/game-kit/rules/random'
import { refuse } from '../refusal'
import { defineReferee } from './referee'

/** A seeded generator would give away all hands to whoever tries its seeds on their own. */
export const chance: Random = () => randomInt(2 ** 47) / 2 ** 47
export const drawSeat = (seats: number): number => randomInt(seats)

const TURN_SECONDS = 30
/** What the first number of a move means. With a play, the second has a bit for each place in the hand. */
const MOVES = { play: 1, pass: 2 }

interface CardGame<Round> {
  seats: number
  deal: () => Round
  /** Each from the highest card to the lowest. */
  handsOf: (round: Round) => string[][]
  turnOf: (round: Round) => number
  /** What is to be beaten. Whoever leads finds nothing. */
  topOf: (round: Round) => CardAction | undefined
  /** The round after a seat has laid these cards, or passed without any; nothing where the rules forbid it. */
  step: (round: Round, seat: number, cards: string[]) => Round | undefined
  /** Once it is over. */
  outcome: (round: Round) => { result: string; winners: number[] } | undefined
  /** Who wins when this seat gives up. */
  rivalsOf: (round: Round, seat: number) => number[]
  /** The side of a seat, where there are partners. */
  teamOf?: (seat: number) => number
  /** What else lies open on the table. */
  open?: (round: Round, seat: number) => object
}

interface Table<Round> {
  round: Round
  /** What each seat did last, the latest at the end. */
  history: CardAction[]
}

export function defineCardGame<Round>(code: string, game: CardGame<Round>): void {
  const { handsOf, turnOf, topOf, outcome } = game
  const tokens = Array.from({ length: game.seats }, (_, seat) => `s${seat + 1}`)
  const tokenOf = (seat: number) => tokens[seat] ?? ''

  function act({ round, history }: Table<Round>, seat: number, cards: string[]): Table<Round> | undefined {
    const next = game.step(round, seat, cards)
    const type = next && cards.length ? (topOf(next)?.type ?? '') : ''
    return next && { round: next, history: [...history.filter((action) => action.seat !== seat), { seat, cards, type }] }
  }

  defineReferee<Table<Round>, object>(code, {
    seats: () => tokens,
    begin: () => ({ round: game.deal(), history: [] }),
    turn: ({ round }) => tokenOf(turnOf(round)),
    seconds: () => TURN_SECONDS,

    play(table, token, { row, col }) {
      const seat = tokens.indexOf(token)
      const hand = handsOf(table.round)[seat]!
      const cards = hand.filter((_, place) => (col >> place) & 1)
      const isMeant = row === MOVES.play ? cards.length > 0 && col < 2 ** hand.length : row === MOVES.pass
      return (isMeant && act(table, seat, row === MOVES.pass ? [] : cards)) || refuse(ROOM_REFUSED.badMove, '这几张现在不能出')
    },

    /** It passes, or leads the lowest card. */
    overdue(table) {
      const seat = turnOf(table.round)
      return act(table, seat, topOf(table.round) ? [] : handsOf(table.round)[seat]!.slice(-1))
    },
    /** Whoever is out has played to the end: their partner plays on. */
    gaveUp(table, token) {
      const seat = tokens.indexOf(token)
      return handsOf(table.round)[seat]!.length ? { winners: game.rivalsOf(table.round, seat).map(tokenOf) } : { table }
    },
    outcome({ round }) {
      const end = outcome(round)
      return end && { ...end, winners: end.winners.map(tokenOf) }
    },

    show({ round, history }, token) {
      const [hands, top, ownSeat] = [handsOf(round), topOf(round), tokens.indexOf(token)]
      const isOver = !!outcome(round)
      const turn = isOver ? -1 : turnOf(round)
      const table: CardTable = {
        phase: isOver ? 'settled' : 'playing',
        my_hand: hands[ownSeat]!,
        my_seat: token,
        my_seat_index: ownSeat,
        seats: hands.map((hand, seat) => ({
          seat,
          token: tokenOf(seat),
          count: hand.length,
          ...(game.teamOf && { team: game.teamOf(seat) }),
        })),
        turn: tokenOf(turn),
        turn_seat: turn,
        previous_play: top ?? null,
        table_owner: top?.seat ?? -1,
        history,
        completed: isOver,
      }
      return { board_state: { ...table, ...game.open?.(round, ownSeat) } }
    },
  })
}
