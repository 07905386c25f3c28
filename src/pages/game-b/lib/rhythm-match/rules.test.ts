/*
 * Plays rounds without canvas or sound, by moving the clock with advanceRhythmMatch and tapping
 * lanes, and lays blocks on a bare board to see them clear. Order matters: a tap is judged at the
 * time the last advance set. The expected numbers follow from the chart and the scoring, so a
 * change to either shows up here.
 */
import { expect, it } from 'vitest'
import { emptyBoard, layBlock } from './board'
import { MATCH_BEATS, RHYTHM_MATCH_DIFFICULTIES, SONG } from './chart'
import { advanceRhythmMatch, createRhythmMatchRound, tapRhythmMatchLane } from './rules'

const [easy, , hard] = RHYTHM_MATCH_DIFFICULTIES

it.each(RHYTHM_MATCH_DIFFICULTIES)('is won by whoever meets each block: $id', (difficulty) => {
  const round = createRhythmMatchRound(difficulty)
  for (const { lane, timeMs } of [...round.blocks]) {
    advanceRhythmMatch(round, timeMs)
    expect(tapRhythmMatchLane(round, lane)?.judgment).toBe('perfect')
  }
  advanceRhythmMatch(round, SONG.durationMs)
  const all = 108 * difficulty.blocksPerBeat
  expect(round).toMatchObject({ endReason: 'song_end', score: 2000, maxCombo: all, counts: { perfect: all, miss: 0 } })
  expect(round.cleared).toBeGreaterThan(all / 2)
})

it('judges by the distance to the beat, and takes nothing for a tap into the void', () => {
  const round = createRhythmMatchRound(easy)
  const [first, second] = round.blocks
  advanceRhythmMatch(round, first!.timeMs + 78)
  expect(tapRhythmMatchLane(round, first!.lane)).toEqual({ judgment: 'perfect', gained: 8, chain: 0 })
  expect(tapRhythmMatchLane(round, first!.lane)).toBeUndefined()
  advanceRhythmMatch(round, second!.timeMs + 150)
  // At exactly 150 ms the block is still in reach, as it is missed only beyond goodMs. The second
  // hit in a row counts 1.025 times, and 5.125 rounds to 5.
  expect(tapRhythmMatchLane(round, second!.lane)).toEqual({ judgment: 'good', gained: 5, chain: 0 })
  expect(round.combo).toBe(2)
})

it('wants two taps for two blocks in one lane, and ends at the sixth miss in a row', () => {
  const round = createRhythmMatchRound(hard)
  // Slots lie two of four lanes apart, so the first and third block share a lane, 24 ms apart. The
  // tap takes the nearer.
  const [one, , other] = round.blocks
  expect(one!.lane).toBe(other!.lane)
  advanceRhythmMatch(round, 0)
  tapRhythmMatchLane(round, one!.lane)
  expect([one!.judgment, other!.judgment]).toEqual(['perfect', undefined])
  // Two blocks of beat 0, three of beat 1 and one of beat 2 make six; the rest stay unjudged.
  expect(advanceRhythmMatch(round, 5000)).toHaveLength(6)
  expect([round.endReason, round.counts.miss, advanceRhythmMatch(round, 9000)]).toEqual(['miss_limit', 6, []])
})

it('clears three of a colour wherever they lie, and again what falls together', () => {
  const board = emptyBoard()
  const lay = (lane: number, ...colours: number[]) => colours.map((colour) => layBlock(board, lane, colour)).at(-1)
  lay(3, 0, 1, 0, 2)
  lay(2, 1, 3, 1, 3)
  // 0, 0 and 0 go, the row above falls into their places, and there are three 1 in a row.
  expect(lay(3, 0)).toEqual({ chain: 2, cleared: 6, bonus: 20 })
  expect(board[3]).toEqual([undefined, 3, undefined, 2, undefined, undefined, undefined])
  expect(board[2]![3]).toBe(3)

  // Seven blocks fill the row with at most two of a colour, so the eighth pushes out the first 0
  // and clears nothing.
  lay(0, 0, 0, 1, 1, 2, 2, 3)
  lay(0, 3)
  expect(board[0]).toEqual([0, 1, 1, 2, 2, 3, 3])
})

it('plays the scale of its tune', () => {
  const pitches = MATCH_BEATS.map(({ hz }) => hz)
  expect([Math.min(...pitches), Math.max(...pitches)].map((hz) => hz.toFixed(2))).toEqual(['246.94', '523.25'])
})
