/*
 * Plays rounds without a screen or a clock: the tests hand times in ms to the press, release and
 * advance functions, then look at the answers and at what is left in the round. The charts of the
 * real songs are checked for their size, their spacing and a flawless run. The finer points of
 * judging use a small chart with round times instead. Within a test the time never goes back.
 */
import { expect, it } from 'vitest'
import { buildRhythmChart, type ChartNote } from './chart'
import { advanceRhythmRound, createRhythmRound, pressRhythmLane, releaseRhythmLane, summarizeRhythmRound, visibleNotes } from './rules'
import { RHYTHM_DIFFICULTIES, RHYTHM_SONGS } from './songs'
import { buildBackingTrack } from './track'

/** Taps in lane 0 at these times, and a hold of 1,000 ms in lane 1 at 1,000. */
function open(...times: number[]) {
  // The id is the time, so open(1000) holds two notes with one id. The rules do not mind, as they
  // compare the notes themselves.
  const note = (lane: number, timeMs: number, holdMs = 0): ChartNote => ({ id: timeMs, lane, beat: 0, timeMs, holdMs, accent: false })
  const chart = buildRhythmChart('duck_waltz', 'normal')
  return createRhythmRound({ ...chart, notes: [...times.map((time) => note(0, time)), note(1, 1000, 1000)], durationMs: 99_000 })
}

it('has songs of the size that their rounds are paid for', () => {
  const sizes = RHYTHM_SONGS.map(({ id }) =>
    RHYTHM_DIFFICULTIES.map((level) => {
      const { notes, holdCount } = buildRhythmChart(id, level.id)
      // Notes, then holds: 21/5 is 21 notes, of which 5 are held.
      return `${notes.length}/${holdCount}`
    }).join(' '),
  )
  expect(sizes).toMatchInlineSnapshot(`
    [
      "21/5 38/5 49/5",
      "13/5 35/5 49/5",
      "23/2 61/2 77/2",
      "17/4 46/4 62/4",
    ]
  `)
})

it.each(RHYTHM_SONGS.flatMap(({ id }) => RHYTHM_DIFFICULTIES.map((level) => [id, level.id])))('can be played: %s, %s', (song, level) => {
  const chart = buildRhythmChart(song!, level!)
  for (const lane of [0, 1, 2, 3]) {
    const laneNotes = chart.notes.filter((note) => note.lane === lane)
    // Two notes of a lane never overlap, and a hold leaves time to lift the finger.
    laneNotes
      .slice(1)
      .forEach((note, i) => expect(note.timeMs - laneNotes[i]!.timeMs - laneNotes[i]!.holdMs).toBeGreaterThan(0.24 * chart.beatMs))
  }
  const track = buildBackingTrack(chart)
  // Compared to the very ms, so the chart and the track must round their times alike.
  expect(chart.notes.filter(({ timeMs }) => !track.some(({ atMs }) => atMs === timeMs))).toEqual([])

  const round = createRhythmRound(chart)
  for (const { lane, timeMs } of chart.notes) {
    // Nobody lifts a finger in this run: holds are completed by advancing past their end, the last
    // of them by the call after the loop.
    advanceRhythmRound(round, timeMs)
    pressRhythmLane(round, lane, timeMs)
  }
  advanceRhythmRound(round, chart.durationMs)
  expect(round.isOver).toBe(true)
  expect(summarizeRhythmRound(round)).toMatchObject({
    grade: 'AP',
    fullCombo: true,
    maxCombo: chart.notes.length,
    holdBreaks: 0,
    progress: 1,
  })
})

it.each([
  [45, 'perfect', 101],
  [-46, 'great', 71],
  [95, 'great', 71],
  [-145, 'good', 40],
  [146, undefined, 0],
])('judges a press %s ms off as %s', (offset, judgment, score) => {
  // The combo already counts the note itself, so a first perfect is worth 100 * 1.01 = 101, and a
  // great 70.7, rounded to 71.
  const round = open(1000)
  expect([pressRhythmLane(round, 0, 1000 + offset), round.score]).toEqual([judgment, score])
})

it('takes the nearer of two notes, the first of two equally near, and lets others go by after their time', () => {
  const round = open(1000, 1100, 1200)
  // This is 60 ms from the first note and 40 from the second, so the second is met, and perfectly.
  pressRhythmLane(round, 0, 1060)
  // Both notes that are left are 100 ms away. The sort is stable and keeps the earlier one in
  // front, and 100 is past the 95 of a great.
  pressRhythmLane(round, 0, 1100)
  expect(round.notes.map(({ judgment }) => judgment)).toEqual(['good', 'perfect', undefined, undefined])
  // What is missed here is the hold in lane 1. The note at 1200 has just used up its 145 ms, and
  // goes by one ms later.
  expect([advanceRhythmRound(round, 1345).missed, round.combo]).toEqual([1, 0])
  expect([advanceRhythmRound(round, 1346).missed, round.counts.miss]).toEqual([1, 2])
})

it('completes a hold at its end or a little before, once, and breaks one that is let go', () => {
  const score = (until: number) => {
    const round = open()
    pressRhythmLane(round, 1, 1000)
    const { heldLanes } = advanceRhythmRound(round, until)
    return [heldLanes, releaseRhythmLane(round, 1, until), round.score, round.combo, visibleNotes(round).length]
  }
  // The hold ends at 2000 and may be let go from 1850 on, for 20 * 1.01 = 20 more points. At 2000
  // advancing has completed it, so the release finds nothing and adds nothing.
  expect(score(1849)).toEqual([[], 'broken', 101, 0, 0])
  expect(score(1850)).toEqual([[], 'held', 121, 1, 0])
  expect(score(2000)).toEqual([[1], undefined, 121, 1, 0])
})
