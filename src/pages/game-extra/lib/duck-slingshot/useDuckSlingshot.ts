/** A level of the slingshot: how an egg is drawn back and let go, and what is seen, kept and told of its flight. */
import { shallowRef } from 'vue'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { clamp } from '@/utils/clamp'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import type { Point } from '@/composables/usePointer'
import { textsOf } from '@/utils/i18n'
import { roundEntry } from '../no-stake'
import { drawSlingshot, slingshotView, VIEW_FROM } from './draw'
import { getSlingshotLevel, SLINGSHOT_LEVELS, SLINGSHOT_PHYSICS, SLINGSHOT_WORLD } from './levels'
import { keepSlingshotResult, readBestStars, readLastLevel } from './progress'
import {
  clearSlingshot,
  createSlingshotState,
  isSlingshotLost,
  launchEgg,
  previewTrajectory,
  remainingBreakables,
  stepSlingshot,
  summarizeSlingshotRound,
  type SlingshotState,
} from './rules'
import './texts'

export interface SlingshotRun {
  round: SlingshotState
  /** The left edge of what is seen, in the world. */
  camera: number
  /** The finger on the canvas. Once it has gone far enough, the egg flies when it lets go. */
  drag?: { start: Point; at: Point; isActive: boolean }
  /** The way that the egg would take. */
  path: Point[]
  /** So many seconds the duck still hops about a hit. */
  joy: number
  /** Seconds since the level ended. */
  over: number
}

/** In px. */
const SHORTEST_DRAG = 56
/** The last hit is seen for so long. */
const LAST_SECONDS = 0.48

/** Two hops. */
const JOY_SECONDS = (2 * Math.PI) / 9

export function useDuckSlingshot() {
  const best = shallowRef(readBestStars())
  const entry = roundEntry('duck_slingshot')
  const game = useCanvasRound('duck_slingshot', {
    opened: entry.opened,
    levels: SLINGSHOT_LEVELS,
    noCanvas: 'duckSlingshotPage.startFail',
    every: SLINGSHOT_PHYSICS.fixedDt,
    deal: ({ level }, seed): SlingshotRun => ({
      round: createSlingshotState(level, seed),
      camera: VIEW_FROM,
      path: [],
      joy: 0,
      over: 0,
    }),
    opening: ({ level, shots }) => ({ mode: 'pve', level_index: level, shots_total: shots, wager: 0, player_settlement: false }),
    look: ({ round, drag }) => ({
      ...summarizeSlingshotRound(round),
      status: round.status,
      left: remainingBreakables(round).length,
      drag: drag && { ...aimOf(drag), isActive: drag.isActive },
    }),
    figures: ({ round }) => ({
      ...summarizeSlingshotRound(round),
      mode: 'pve',
      seed: round.seed,
      ...entry.figures(round.level_index),
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }),
    onLeave: (figures) => (figures.result === 'win' ? { ...figures, ...keepWon() } : { ...figures, result: 'draw' }),
    step,
    draw(stage, run, ahead) {
      const { ctx, W, H } = stage
      if (!game.isBefore.value) return drawSlingshot(stage, run, ahead)
      // A card covers the lower part.
      ctx.fillStyle = '#7DB488'
      ctx.fillRect(0, 0, W, H)
      drawSlingshot({ ctx, W, H: 0.58 * H }, run, ahead, true)
    },
    touch: { start: take, move: pull, end: shoot, cancel: letGo, letGo },
  })
  game.levelId.value = getSlingshotLevel(readLastLevel()).id

  /** The egg flies the other way than it was drawn, wherever the finger began. */
  function aimOf({ start, at }: NonNullable<SlingshotRun['drag']>): { angle: number; power: number } {
    const [dx, dy] = [start.x - at.x, start.y - at.y]
    const { scale } = slingshotView(game.size, 0)
    return { angle: Math.atan2(dy, dx), power: Math.min(1, Math.hypot(dx, dy) / scale / SLINGSHOT_PHYSICS.maxPull) }
  }

  function take(at: Point) {
    if (game.state.round.status === 'ready') game.state.drag = { start: at, at, isActive: false }
    game.show()
  }

  function pull(at: Point) {
    const { drag, round } = game.state
    if (!drag) return
    drag.at = at
    drag.isActive ||= Math.hypot(at.x - drag.start.x, at.y - drag.start.y) >= SHORTEST_DRAG
    if (drag.isActive) game.state.path = previewTrajectory(round, aimOf(drag))
    game.show()
  }

  function shoot() {
    const { drag, round } = game.state
    if (drag?.isActive) {
      const { angle, power } = aimOf(drag)
      launchEgg(round, angle, power)
    }
    letGo()
  }

  function letGo() {
    Object.assign(game.state, { drag: undefined, path: [] })
    game.show()
  }

  function step(run: SlingshotRun, seconds: number) {
    const { round } = run
    run.joy = Math.max(0, run.joy - seconds)
    const standing = remainingBreakables(round)
    stepSlingshot(round, seconds)
    const n = remainingBreakables(round).length
    if (n && n < standing.length) game.notify({ key: 'duckSlingshotPage.targetRemainingFmt', values: { n } })
    const view = slingshotView(game.size, run.camera)
    for (const { destroyed, type, x, y, color, points } of standing) {
      if (!destroyed) continue
      run.joy = JOY_SECONDS
      const at = view.toCanvas({ x, y })
      game.effects.sparks(at.x, at.y, { colour: color, count: type === 'block' ? 12 : 9, speed: 110, size: 5 })
      game.effects.words(at.x, at.y, `+${points}`)
    }
    const target = round.current ? round.current.x - 0.8 * view.width : VIEW_FROM
    run.camera +=
      (clamp(target, VIEW_FROM, Math.max(VIEW_FROM, SLINGSHOT_WORLD.width - view.width)) - run.camera) * Math.min(1, 7 * seconds)

    if (round.status !== 'cleared' && !isSlingshotLost(round)) return
    run.over += seconds
    if (run.over < LAST_SECONDS) return
    game.end(keepStars().result)
  }

  function keepStars() {
    const summary = summarizeSlingshotRound(game.state.round)
    best.value = keepSlingshotResult(best.value, summary.level_index, summary.stars)
    return summary
  }
  /** Whoever goes right after the last hit, while the egg still rolls, has won all the same. */
  function keepWon() {
    clearSlingshot(game.state.round)
    return keepStars()
  }

  async function next() {
    const won = game.levelId.value
    game.levelId.value = getSlingshotLevel(game.level.value.level + 1).id
    await game.play()
    // No round was granted: the card still speaks of the level that was won.
    if (game.phase.value === 'over') game.levelId.value = won
  }
  return Object.assign(game, useLeaveQuestion(game, textsOf('duckSlingshotPage')), { stars: best, next })
}
