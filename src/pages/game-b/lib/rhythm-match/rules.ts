/** A round: blocks are met in time with the song, laid on the board, and cleared there. */
import { emptyBoard, layBlock } from './board'
import { BEAT_MS, buildRhythmMatchChart, SONG, type MatchBlock, type RhythmMatchDifficulty } from './chart'

const MOST_POINTS = 2000
const POINTS = { perfect: 8, good: 5, miss: 0 }
/** After the song's end, its last blocks can still be met. */
const AFTER_MS = 20
/** Four beats count in, so that the first blocks can be seen coming. */
const LEAD_MS = 4 * BEAT_MS

export type MatchJudgment = 'perfect' | 'good' | 'miss'
export interface RoundBlock extends MatchBlock {
  judgment?: MatchJudgment
}

export const createRhythmMatchRound = (difficulty: RhythmMatchDifficulty) => ({
  difficulty,
  blocks: buildRhythmMatchChart(difficulty) as RoundBlock[],
  board: emptyBoard(),
  endReason: '' as '' | 'song_end' | 'miss_limit',
  /** The time in the song, which begins at 0. */
  elapsedMs: -LEAD_MS,
  score: 0,
  combo: 0,
  maxCombo: 0,
  /** In a row, from the first hit on. */
  missStreak: 0,
  counts: { perfect: 0, good: 0, miss: 0 },
  cleared: 0,
  maxChain: 0,
})
export type RhythmMatchRound = ReturnType<typeof createRhythmMatchRound>

export const hitsOf = ({ counts }: Pick<RhythmMatchRound, 'counts'>) => counts.perfect + counts.good

/** Answers the blocks that have gone by. */
export function advanceRhythmMatch(round: RhythmMatchRound, timeMs: number): RoundBlock[] {
  if (round.endReason) return []
  const { goodMs, missLimit } = round.difficulty
  round.elapsedMs = Math.min(SONG.durationMs + goodMs + AFTER_MS, Math.max(round.elapsedMs, timeMs))
  const missed: RoundBlock[] = []
  for (const block of round.blocks) {
    if (block.judgment || round.elapsedMs <= block.timeMs + goodMs) continue
    block.judgment = 'miss'
    missed.push(block)
    round.counts.miss++
    round.combo = 0
    // Whoever has hit nothing yet is still finding out how it goes.
    if (!hitsOf(round) || ++round.missStreak < missLimit) continue
    round.endReason = 'miss_limit'
    return missed
  }
  if (round.elapsedMs >= SONG.durationMs) round.endReason = 'song_end'
  return missed
}

/** Meets the nearest block of the lane. Without one in reach nothing happens, and nothing is lost. */
export function tapRhythmMatchLane(round: RhythmMatchRound, lane: number) {
  const { perfectMs, goodMs } = round.difficulty
  const away = ({ timeMs }: MatchBlock) => Math.abs(round.elapsedMs - timeMs)
  const [block] = round.blocks
    .filter((each) => each.lane === lane && !each.judgment && away(each) <= goodMs)
    .sort((one, other) => away(one) - away(other))
  if (round.endReason || !block) return undefined

  const judgment: MatchJudgment = away(block) <= perfectMs ? 'perfect' : 'good'
  block.judgment = judgment
  round.counts[judgment]++
  round.combo++
  round.maxCombo = Math.max(round.maxCombo, round.combo)
  round.missStreak = 0

  const { chain, cleared, bonus } = layBlock(round.board, lane, block.colour)
  round.maxChain = Math.max(round.maxChain, chain)
  round.cleared += cleared
  const times = 1 + 0.025 * Math.min(80, round.combo - 1)
  const gained = Math.round((POINTS[judgment] + bonus) * times)
  round.score = Math.min(MOST_POINTS, round.score + gained)
  return { judgment, gained, chain }
}
