/** A round of the marble track: how one aims and shoots, and what is seen, said and told of it. */
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { clamp } from '@/utils/clamp'
import type { Point } from '@/composables/usePointer'
import { playCoinCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { bandOf, drawTrack } from './draw'
import { LAUNCHER, marbleOf, TRACK_LEVELS, type TrackPoint } from './levels'
import { createTrackRound, findTrackHint, fireMarble, starsOf, stepTrack, trackFigures, type TrackEvent, type TrackRound } from './rules'

export interface TrackRun {
  round: TrackRound
  aim: Point
  hintsLeft: number
  /** Where a shot should go, for some seconds. */
  hint?: { at: TrackPoint; left: number }
  /** Marbles roll to their new places: where on the way each is seen. */
  shown: Map<string, number>
}

const HINT_SECONDS = 2.8
const SAID_MS = 1900
/** How fast marbles make up for the way to their places. */
const CATCH_UP = 12

export function useTrackBall() {
  const game = useCanvasRound('track_ball', {
    levels: TRACK_LEVELS,
    every: 1 / 60,
    deal: ({ id, hints }, seed): TrackRun => ({
      round: createTrackRound(id, seed),
      aim: { x: 0.5, y: 0.16 },
      hintsLeft: hints,
      shown: new Map(),
    }),
    opening: ({ id, ballCount, colours, targetGoal, timeLimit }) => ({
      difficulty: id,
      ball_count: ballCount,
      color_count: colours,
      target_goal: targetGoal,
      time_limit: timeLimit,
    }),
    look: ({ round, hintsLeft }) => ({
      score: round.score,
      collected: round.collected,
      left: Math.ceil(round.timeLeft),
      // A marble flies for a moment only, and the next one is known.
      loaded: round.loaded ?? round.queue[0],
      hintsLeft,
      isEmpty: !round.marbles.length,
    }),
    figures: ({ round }) => ({
      ...trackFigures(round),
      reason: round.reason,
      time_left: Math.floor(round.timeLeft),
      stars: starsOf(round),
    }),
    onLeave: (figures, how) => ({ ...figures, result: how }),
    step,
    draw: (stage, run, ahead) => drawTrack(stage, run, ahead, game.isBefore.value, game.phase.value === 'playing'),
    touch: { start: aim, move: aim, end: fire, cancel: () => {} },
  })
  const say = (key: TextKeys['trackBallPage'], icon?: string, values?: Record<string, number>) =>
    game.notify({ key: `trackBallPage.${key}`, icon, values, ms: SAID_MS })

  function step(run: TrackRun, seconds: number) {
    const { round, shown, hint } = run
    if (hint && (hint.left -= seconds) <= 0) run.hint = undefined
    const event = stepTrack(round, seconds)
    for (const { id, progress } of round.marbles) {
      const before = shown.get(id) ?? (event?.type === 'catch' ? event.at.progress : progress)
      shown.set(id, before + (progress - before) * Math.min(1, CATCH_UP * seconds))
    }
    if (event) tell(event)
    if (round.status === 'playing') return
    run.hint = undefined
    game.end(round.status === 'won' ? 'win' : round.reason)
  }

  function tell(event: TrackEvent) {
    if (event.type === 'miss') {
      playTapCue()
      return say('missed')
    }
    const { at, colour, cleared: count, chain } = event
    if (!count) return say('stuck')
    playCoinCue()
    say(chain > 1 ? 'chainFmt' : 'clearFmt', 'star-filled', { chain, count })
    const { x, y } = bandOf(game.size).spot(at)
    game.effects.sparks(x, y, { colour: marbleOf(colour).color, count: Math.min(18, 7 + 2 * count), speed: 110 })
    game.effects.words(x, y, `+${count}`)
  }

  // ── aiming ──
  function aim(at: StagePoint) {
    game.state.aim = bandOf(at).at(at)
  }

  function fire() {
    if (!fireMarble(game.state.round, game.state.aim)) return
    game.state.hint = undefined
    playTapCue()
  }

  /** By an angle, around the launcher. */
  function turn(by: number) {
    if (game.phase.value !== 'playing') return
    const { x, y } = game.state.aim
    const angle = Math.atan2(y - LAUNCHER.y, x - LAUNCHER.x) + by
    const far = Math.max(0.38, Math.hypot(x - LAUNCHER.x, y - LAUNCHER.y))
    game.state.aim = {
      x: clamp(LAUNCHER.x + Math.cos(angle) * far, 0.02, 0.98),
      y: clamp(LAUNCHER.y + Math.sin(angle) * far, 0.02, 0.87),
    }
    playTapCue()
  }

  function showHint() {
    const { round, hintsLeft, hint } = game.state
    if (game.phase.value !== 'playing' || round.shot || hint) return
    if (!hintsLeft) return game.notify({ key: 'gameKit.noHints' })
    const at = findTrackHint(round)
    if (!at) return say('noHint')
    game.state.hintsLeft--
    game.state.hint = { at, left: HINT_SECONDS }
    say(at.completes ? 'hintFits' : 'hintFront')
    playTapCue()
    game.show()
  }

  return Object.assign(game, { turn, fire, showHint })
}
