/** A table of billiards: how one aims and asks for a hint, and what is heard and said of the balls. */
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { clamp } from '@/utils/clamp'
import { canvasField } from '@/game-kit/canvas/field'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { drawBilliards } from './draw'
import { BILLIARDS_LEVELS, TABLE } from './levels'
import {
  buildBilliardsResult,
  createBilliardsState,
  findShotHint,
  shootCue,
  stepBilliards,
  type BilliardsEvent,
  type BilliardsState,
  type ShotHint,
} from './rules'

/**
 * What one round holds on the page: the table by the rules, and beside it the state of the finger
 * and the hint.
 */
export interface BilliardsRun {
  round: BilliardsState
  /** A finger draws the aim. */
  isAiming: boolean
  /** Shown until the next shot. */
  hint?: ShotHint
}

/** Nearer to the cue ball, a finger says no direction. */
const NEAREST = 7
/**
 * A drag reaches this power about 42 table units from the cue ball, as (41.7 - 12) / 165 = 0.18.
 * Letting go nearer cancels the shot.
 */
const WEAKEST_SHOT = 0.18
/** Seconds between two knocks that are heard. */
const KNOCK_GAP = 0.18

export function useBilliards() {
  // `game` is declared further down, so it is read inside a function and not right here.
  const table = canvasField(TABLE.width, TABLE.height, { isBefore: () => game.isBefore.value })
  let lastKnock = 0

  const game = useCanvasRound('billiards', {
    levels: BILLIARDS_LEVELS,
    every: 1 / 60,
    deal: ({ id }, seed): BilliardsRun => {
      // The round's own clock starts at 0 again. A time kept from the last round would silence the
      // knocks until the new one had caught up.
      lastKnock = 0
      return { round: createBilliardsState(id, seed), isAiming: false }
    },
    opening: ({ id, ballCount, maxShots, timeLimit, obstacleCount }) => ({
      difficulty: id,
      target_balls: ballCount,
      max_shots: maxShots,
      time_limit: timeLimit,
      obstacle_count: obstacleCount,
    }),
    look: ({ round, isAiming }) => ({
      score: round.score,
      cleared: round.cleared,
      shotsLeft: round.level.maxShots - round.shotsUsed,
      left: Math.ceil(round.timeLeft),
      power: isAiming ? Math.round(100 * round.power) : undefined,
      isRolling: !!round.shot,
    }),
    // The result already holds the bonus for unused shots and time, so its score is replaced while
    // the round is on. A very short round still reports one second.
    figures: ({ round }) => {
      const { cleared, level, score, status } = round
      const result = buildBilliardsResult(round)
      return {
        ...result,
        // Shots and seconds that are left count only at the end.
        score: status === 'playing' ? score : result.score,
        reason: round.reason as string,
        difficulty: level.id,
        time_left: Math.floor(round.timeLeft),
        remaining_objects: level.ballCount - cleared,
        duration_seconds: Math.max(1, Math.round(round.elapsed)),
        event_count: cleared,
      }
    },
    // Overwrites the reason of the round, which is still empty when one leaves midway.
    onLeave: (figures, how) => ({ ...figures, result: how, reason: how === 'restart' ? how : 'exit' }),
    step,
    draw: (stage, run) => drawBilliards(stage, table, run, canAim()),
    touch: { start: take, move: aim, end: shoot, cancel: letGo, letGo },
  })

  // The same condition guards the finger, the hint and what is drawn, and matches the two refusals
  // of shootCue.
  const canAim = () => !game.state.round.shot && game.state.round.status === 'playing'

  // ── the cue ──
  function take(at: StagePoint) {
    if (!canAim()) return
    game.state.isAiming = true
    aim(at)
  }

  /** The ball goes towards the finger, and faster the further away it is. */
  function aim(point: StagePoint) {
    const { round, isAiming } = game.state
    if (!isAiming) return
    const { x, y } = table.at(point)
    const [dx, dy] = [x - round.balls[0]!.x, y - round.balls[0]!.y]
    const far = Math.hypot(dx, dy)
    // Very near the ball the angle would jump about, so the last one stays. The power below is
    // still updated.
    if (far >= NEAREST) round.aimAngle = Math.atan2(dy, dx)
    // Half power lies at 94.5 units from the ball, and full power from 177 on.
    round.power = clamp((far - 12) / 165, 0.12, 1)
    game.show()
  }

  function shoot() {
    // isAiming must be read before letGo clears it, or no shot would ever go off.
    const { round, isAiming } = game.state
    letGo()
    // shootCue answers with an empty string when it shot, so any text it returns means refused and
    // ends here.
    if (!isAiming || round.power < WEAKEST_SHOT || shootCue(round)) return
    game.state.hint = undefined
    playTapCue()
    game.show()
  }

  function letGo() {
    game.state.isAiming = false
    game.show()
  }

  function showHint() {
    const hint = game.phase.value === 'playing' && canAim() && findShotHint(game.state.round)
    if (!hint) return
    game.state.hint = hint
    // Sets the aim and the power as well, but does not shoot: the player still has to drag.
    Object.assign(game.state.round, { aimAngle: hint.angle, power: hint.power })
    game.notify({ key: 'billiardsPage.hintFmt', values: { no: hint.number }, ms: 1800 })
    playTapCue()
  }

  // ── the balls ──
  function step({ round }: BilliardsRun, seconds: number) {
    const events = stepBilliards(round, seconds)
    events.forEach(tell)
    hear(events, round.elapsed)
    // Comes after the events are told, so the last ball still gets its message and sound. A lost
    // round ends with the reason of the rules, 'shots' or 'timeout'.
    if (round.status !== 'playing') game.end(round.status === 'won' ? 'win' : round.reason)
  }

  function tell(event: BilliardsEvent) {
    if (event.type === 'scratch') game.notify({ key: 'billiardsPage.scratch', icon: 'warning-filled', ms: 1600 })
    if (event.type !== 'pocket') return
    const { number, combo, points } = event
    const key = `billiardsPage.${combo > 1 ? 'pocketedCombo' : 'pocketed'}` as const
    game.notify({ key, values: { no: number, n: combo }, icon: 'star-filled', ms: 1350 })
    // Events carry places on the table, while effects need places on the stage.
    const { x, y } = table.spot(game.size, event)
    game.effects.sparks(x, y)
    // Keeps the words 34 away from both sides, where pockets would have them cut off.
    game.effects.words(clamp(x, 34, game.size.W - 34), y, `+${points}`, { size: 24 })
  }

  /** The one sound that says most. */
  function hear(events: BilliardsEvent[], now: number) {
    const has = (type: BilliardsEvent['type']) => events.some((event) => event.type === type)
    if (has('pocket')) return playCoinCue()
    if (has('scratch')) return playErrorCue()
    // Only knocks wait for the gap; a pocketed ball or a scratch is heard at once. Cushions make
    // no sound.
    if (now - lastKnock < KNOCK_GAP || !(has('hit') || has('obstacle'))) return
    lastKnock = now
    if (has('obstacle')) playErrorCue()
    else playTapCue()
  }

  return Object.assign(game, { showHint })
}
