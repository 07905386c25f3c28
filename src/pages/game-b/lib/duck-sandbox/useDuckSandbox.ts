/** A minute in the sandbox: what a finger pours or wipes away, what flashes when things react, and what the server is told. */
import { ref } from 'vue'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { playTapCue } from '@/game-kit/sound'
import { boxIn, cellAt, drawSandbox, isOnBox } from './draw'
import { SAND, SANDBOX_MATERIALS, SANDBOX_REACTIONS, type Reaction } from './materials'
import { clearSandbox, endSandboxRound, eraseCells, paintMaterial, stepSandbox, summarizeSandbox } from './rules'
import { createSandbox, MAX_SCORE, SANDBOX_SECONDS, type SandboxState } from './state'

/**
 * Radii handed to the rules: the eraser reaches one further than the brush, so wiping along a
 * painted line leaves no rim.
 */
const [BRUSH, ERASER] = [2, 3]
/** Between two dabs of a stroke, in px. */
const STROKE = 6
const SPARKS = ['#7FE3C3', '#FFB547', '#D9EDF7']

/**
 * Joins the rules of the sandbox to the canvas round: touches change the state directly, `step`
 * moves it on thirty times a second, and `look` turns it into what the page shows. `last` and
 * `flash` are plain variables because only the touch handlers and the drawing read them.
 */
export function useDuckSandbox() {
  const material = ref<number>(SAND)
  const isErasing = ref(false)
  let last: StagePoint | undefined
  let flash = 0

  const game = useCanvasRound('duck_sandbox', {
    levels: [{ id: 'solo' }],
    every: 1 / 30,
    bestAt: 'duck_sandbox_best_record',
    deal: (_, seed) => createSandbox({ seed }),
    opening: () => ({
      mode: 'solo',
      time_limit: SANDBOX_SECONDS,
      material_count: SANDBOX_MATERIALS.length,
      reaction_count: Object.keys(SANDBOX_REACTIONS).length,
      wager: 0,
      player_settlement: false,
    }),
    // Thirtieths of a second do not add up exactly. The tiny amount taken off `time_left` keeps
    // 59.0000001 from being shown as 60.
    look: (state) => ({
      score: state.score,
      left: Math.ceil(state.time_left - 1e-6),
      reactions: state.reaction_total,
      kinds: state.material_kinds,
      cells: state.active_cells,
      ...state.reaction_counts,
      isFull: state.score >= MAX_SCORE,
    }),
    figures: (state) => ({
      ...summarizeSandbox(state),
      exit_reason: state.end_reason || 'manual',
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }),
    // Leaving overrides the reason that `figures` worked out, which would otherwise read `manual`
    // for a round still running.
    onLeave: (figures, how) => ({ ...figures, exit_reason: how }),
    step,
    draw: (stage, state) => drawSandbox(stage, state, { isBefore: game.isBefore.value, flash }),
    touch: {
      // A stroke has to begin on the box. If it begins elsewhere, `last` stays unset and the moves
      // that follow paint nothing, even when they cross the box.
      start(at) {
        if (!isOnBox(at)) return
        last = at
        dab(at)
      },
      move: stroke,
      end: letGo,
      letGo,
    },
  })

  // Without this the next move would draw a line from where the finger was lifted.
  function letGo() {
    last = undefined
  }

  // The rules change the state in place, so the counts are copied before the step and compared
  // after it. Any rise in the total sets `flash` back to 1 and throws sparks; at 2.4 a second it
  // fades in about 0.42 seconds.
  function step(state: SandboxState, seconds: number) {
    const before = { ...state.reaction_counts, all: state.reaction_total }
    stepSandbox(state, seconds)
    flash = Math.max(0, flash - 2.4 * seconds)
    if (state.reaction_total > before.all) {
      flash = 1
      const { x, y, wide, high } = boxIn(game.size, false)
      for (const colour of SPARKS) game.effects.sparks(x + wide / 2, y + 0.45 * high, { colour, count: 3, speed: 46, size: 3 })
    }
    // Compares with the counts before the step, so a reaction is announced when its count leaves
    // zero and not at each repeat.
    const isNew = (Object.keys(SANDBOX_REACTIONS) as Reaction[]).find((reaction) => !before[reaction] && state.reaction_counts[reaction])
    if (isNew) game.notify({ key: `duckSandboxPage.${isNew}`, values: { n: SANDBOX_REACTIONS[isNew] }, icon: 'star-filled' })
    if (state.status === 'over') game.end('timeout', true)
  }

  function dab(at: StagePoint) {
    const [x, y] = cellAt(game.state, at)
    if (isErasing.value) eraseCells(game.state, x, y, ERASER)
    else paintMaterial(game.state, material.value, x, y, BRUSH)
  }

  // Touch moves can lie far apart, so the way between two of them is filled with dabs at most
  // `STROKE` px apart on either axis. A move of 20 px to the right gives ceil(20 / 6) = 4 dabs, 5
  // px apart. Even a move of no length dabs once.
  function stroke(at: StagePoint) {
    if (!last) return
    const [dx, dy] = [at.x - last.x, at.y - last.y]
    const steps = Math.max(1, Math.ceil(Math.max(Math.abs(dx), Math.abs(dy)) / STROKE))
    for (let i = 1; i <= steps; i++) dab({ ...at, x: last.x + (dx * i) / steps, y: last.y + (dy * i) / steps })
    last = at
  }

  return Object.assign(game, {
    material,
    isErasing,
    // Choosing a material also puts the eraser away; otherwise the next stroke would still wipe.
    pick(id: number) {
      material.value = id
      isErasing.value = false
      playTapCue()
    },
    toggleEraser() {
      isErasing.value = !isErasing.value
      playTapCue()
    },
    clear() {
      clearSandbox(game.state)
      playTapCue()
      game.show()
    },
    finish() {
      endSandboxRound(game.state, 'manual')
      // Whoever has got all that a round can bring has not given up.
      game.end('manual', game.state.score >= MAX_SCORE)
    },
  })
}
