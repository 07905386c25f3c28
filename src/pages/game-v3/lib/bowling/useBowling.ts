/** A round of bowling: how one aims and throws, how the ball is seen to roll, and what is heard, said and sent. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { clamp } from '@/utils/clamp'
import { usePageTimers } from '@/composables/usePageTimers'
import type { Point } from '@/composables/usePointer'
import { playCoinCue, playErrorCue, playTapCue, playWinCue } from '@/game-kit/sound'
import type { TextKeys } from '@/utils/i18n'
import { BOWLING_PINS } from './lanes'
import { createBowlingRound, rollBowlingBall, scoreFrames, speedOf, summarizeBowling, type Roll } from './rules'

const STEP_MS = 26
/** After so many steps nobody needs to hear any more that it was thrown. */
const SET_OUT = 16
/** The pins lie for so long, until the next ones are set up or the card comes. */
const REST_MS = 720
const [WIDEST, STRONGEST, WEAKEST] = [70, 100, 30]
const SEEDS = 2147483647

export function useBowling() {
  // The clock only counts.
  const round = useClockRound('bowling', { onTimeUp: () => {}, onLeave: () => leftFigures('unload') })
  const { phase, elapsed } = round
  const levelId = ref('easy')
  const state = shallowRef(createBowlingRound())
  const aim = ref(0)
  const power = ref(64)
  /** The ball on its way, or at its end while the pins still lie there. */
  const rolling = shallowRef<{ roll: Roll; next: typeof state.value }>()
  const step = ref(0)
  /** `isGlad`: the duck is, too. */
  const speech = shallowRef<{ key: TextKeys['bowlingPage']; n?: number; isGlad?: boolean }>({ key: 'ready' })
  const result = shallowRef<ReturnType<typeof summarizeBowling>>()
  const { later } = usePageTimers()
  let callOff = () => {}

  const score = computed(() => scoreFrames(state.value.rolls))
  watch(levelId, (id) => void (state.value = createBowlingRound(id)))

  // ── a round ──
  function figures(reason: string, points = score.value.total) {
    const { level, frameIndex, rolls } = state.value
    const { total, strikes, spares } = score.value
    return {
      score: points,
      reason,
      difficulty: level.id,
      frame_index: frameIndex,
      roll_index: rolls[frameIndex]?.length ?? 0,
      frames_completed: rolls.length,
      pins_knocked: total,
      strikes,
      spares,
      event_count: rolls.flat().length,
      duration_seconds: elapsed.value,
    }
  }

  /** Whoever goes while the last ball still rolls has played to the end. */
  function leftFigures(reason: string) {
    const last = rolling.value?.next
    if (!last?.isComplete) return figures(reason)
    state.value = last
    return { ...figures('complete', summarizeBowling(last, elapsed.value).score), result: 'win' }
  }

  function prepare(seed?: number) {
    callOff()
    state.value = createBowlingRound(levelId.value, seed)
    rolling.value = undefined
    aim.value = 0
    power.value = 64
    speech.value = { key: 'ready' }
  }

  const { busy, run: play } = useAction(async () => {
    callOff()
    void round.settle('restart', leftFigures('restart'))
    const seed = Date.now() % SEEDS
    const { level, lane } = createBowlingRound(levelId.value, seed)
    const options = { frame_count: level.frames, pin_count: 10, lane_preset_id: lane.preset.id, obstacle_count: lane.obstacles.length }
    const isGranted = await round.start({ difficulty: level.id, ...options }, Infinity, () => ({ reason: 'unload' }))
    if (!isGranted) return phase.value === 'setup' ? prepare() : undefined
    prepare(seed)
    result.value = undefined
    playTapCue()
  })

  function finish() {
    result.value = summarizeBowling(state.value, elapsed.value)
    void round.settle('win', figures('complete', result.value.score))
    playWinCue()
  }

  // ── a throw ──
  const canThrow = computed(() => phase.value === 'playing' && !busy.value && !rolling.value && !state.value.isComplete)
  const how = computed(() => ({ aim: (aim.value / WIDEST) * state.value.level.controlScale, power: power.value / 100 }))

  function throwBall() {
    const rolled = canThrow.value && rollBowlingBall(state.value, how.value)
    if (!rolled) return
    rolling.value = { roll: rolled.roll, next: rolled.round }
    step.value = 0
    speech.value = { key: 'thrown' }
    playTapCue()
    roll()
  }

  /** From one place of its path to the next; it waits while the round rests. */
  function roll() {
    callOff = later(STEP_MS, () => {
      const now = rolling.value
      if (!now || phase.value !== 'playing') return
      if (step.value < now.roll.path.length - 1) {
        if (++step.value === SET_OUT) speech.value = { key: 'rolling' }
        return roll()
      }
      tell(now.roll, now.next.isComplete)
      rest()
    })
  }
  function rest() {
    callOff = later(REST_MS, () => {
      if (!rolling.value || phase.value !== 'playing') return
      state.value = rolling.value.next
      rolling.value = undefined
      if (state.value.isComplete) return finish()
      const { key } = speech.value
      if (key === 'strike' || key === 'spare') speech.value = { key: `${key}Counts`, isGlad: true }
    })
  }

  /** No roll follows the last one, so nothing can be added to it. */
  function tell({ strike, spare, points }: Roll, isLast: boolean) {
    if (strike || spare) {
      speech.value = { key: strike ? 'strike' : isLast ? 'lastSpare' : 'spare', isGlad: true }
      return playCoinCue()
    }
    speech.value = { key: points ? 'knocked' : 'missed', n: points }
    if (points) playTapCue()
    else playErrorCue()
  }

  /** Those fall first that the ball reaches first. */
  const fallen = computed(() => {
    if (!rolling.value) return 0
    const { knocked, path } = rolling.value.roll
    if (step.value >= path.length - 1) return knocked.length
    return knocked.filter((no) => BOWLING_PINS[no - 1]!.z <= path[step.value]!.z + 0.12).length
  })
  // Only when one more falls is the rack drawn anew.
  const pins = computed(() => {
    const down = [...(rolling.value?.roll.knocked ?? [])].sort((one, other) => one - other).slice(0, fallen.value)
    return state.value.pins.map((pin) => ({ ...pin, standing: pin.standing && !down.includes(pin.number) }))
  })

  // ── aiming ──
  // While a ball rolls, the sliders are set for the next one.
  const setAim = (value: number) => void (aim.value = Math.round(clamp(value || 0, -WIDEST, WIDEST)))
  const setPower = (value: number) => void (power.value = Math.round(clamp(value || WEAKEST, WEAKEST, STRONGEST)))
  let from: (Point & { aim: number; power: number }) | undefined
  const touch = {
    start: (point: Point) => void (from = canThrow.value ? { ...point, aim: aim.value, power: power.value } : undefined),
    move({ x, y }: Point) {
      if (!from || !canThrow.value) return
      setAim(from.aim + 0.42 * (x - from.x))
      if (from.y - y > 8) setPower(from.power + 0.34 * (from.y - y))
    },
    end: () => void (from = undefined),
  }

  return {
    phase,
    isBefore: round.isBefore,
    reward: round.reward,
    sendAgain: round.sendAgain,
    elapsed,
    busy,
    levelId,
    state,
    score,
    speech,
    result,
    play,
    pause: round.pause,
    resume() {
      round.resume()
      // A short rest has not stopped the ball's last step.
      callOff()
      if (!rolling.value) return
      if (step.value < rolling.value.roll.path.length - 1) roll()
      else rest()
    },
    changeLevel() {
      round.backToSetup()
      prepare()
    },
    /** The first way back lets a round rest, the second one leaves it. */
    leave() {
      if (phase.value === 'playing') {
        round.pause()
        return false
      }
      if (phase.value === 'paused') void round.settle('cancelled', leftFigures('exit'))
      return true
    },
    asking: ref(false),

    aim,
    power,
    setAim,
    setPower,
    canThrow,
    throwBall,
    touch,
    /** How the ball would set out. */
    speed: computed(() => (canThrow.value || round.isBefore.value ? speedOf(how.value) : undefined)),
    ball: computed(() => rolling.value?.roll.path[step.value] ?? { x: 0, z: 0 }),
    trail: computed(() => rolling.value?.roll.path.slice(0, step.value) ?? []),
    pins,
  }
}
