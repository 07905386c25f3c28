/** A match of curling: how one throws, when the rival does, and what is heard and said of the stones. */
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { clamp } from '@/utils/clamp'
import { canvasField } from '@/game-kit/canvas/field'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { drawCurling } from './draw'
import { CURLING_LEVELS, SHEET, START } from './levels'
import {
  aimAtHouse,
  buildCurlingResult,
  createCurlingState,
  planComputerThrow,
  playOut,
  stepCurling,
  throwStone,
  type CurlingEvent,
  type CurlingState,
  type Throw,
} from './rules'

export interface CurlingRun {
  match: CurlingState
  /** A finger draws the aim. */
  isAiming: boolean
  /** Shown until the next throw. */
  hint?: Throw
  /** Seconds that the rival has thought, and that the last stones have been seen. */
  waited: number
}

/** Nearer to the start, a finger says no direction. */
const NEAREST = 8
const WEAKEST_THROW = 0.2
const THINKING = 0.85
const LAST_SECONDS = 1.6
/** Seconds between two knocks that are heard. */
const KNOCK_GAP = 0.18

export function useCurling() {
  const sheet = canvasField(SHEET.width, SHEET.height, { isBefore: () => game.isBefore.value })
  let lastKnock = 0

  const game = useCanvasRound('curling', {
    levels: CURLING_LEVELS,
    every: 1 / 60,
    deal: ({ id }, seed): CurlingRun => {
      lastKnock = 0
      return { match: createCurlingState(id, seed), isAiming: false, waited: 0 }
    },
    opening: ({ id, ends, stonesPerTeam, timeLimit }) => ({ difficulty: id, ends, stones_per_team: stonesPerTeam, time_limit: timeLimit }),
    look: ({ match, isAiming }) => {
      const { level, scores, endIndex, throwIndex, timeLeft, team, thrown, aim } = match
      return {
        mine: scores.player,
        theirs: scores.ai,
        end: Math.min(level.ends, endIndex + 1),
        // The last end leaves none.
        stonesLeft: endIndex < level.ends ? level.stonesPerTeam - Math.floor((throwIndex + 1) / 2) : 0,
        isOver: match.status === 'over',
        left: Math.ceil(timeLeft),
        team,
        isMoving: !!thrown,
        power: isAiming ? Math.round(100 * aim.power) : undefined,
      }
    },
    figures({ match }) {
      // Whoever goes after their last stone has played to the end.
      playOut(match)
      return {
        ...buildCurlingResult(match),
        reason: match.reason as string,
        difficulty: match.level.id,
        time_left: Math.floor(match.timeLeft),
        throws_total: match.throwsTotal,
        event_count: match.throwsTotal,
        duration_seconds: Math.max(1, Math.round(match.elapsed)),
      }
    },
    onLeave: (figures, how) =>
      figures.reason ? { ...figures, result: outcome(figures) } : { ...figures, result: how, reason: how === 'restart' ? how : 'exit' },
    step,
    draw: (stage, run) => drawCurling(stage, sheet, run, canAim()),
    touch: { start: take, move: aim, end: slide, cancel: letGo, letGo },
  })

  const canAim = () => {
    const { status, team, thrown } = game.state.match
    return status === 'playing' && team === 'player' && !thrown
  }
  const outcome = ({ won, reason }: { won: boolean; reason: string }) => (won ? 'win' : reason === 'timeout' ? 'timeout' : 'lose')

  // ── a throw ──
  function take(at: StagePoint) {
    if (!canAim()) return
    game.state.isAiming = true
    aim(at)
  }

  /** The stone goes towards the finger, further the further away it is, and turns the way it leans. */
  function aim(point: StagePoint) {
    const { match, isAiming } = game.state
    if (!isAiming) return
    const { x, y } = sheet.at(point)
    const [dx, dy] = [x - START.x, y - START.y]
    const far = Math.hypot(dx, dy)
    let { angle } = match.aim
    if (far >= NEAREST) {
      const way = Math.atan2(dy, dx)
      // Never backwards: a finger below the start throws nearly sideways.
      if (way < 0) angle = clamp(way, 0.08 - Math.PI, -0.08)
      else angle = dx >= 0 ? -0.12 : 0.12 - Math.PI
    }
    const lean = clamp((angle + Math.PI / 2) / (Math.PI / 2), -1, 1)
    match.aim = { angle, power: clamp((far - 16) / 180, 0.14, 1), spin: 0.65 * lean }
    game.show()
  }

  function slide() {
    const { match, isAiming } = game.state
    letGo()
    if (!isAiming || match.aim.power < WEAKEST_THROW || throwStone(match)) return
    game.state.hint = undefined
    playTapCue()
    game.show()
  }

  function letGo() {
    game.state.isAiming = false
    game.show()
  }

  function showHint() {
    if (game.phase.value !== 'playing' || !canAim()) return
    game.state.hint = game.state.match.aim = aimAtHouse(game.state.match)
    game.notify({ key: 'curlingPage.hint', ms: 1800 })
    playTapCue()
  }

  // ── time ──
  function step(run: CurlingRun, seconds: number) {
    const { match } = run
    const isOver = match.status === 'over'
    const isThinking = !isOver && match.team === 'ai' && !match.thrown
    run.waited = isOver || isThinking ? run.waited + seconds : 0
    if (isOver) {
      if (run.waited >= LAST_SECONDS) game.end(outcome({ ...buildCurlingResult(match), reason: match.reason }))
      return
    }
    const events = stepCurling(match, seconds)
    if (isThinking && run.waited >= THINKING && !throwStone(match, planComputerThrow(match)))
      game.notify({ key: 'curlingPage.theirThrow', icon: 'eye-filled', ms: 1200 })
    events.forEach(tell)
    hear(events, match.elapsed)
  }

  function tell(event: CurlingEvent) {
    if (event.type === 'short')
      game.notify({ key: `curlingPage.${event.team === 'player' ? 'short' : 'theirShort'}`, icon: 'warning-filled', ms: 1550 })
    if (event.type === 'out') game.notify({ key: 'curlingPage.out', icon: 'warning-filled', ms: 1450 })
    if (event.type !== 'end-score') return
    const { winner, player, ai } = event
    const key = winner ? (winner === 'player' ? 'endMine' : 'endTheirs') : 'endNobody'
    game.notify({ key: `curlingPage.${key}`, values: { n: player || ai }, icon: winner === 'player' ? 'star-filled' : undefined, ms: 2100 })
  }

  function hear(events: CurlingEvent[], now: number) {
    if (events.some((event) => event.type === 'end-score' && event.winner === 'player')) return playCoinCue()
    if (now - lastKnock < KNOCK_GAP || !events.some(({ type }) => type === 'collision')) return
    lastKnock = now
    playErrorCue()
  }

  return Object.assign(game, { showHint })
}
