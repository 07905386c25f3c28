/**
 * A moving game, from the choice of a difficulty to the settled eggs. It tells how a round begins, steps and looks; `CanvasRound`
 * draws the page around it and tells of fingers:
 *   const game = useCanvasRound('duck_dash', {
 *     levels: DASH_LEVELS,
 *     every: 1 / 30,
 *     deal: (level, seed) => openDash(level.id, seed),       what `step` changes; it is never reactive
 *     opening: (level) => ({ difficulty_id: level.id }),     what the server is told of a round that begins
 *     look: (run) => ({ score: run.score, … }),              what the page shows, as `game.seen`
 *     figures: (run) => ({ score: run.score, … }),           what the server is told at the end, and the last card, as `game.result`
 *     step: (run, seconds) => { … if (isOver(run)) game.end('win') },
 *     draw: ({ ctx, W, H }, run, ahead) => { … },
 *     touch: { start: (point, finger) => … },
 *     onLeave: (figures, how) => ({ ...figures, result: 'lose', exit_reason: how }),
 *   })
 * `deal` stands before what takes its state, so that the types follow. `game.notify({ key, icon })` says something for a moment,
 * `game.effects` flashes up over the picture, and `game.show()` brings `seen` up to date at once, where a tenth of a second is too late.
 */
import { onHide } from '@dcloudio/uni-app'
import { computed, ref, shallowRef, watch } from 'vue'
import type { GamePlaySession } from '@/api/modules/game'
import { canvasEffects } from '@/game-kit/canvas/effects'
import { iconsCome } from '@/game-kit/canvas/pictures'
import { showToast } from '@/utils/dialog'
import { countIn, numberOf, recordOf } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { t, type TextKey, textsOf } from '@/utils/i18n'
import { readStorageSafe } from '@/utils/storage'
import { onPageQuery } from './onPageQuery'
import { useAction } from './useAction'
import { useFleeting } from './useFleeting'
import type { GameCanvas } from './useGameCanvas'
import { useGameRound, type RoundOptions } from './useGameRound'
import { useLeaveQuestion } from './useLeaveQuestion'
import type { Point, PointerSteps } from './usePointer'

type Figures = Record<string, unknown>
/** The canvas once it can be drawn on. */
export type Stage = GameCanvas & { readonly ctx: CanvasRenderingContext2D }

/** A place on the canvas, and the canvas's size, in px. */
export type StagePoint = Point & { W: number; H: number }
type Touched = (at: StagePoint, finger: number) => void
/** Fingers on the canvas, while the round is played. When it rests, `letGo` drops what they hold, without an effect. */
export interface StageTouch {
  start?: Touched
  move?: Touched
  end?: Touched
  /** The phone took the touch away. Without it, that is an end like any other. */
  cancel?: Touched
  letGo?: () => void
}

/** What is said for a moment. */
export interface GameNotice {
  /** The key of its words, and what they name. */
  key: TextKey
  values?: Record<string, string | number>
  /** Of the icon font. */
  icon?: string
  ms?: number
}

interface Rules<Level, State, Seen, Result> extends Omit<RoundOptions, 'onLeave'> {
  /** The difficulties; the first one is chosen, unless the page's address names another. */
  levels: readonly Level[]
  /** Seconds of a step. Games that read their own clock step in `draw`, and leave out both. */
  every?: number
  step?: (state: State, seconds: number) => void
  deal: (level: Level, seed: number) => State
  figures: (state: State, level: Level) => Result
  opening?: (level: Level, state: State) => Figures
  /** What the server told as it opened the round. */
  opened?: (answer: Partial<GamePlaySession>) => void
  look: (state: State) => Seen
  /** `ahead` are the seconds since the last step: what is drawn so much further on its way glides. */
  draw: (stage: Stage, state: State, ahead: number) => void
  touch?: StageTouch
  fingers?: number
  /** What is told of a round that is given up, for another one ("restart") or altogether. Without it such a round stays unsettled. */
  onLeave?: (figures: Result, how: 'restart' | 'cancelled') => Figures
  /** Beginning anew is no new round for the server: only the last try is settled. */
  keepsSession?: boolean
  /** The eggs that a round should bring, in games that do not pay by score. */
  expected?: (figures: Result) => number
  /** Where the best score is kept on the device. */
  bestAt?: string
  /** The key of what is said when the canvas is not there. */
  noCanvas?: TextKey
}

/** Nobody reads figures that change more often. */
const LOOK_EVERY = 0.1
/** What flashed up with the last move is seen to its end. */
const LAST_EFFECTS_MS = 1200
const SEEDS = 2147483647
/** Whoever wants to play waits no longer for the start. */
const START_MS = 7000
const FRAMES = 40

/** Drawing the page takes longer than the picture: it is left out while no figure has changed. What lies deeper may have. */
const isSame = (one: unknown, other: unknown) =>
  Object.entries(recordOf(other)).every(([name, value]) => typeof value !== 'object' && Object.is(value, recordOf(one)[name]))

export function useCanvasRound<Level extends { id: string }, State, Seen, Result extends { score: number }>(
  gameType: string,
  {
    levels,
    every,
    step,
    deal,
    opening,
    opened,
    figures,
    look,
    draw,
    touch,
    fingers,
    onLeave,
    keepsSession,
    expected,
    bestAt,
    noCanvas = 'gameKit.noCanvas',
    ...more
  }: Rules<Level, State, Seen, Result>,
) {
  let state: State
  let canvas: GameCanvas | undefined
  const giveUp = onLeave && ((how: 'restart' | 'cancelled', run = state) => ({ score: 0, ...onLeave(figures(run, level.value), how) }))
  const round = useGameRound(gameType, { patience: START_MS, ...more, onLeave: giveUp && (() => giveUp('cancelled')) })
  const { phase } = round
  const wishes = usePersonalizationStore()
  const effects = canvasEffects(() => wishes.accessibilitySettings.reduceMotion)
  const notice = useFleeting<GameNotice>(1500)

  const levelId = ref(levels[0]!.id)
  const level = computed(() => levels.find(({ id }) => id === levelId.value) ?? levels[0]!)
  const result = shallowRef<Result>()
  const hasWon = ref(false)
  /** Fishing kept it as a plain number. */
  const readBest = () =>
    bestAt ? readSave(bestAt, (save) => countIn(save, 'best_score')) || Math.max(0, numberOf(readStorageSafe<unknown>(bestAt, 0))) : 0
  const best = ref(readBest())

  // ── what is seen ──
  const seen = shallowRef() as { value: Seen }
  function show() {
    const next = look(state)
    if (!seen.value || !isSame(seen.value, next)) seen.value = next
  }

  function redeal() {
    state = deal(level.value, 1)
    show()
    paintStill()
  }
  watch(levelId, redeal)
  onPageQuery(({ difficulty }) => {
    if (levels.some(({ id }) => id === difficulty)) levelId.value = difficulty!
  })

  /** A frame; also one that stands still, behind a card or after the canvas has changed its size. */
  function paint(ahead = 0, passed = 0) {
    if (canvas?.ctx) effects.draw(canvas.ctx, passed, () => draw(canvas as Stage, state, ahead))
  }
  function paintStill() {
    paint()
    void iconsCome().then(() => paint())
  }

  let sinceLook = 0
  let lastFrames: number[] = []
  /** Seconds of the round, without its rests. */
  const played = ref(0)
  /** Frames a second, as they came lately. */
  const pace = ref(0)

  function run() {
    canvas?.run({
      every,
      step: step && ((seconds) => step(state, seconds)),
      draw(ahead, passed) {
        paint(ahead, passed)
        if (passed) lastFrames = [...lastFrames.slice(1 - FRAMES), passed]
        sinceLook += passed
        if (sinceLook < LOOK_EVERY) return
        played.value += sinceLook
        sinceLook = 0
        show()
      },
    })
  }

  function rest() {
    canvas?.stop()
    touch?.letGo?.()
    pace.value = Math.round(lastFrames.length / lastFrames.reduce((sum, seconds) => sum + seconds, 0)) || 0
    show()
  }

  // ── the round ──
  const { busy, run: play } = useAction(async () => {
    const isOpen = phase.value === 'playing' || phase.value === 'paused'
    if (canvas && !(await canvas.ready())?.ctx) {
      // It is looked for again meanwhile.
      void canvas.resize()
      return showToast(t(noCanvas))
    }
    canvas?.stop()
    if (isOpen && giveUp && !keepsSession) void round.settle('restart', giveUp('restart'))
    const next = deal(level.value, Date.now() % SEEDS)
    const unplayed = giveUp && (() => giveUp('cancelled', next))
    const answer = await round.start({ ...opening?.(level.value, next) }, unplayed)
    if (!answer) return phase.value === 'over' ? paint() : redeal()
    opened?.(answer)

    state = next
    result.value = undefined
    hasWon.value = false
    lastFrames = []
    played.value = 0
    effects.clear()
    notice.clear()
    show()
    playTapCue()
    run()
    // The page was covered while the server answered.
    if (canvas?.paused) pause()
  })

  /** `how` is the word for the server. Where two play and "nobody" won, no music tells of it. */
  function end(how: string, won: boolean | 'nobody' = how === 'win') {
    if (phase.value !== 'playing' && phase.value !== 'paused') return
    rest()
    hasWon.value = won === true
    const summary = (result.value = figures(state, level.value))
    if (bestAt && summary.score > best.value) writeSave(bestAt, { best_score: (best.value = summary.score) })
    void round.settle(how, { ...summary }, expected?.(summary))
    if (won !== 'nobody') playEndCue(won)
    canvas?.run({ draw: (_, passed) => paint(0, passed) })
    setTimeout(() => phase.value !== 'playing' && canvas?.stop(), LAST_EFFECTS_MS)
  }

  function pause() {
    if (phase.value !== 'playing') return
    phase.value = 'paused'
    rest()
  }
  function resume() {
    if (phase.value !== 'paused') return
    phase.value = 'playing'
    playTapCue()
    run()
  }
  onHide(pause)

  /** In px; before the canvas is measured, what is usual. */
  const size = () => ({ W: canvas?.W || 375, H: canvas?.H || 520 })
  const touchHandler = (what: 'start' | 'move' | 'end' | 'cancel') => (point: Point, finger: number) => {
    if (phase.value === 'playing') touch?.[what]?.({ ...point, ...size() }, finger)
  }

  state = deal(level.value, 1)
  show()

  return {
    ...round,
    ...useLeaveQuestion({ phase, pause, resume }, textsOf('gameKit'), played),
    busy,
    levelId,
    level,
    result,
    hasWon,
    best,
    seen: computed(() => seen.value),
    pace,
    notice: notice.shown,
    notify: (next: GameNotice) => notice.show(next, next.ms),
    effects,
    show,
    /** Something else that a round depends on was chosen. */
    redeal,
    play,
    end,
    pause() {
      if (phase.value === 'playing') playTapCue()
      pause()
    },
    resume,
    /** A round that rests is given up for it. */
    changeLevel() {
      if (phase.value === 'paused' && giveUp) void round.settle('cancelled', giveUp('cancelled'))
      round.backToSetup()
      redeal()
    },
    /** The round as it stands, for what fingers do to it. A copy by `{ ...game }` keeps the first one: add to it with `Object.assign(game, …)`. */
    get state() {
      return state
    },
    get size() {
      return size()
    },
    fingers,
    touch: {
      holds: true,
      start: touchHandler('start'),
      move: touchHandler('move'),
      end: touchHandler('end'),
      ...(touch?.cancel && { cancel: touchHandler('cancel') }),
    } satisfies PointerSteps,
    /** `CanvasRound` brings the canvas. */
    attach(newCanvas: GameCanvas) {
      canvas = newCanvas
      canvas.onResize = () => paint()
      void canvas.ready().then(paintStill)
    },
  }
}
