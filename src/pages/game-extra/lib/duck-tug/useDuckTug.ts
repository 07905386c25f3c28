/** A match of two on one phone: the countdown before each round, the moment after it, and what fingers do in between. */
import { useCanvasRound } from '@/composables/useCanvasRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import type { Point } from '@/composables/usePointer'
import { playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { roundEntry } from '../no-stake'
import { drawTug, TUG_COLOURS } from './draw'
import {
  beginTugRound,
  createTugState,
  isTugMatchOver,
  pickTugItem,
  registerTugTap,
  stepTug,
  summarizeTugMatch,
  TUG_CONFIG,
  TUG_COUNT_SECONDS,
  type TugPlayerId,
  type TugState,
} from './rules'
import './texts'

/**
 * `rest` holds back the rules: while it is above 0 no step is played and taps are ignored, even
 * though the phase may already be playing.
 */
export interface TugMatch {
  tug: TugState
  /** Seconds until it goes on: while 3, 2, 1 are counted, and while one sees who won a round. */
  rest: number
}

/**
 * 2.16 seconds.
 */
const COUNTDOWN = 3 * TUG_COUNT_SECONDS
const ROUND_OVER = 1.5
/** So many taps make a small burst. */
const BURST = 6

/**
 * Between rounds it shows what was left when the last one ended: 4900 after a crossing at 15100.
 * Before the first round it is the full 20000.
 */
function leftOf({ phase, roundResults, roundDeadlineMs, elapsedMs }: TugState): number {
  if (phase === 'playing') return Math.max(0, roundDeadlineMs - elapsedMs)
  return TUG_CONFIG.roundDurationMs - (roundResults.at(-1)?.elapsedMs ?? 0)
}

export function useDuckTug() {
  const entry = roundEntry('duck_tug')
  const game = useCanvasRound('duck_tug', {
    opened: entry.opened,
    levels: [{ id: 'duel' }],
    every: 1 / 30,
    deal: (_, seed): TugMatch => ({ tug: createTugState(seed), rest: COUNTDOWN }),
    opening: () => ({ mode: 'local', round_duration_seconds: TUG_CONFIG.roundDurationMs / 1000, wager: 0, player_settlement: false }),
    // `roundIndex` is -1 until the first step, so the round is shown as 1 at least.
    look: ({ tug }) => ({
      score: summarizeTugMatch(tug).score,
      round: Math.max(1, tug.roundIndex + 1),
      mine: tug.roundsWon.p1,
      theirs: tug.roundsWon.p2,
      left: Math.ceil(leftOf(tug) / 1000),
    }),
    // Rounds won and taps are summed over both players here, while score and result are the lower
    // player's.
    figures({ tug }) {
      const { score, event_count, result, rounds_won, rounds_played, taps, effective_taps } = summarizeTugMatch(tug)
      return {
        score,
        event_count,
        result,
        rounds_played,
        rounds_won: rounds_won.p1 + rounds_won.p2,
        taps: taps.p1 + taps.p2,
        effective_taps: effective_taps.p1 + effective_taps.p2,
        mode: 'local',
        seed: tug.seed,
        ...entry.figures(),
        wager: 0,
        player_settlement: false,
        cash_settlement: false,
      }
    },
    // Whoever goes right after the winning pull has won.
    onLeave: (figures) => ({ ...figures, result: figures.result === 'win' ? 'win' : 'draw' }),
    step,
    draw: drawTug,
    touch: { start: tap },
    fingers: 10,
  })

  // Called when a rest has run out after a round, and when a paused game is resumed. It ends a
  // decided match, or else makes sure a round is on and counts down anew.
  function goOn(match: TugMatch) {
    if (isTugMatchOver(match.tug)) {
      const { result } = summarizeTugMatch(match.tug)
      return game.end(result, result === 'draw' ? 'nobody' : result === 'win')
    }
    // A round that was interrupted is played to its end.
    beginTugRound(match.tug)
    match.rest = COUNTDOWN
  }

  // Each call either uses up rest or plays a step, not both. A new round is begun before its
  // countdown, and its clock waits because `stepTug` is not reached.
  function step(match: TugMatch, seconds: number) {
    const { tug } = match
    if (tug.phase === 'ready') beginTugRound(tug)
    if (match.rest > 0) {
      match.rest -= seconds
      if (match.rest > 0) return
      // A rest that ends in a running round was the countdown; otherwise it was the look at the
      // result.
      if (tug.phase === 'playing') playTapCue()
      else goOn(match)
      return
    }
    stepTug(tug, seconds)
    if (tug.phase === 'playing') return
    match.rest = ROUND_OVER
    // There is a result for sure: `endTugRound` adds it before it changes the phase.
    const { winner } = tug.roundResults.at(-1)!
    if (winner !== 'draw') burst(winner, 0.26, 24)
  }

  /** So far from the middle, as a part of the height. */
  function burst(id: TugPlayerId, far: number, count: number) {
    const { W, H } = game.size
    // With 0.26 the sparks fly at 0.76 of the height for the lower player and 0.24 for the upper.
    // 24 sparks get a speed of 80 + 96 = 176.
    game.effects.sparks(W / 2, H * (id === 'p1' ? 0.5 + far : 0.5 - far), { colour: TUG_COLOURS[id], count, speed: 80 + 4 * count })
  }

  function tap({ y }: Point) {
    const { tug, rest } = game.state
    if (rest > 0) return
    const id = y < game.size.H / 2 ? 'p2' : 'p1'
    // The tap that takes an item goes on to pull as well.
    if (pickTugItem(tug, id)) {
      burst(id, 0.22, 4)
      playTapCue()
      playErrorCue()
    }
    if (registerTugTap(tug, id) && tug.players[id].effectiveTaps % BURST === 0) burst(id, 0.22, 4)
  }

  // Kept before `Object.assign` puts the new `resume` in its place, which would otherwise call
  // itself.
  const { resume } = game
  return Object.assign(game, useLeaveQuestion(game, textsOf('duckTugPage')), {
    forTwo: true,
    /** Both get ready again. */
    resume() {
      // The countdown is set before the game runs again, so no step of the round slips in.
      if (game.phase.value === 'paused') goOn(game.state)
      resume()
    },
  })
}
