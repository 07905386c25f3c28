/** Blackjack: what a round against the computer costs, and the tables at which members sit together. */
import { ROOM_REFUSED } from '@/api/codes/game-room'
import type { BlackjackRoomState } from '@/api/modules/game-room'
import { act, ACTIONS, dealRound, standUp, type BlackjackRound } from '@/game-kit/rules/blackjack/round'
import { sceneById } from '@/game-kit/rules/blackjack/scenes'
import { numberIn, rowsOf } from '@/utils/fields'
import { refuse } from '../refusal'
import { chance } from './card-rooms'
import { defineReferee } from './referee'
import { defineRound } from './special-rounds'

const GAME = 'blackjack21'

/** The dealer's cards are turned before anybody can play again, which takes 640 ms; a slow line may swallow some of them. */
const TURNING_MS = 500

// What a round brings back can only buy things.
defineRound(GAME, {
  price: (difficulty) => sceneById(difficulty).entryEgg,
  isBound: true,
  settled({ db, memberId, round, input }) {
    const { entryEgg, maxSplitHands } = sceneById(round.difficulty)
    const [ownSeat] = rowsOf(input.raw('seat_results') as { delta: number }[])
    // All hands doubled, and none of them lost.
    const points = Math.floor(Math.min(2 * maxSplitHands * entryEgg, Math.max(0, numberIn(ownSeat, 'delta'))))
    // When they began tells it: their ends may be heard of late, or all at once.
    const isRushed = db.has('SELECT 1 FROM game_round WHERE member_id = :memberId AND game = :game AND id < :id AND started_at > :since', {
      memberId,
      game: GAME,
      id: round.id,
      since: round.started_at - TURNING_MS,
    })
    // Nobody played it: its price comes back, and no more.
    return isRushed ? { points, eggs: round.cost } : { points }
  },
})

const SEATS = ['s1', 's2', 's3', 's4']
const TURN_SECONDS = 30
/** So long a result stands before the next round. */
const RESULT_SECONDS = 8

interface Table {
  round: BlackjackRound
  /** Who gets cards in the next round. */
  there: readonly string[]
}

const deal = (sceneId: string, there: readonly string[]): Table => ({
  round: dealRound({ sceneId, uids: there, bet: sceneById(sceneId).entryEgg }, chance),
  there,
})

/** Nobody wins against the others, so it goes on as long as somebody is there. */
defineReferee<Table, { sceneId: string; seats: number }>(GAME, {
  options: (input) => ({ sceneId: sceneById(input.text('scene_id', '', 20)).id, seats: input.integer('seat_count', 2, 1, SEATS.length) }),
  seats: ({ seats }) => SEATS.slice(0, seats),
  begin: ({ sceneId }, there) => deal(sceneId, there),
  turn: ({ round }) => round.seats[round.turnSeat]?.uid ?? '',
  seconds: ({ round }) => (round.phase === 'settled' ? RESULT_SECONDS : TURN_SECONDS),
  play({ round, there }, _, { row }) {
    const step = act(round, round.turnSeat, ACTIONS[row - 1]!, chance)
    return step.reason ? refuse(ROOM_REFUSED.badMove, '现在不能这样') : { round: step.round, there }
  },
  overdue({ round, there }) {
    return round.phase === 'settled' ? deal(round.sceneId, there) : { round: standUp(round, round.turnSeat, chance), there }
  },
  gaveUp({ round, there }, name) {
    const seat = round.seats.findIndex(({ uid }) => uid === name)
    return { table: { round: standUp(round, seat, chance), there: there.filter((other) => other !== name) } }
  },
  outcome: () => undefined,
  /** With the shoe, so that a phone can play ahead of the answer. */
  show: ({ round }, name) =>
    ({ board_state: round, my_seat: round.seats.findIndex(({ uid }) => uid === name) }) satisfies Partial<BlackjackRoomState>,
})
