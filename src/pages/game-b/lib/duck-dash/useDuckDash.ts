/** A run: what is heard and flashes up when the duck eats, turns or crashes, and what the server is told. */
import { useCanvasRound } from '@/composables/useCanvasRound'
import { BARRIER } from '@/game-kit/canvas/scenery'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { sideways } from '@/composables/sideways'
import { dashSpot, drawDash } from './draw'
import { DUCK_DASH_DIFFICULTIES, DUCK_DASH_ROUND_SECONDS, DUCK_DASH_SCORING } from './levels'
import { buildDuckDashSummary, changeDashLane, dashCurrentSpeed, openDash, stepDash, type DashRun } from './rules'

/**
 * `step` and `turn` are hoisted, so they can be passed in before they appear. Both read `game`,
 * which exists only once `useCanvasRound` has returned, so neither may run during that call.
 */
export function useDuckDash() {
  const game = useCanvasRound('duck_dash', {
    levels: DUCK_DASH_DIFFICULTIES,
    every: 1 / 30,
    bestAt: 'duck_dash_best_record',
    deal: ({ id }, seed) => openDash(id, seed),
    opening: ({ id }) => ({
      mode: 'solo_dash',
      difficulty_id: id,
      lane_count: 3,
      run_seconds: DUCK_DASH_ROUND_SECONDS,
      max_crashes: DUCK_DASH_SCORING.maxCrashes,
      score_cap: DUCK_DASH_SCORING.maxRoundScore,
      wager: 0,
      player_settlement: false,
    }),
    // A copy of the run with the seconds left and the present speed, which the run itself doesn't
    // store.
    look: (run) => ({ ...run, left: DUCK_DASH_ROUND_SECONDS - run.elapsed_seconds, speed: dashCurrentSpeed(run) }),
    figures: (run) => ({
      ...buildDuckDashSummary(run),
      exit_reason: run.status === 'over' ? 'finished' : 'manual',
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }),
    // Spread first, so that `how` replaces the `exit_reason` from `figures`.
    onLeave: (figures, how) => ({ ...figures, exit_reason: how }),
    step,
    draw: drawDash,
    fingers: 2,
    touch: sideways(turn, true),
  })

  function step(run: DashRun, seconds: number) {
    const { eaten, hit } = stepDash(run, seconds)
    // Read after the step, since a change of lane may have been completed in it: this is the lane
    // in which the meeting was decided.
    const { x, y, unit } = dashSpot(game.size.W, game.size.H, run.current_lane)
    if (eaten.length) {
      game.effects.sparks(x, y - 60 * unit)
      game.effects.words(x, y - 150 * unit, `+${DUCK_DASH_SCORING.goldEventPoints}`)
      playCoinCue()
    }
    if (hit) {
      game.effects.shake()
      game.effects.sparks(x, y - 40 * unit, { colour: '#F26D5B', count: 12 })
      // The barrier is thrown sideways, turning: it peaks 49 above the duck's line at an age of
      // about 0.23, is level again at 0.47 and then drops below.
      game.effects.add(0.7, (context, age) => BARRIER(context, x + 220 * age, y - 420 * age + 900 * age ** 2, unit, 7 * age))
      playErrorCue()
    }
    // Comes last, so the third crash still gets its effects and sound.
    if (run.status === 'over') game.end(run.end_reason === 'timeout' ? 'win' : 'lose')
  }

  function turn(way: -1 | 1) {
    // Silent when nothing changes, as at the outer lane or on a second tap the same way during a
    // change.
    if (changeDashLane(game.state, way)) playTapCue()
  }

  return game
}
