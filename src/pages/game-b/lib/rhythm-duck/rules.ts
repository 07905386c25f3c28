/** A round: presses and releases are judged against the time of the song, in ms. */
import type { ChartNote, RhythmChart } from './chart'
import { LANES } from './songs'

export type Judgment = 'perfect' | 'great' | 'good' | 'miss'

/** What is at most so far from the beat. A note further away is not meant. */
const WINDOWS = [
  ['perfect', 45],
  ['great', 95],
  ['good', 145],
] as const
const REACH_MS = 145
const POINTS: Record<Judgment, number> = { perfect: 100, great: 70, good: 40, miss: 0 }
const WEIGHTS: Record<Judgment, number> = { perfect: 1, great: 0.7, good: 0.4, miss: 0 }
const HOLD_POINTS = 20
/** Whoever lets go so long before its end has held it. */
const EARLY_MS = 150
const GRADES = [
  ['S+', 0.97],
  ['S', 0.93],
  ['A', 0.86],
  ['B', 0.76],
  ['C', 0.6],
  ['D', 0],
] as const

export interface RoundNote extends ChartNote {
  judgment?: Judgment
}

export const createRhythmRound = (chart: RhythmChart) => ({
  chart,
  /** The time in the song. */
  elapsedMs: 0,
  isOver: false,
  notes: chart.notes.map((note): RoundNote => ({ ...note })),
  counts: { perfect: 0, great: 0, good: 0, miss: 0 } as Record<Judgment, number>,
  score: 0,
  combo: 0,
  maxCombo: 0,
  holdBreaks: 0,
  /** What is held in each lane. */
  holds: Array<RoundNote | undefined>(LANES).fill(undefined),
})
export type RhythmRound = ReturnType<typeof createRhythmRound>

const comboMultiplier = (combo: number) => 1 + 0.01 * Math.min(combo, 50)

function applyJudgment(round: RhythmRound, note: RoundNote, judgment: Judgment) {
  note.judgment = judgment
  round.counts[judgment]++
  round.combo = judgment === 'miss' ? 0 : round.combo + 1
  round.maxCombo = Math.max(round.maxCombo, round.combo)
  round.score += Math.round(POINTS[judgment] * comboMultiplier(round.combo))
}

function completeHold(round: RhythmRound, lane: number) {
  if (!round.holds[lane]) return
  round.holds[lane] = undefined
  round.score += Math.round(HOLD_POINTS * comboMultiplier(round.combo))
}

const endOf = ({ timeMs, holdMs }: ChartNote) => timeMs + holdMs

/** Answers how the nearest note of the lane was met; nothing when none is near, which costs nothing either. */
export function pressRhythmLane(round: RhythmRound, lane: number, timeMs: number): Judgment | undefined {
  round.elapsedMs = Math.max(0, timeMs)
  const away = (note: RoundNote) => Math.abs(round.elapsedMs - note.timeMs)
  const [note] = round.notes
    .filter((each) => each.lane === lane && !each.judgment && away(each) <= REACH_MS)
    .sort((one, other) => away(one) - away(other))
  if (round.isOver || !note) return undefined

  const judgment = WINDOWS.find(([, most]) => away(note) <= most)![0]
  applyJudgment(round, note, judgment)
  if (note.holdMs) {
    completeHold(round, lane)
    round.holds[lane] = note
  }
  return judgment
}

/** Answers whether a hold has come to its end, or was let go too early. */
export function releaseRhythmLane(round: RhythmRound, lane: number, timeMs: number): 'held' | 'broken' | undefined {
  round.elapsedMs = Math.max(0, timeMs)
  const note = round.holds[lane]
  if (!note) return undefined
  if (round.elapsedMs >= endOf(note) - EARLY_MS) {
    completeHold(round, lane)
    return 'held'
  }
  round.holds[lane] = undefined
  round.holdBreaks++
  round.combo = 0
  return 'broken'
}

/** Called in each frame. Answers how many notes went by, and the lanes whose hold has ended. */
export function advanceRhythmRound(round: RhythmRound, timeMs: number): { missed: number; heldLanes: number[] } {
  if (round.isOver) return { missed: 0, heldLanes: [] }
  const now = (round.elapsedMs = Math.max(0, timeMs))
  const late = round.notes.filter((note) => !note.judgment && note.timeMs + REACH_MS < now)
  for (const note of late) applyJudgment(round, note, 'miss')
  const heldLanes = round.holds.flatMap((note, lane) => (note && endOf(note) <= now ? [lane] : []))
  for (const lane of heldLanes) completeHold(round, lane)
  round.isOver = now >= round.chart.durationMs
  return { missed: late.length, heldLanes }
}

export function summarizeRhythmRound({ chart, counts, elapsedMs, ...round }: RhythmRound) {
  const rows = Object.entries(counts) as [Judgment, number][]
  const judged = rows.reduce((sum, [, count]) => sum + count, 0)
  const accuracy = judged ? rows.reduce((sum, [judgment, count]) => sum + count * WEIGHTS[judgment], 0) / judged : 0
  const allPerfect = judged > 0 && counts.perfect === judged
  return {
    score: round.score,
    accuracy,
    accuracyPercent: Math.round(1000 * accuracy) / 10,
    combo: round.combo,
    maxCombo: round.maxCombo,
    counts: { ...counts },
    holdBreaks: round.holdBreaks,
    grade: allPerfect ? 'AP' : GRADES.find(([, least]) => accuracy + 1e-9 >= least)![0],
    // Holds that broke count against neither.
    fullCombo: judged > counts.miss && !counts.miss,
    allPerfect,
    progress: Math.min(1, elapsedMs / chart.durationMs),
  }
}

/** What is to be drawn: notes on their way, and those that are held. */
export const visibleNotes = ({ chart, notes, holds, elapsedMs }: RhythmRound): RoundNote[] =>
  notes.filter((note) => holds[note.lane] === note || (!note.judgment && note.timeMs - elapsedMs <= chart.approachMs))
