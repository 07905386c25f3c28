/** Two link games have a second, easier page that counts on the same board: there its points stand for what they are worth in the game itself. */
import { defineRound } from './special-rounds'

/** Pairs that go wherever they lie, in a round that names no difficulty: thirty of them are worth a faultless board on "expert". */
defineRound('link_game', {
  settled: ({ round, input }) => (round.difficulty ? undefined : { points: Math.floor(0.35 * input.number('score', 0)) }),
})

/** Straight lines on board after board: no round beats a duel that was cleared without a slip. */
const DUEL = 1600
defineRound('pk_link_game', {
  settled: ({ input }) =>
    input.text('mode', '', 40) === 'straight' ? { points: Math.min(DUEL, Math.floor(input.number('score', 0) / 10)) } : undefined,
})
