/** A round of quick tasks: how long each one stands, what an answer brings, and what is heard, said and sent. */
import { onHide, onShow } from '@dcloudio/uni-app'
import { ref, shallowRef, watch } from 'vue'
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { onPageQuery } from '@/composables/onPageQuery'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { FLASH_LEVELS, flashLevel, TASK_TYPES } from './levels'
import { answerTask, flashStars, missTask, openFlash, type FlashEvent, type FlashRound } from './rules'

const NOTICE_MS = 1200
/** From here on a row sounds better. */
const LONG_ROW = 3
/** Nobody reads a task that fast: what comes sooner was one tap too many on the task before. */
const TOO_SOON_MS = 200

export function useFlashReflex() {
  const clock = useClockRound('flash_reflex', { onTimeUp: () => end('finished'), onLeave: () => figures() })
  const { phase, secondsLeft } = clock
  const levelId = ref<string>(FLASH_LEVELS[0]!.id)
  const round = shallowRef<FlashRound>(openFlash(levelId.value, Math.random))
  const result = shallowRef<{ score: number; stars: number }>()
  const hasWon = ref(false)
  const notice = useFleeting<{ key: TextKey; values?: Record<string, string | number> }>(NOTICE_MS)
  /** How the last answer was, and its number, so that each one is seen. */
  const last = shallowRef({ is: '', no: 0 })
  const { later } = usePageTimers()

  const prepare = () => void (round.value = openFlash(levelId.value, Math.random))
  watch(levelId, prepare)
  onPageQuery(({ difficulty }) => {
    if (FLASH_LEVELS.some(({ id }) => id === difficulty)) levelId.value = difficulty!
  })

  // ── the time of a task: it stands still with the round ──
  let spent = 0
  let since = 0
  let callOff = () => {}
  const elapsed = () => spent + Date.now() - since
  function run() {
    since = Date.now()
    callOff()
    callOff = later(round.value.task!.limit - spent, () => take(missTask(round.value, 'timeout', Math.random)))
  }
  watch(
    phase,
    (now, before) => {
      if (now === 'playing' && before === 'paused') return run()
      callOff()
      if (now === 'paused') spent = elapsed()
    },
    { flush: 'sync' },
  )

  function figures() {
    const { score, hits, misses, bestCombo, level } = round.value
    return {
      score,
      difficulty: level.id,
      correct_count: hits,
      miss_count: misses,
      tasks_completed: hits,
      max_combo: bestCombo,
      duration_seconds: Math.max(1, level.duration - secondsLeft.value),
      event_count: hits + misses,
    }
  }

  let isCovered = false
  onHide(() => void (isCovered = true))
  onShow(() => void (isCovered = false))

  const { busy, run: play } = useAction(async () => {
    void clock.settle('restart', figures())
    // What is asked next begins with a full bar, also where it is the first task once more.
    round.value = { ...round.value, task: undefined }
    const { id, duration, mistakes } = flashLevel(levelId.value)
    const options = { difficulty: id, duration_seconds: duration, mistake_limit: mistakes, task_mix: TASK_TYPES }
    if (!(await clock.start(options, duration))) return phase.value === 'setup' ? prepare() : undefined
    prepare()
    result.value = undefined
    hasWon.value = false
    last.value = { is: '', no: 0 }
    notice.show({ key: 'flashReflexPage.ready' })
    playTapCue()
    spent = 0
    if (phase.value === 'playing') run()
    // The page was covered while the server answered.
    if (isCovered) clock.pause()
  })

  function end(how: 'finished' | 'miss') {
    callOff()
    hasWon.value = how === 'finished'
    result.value = { score: round.value.score, stars: flashStars(round.value) }
    void clock.settle(how, figures())
    round.value = { ...round.value, task: undefined }
    playEndCue(hasWon.value)
  }

  // ── an answer ──
  function take([next, event]: [FlashRound, FlashEvent], isAnswer = false) {
    if (event.type === 'ignored') return
    round.value = next
    tell(event, isAnswer)
    if (event.type === 'progress') return playTapCue()
    last.value = { is: event.type, no: last.value.no + 1 }
    if (event.type === 'miss' && event.isOver) return end('miss')
    if (event.type === 'miss') playErrorCue()
    else if (event.combo >= LONG_ROW) playCoinCue()
    else playTapCue()
    spent = 0
    run()
  }

  function tell(event: Exclude<FlashEvent, { type: 'ignored' }>, isAnswer: boolean) {
    const say = (key: TextKeys['flashReflexPage'], values = {}) => notice.show({ key: `flashReflexPage.${key}`, values })
    if (event.type === 'progress') return say('progress', { n: event.taps, of: event.required })
    if (event.type === 'miss') return say(event.reason === 'timeout' && isAnswer ? 'late' : event.reason)
    say(event.factor > 1 ? 'hitTimes' : 'hit', { n: event.points, times: event.factor.toFixed(1) })
  }

  function answer(choice: string) {
    if (phase.value !== 'playing' || busy.value || elapsed() < TOO_SOON_MS) return
    take(answerTask(round.value, choice, elapsed(), Math.random), true)
  }

  // On a keyboard: arrows for directions, the space bar for taps, 1 to 4 for the keys as they lie.
  const KEYS = ['up', 'down', 'left', 'right', 'tap', '0', '1', '2', '3'] as const
  const names = ['ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowRight', 'Space', 'Digit1', 'Digit2', 'Digit3', 'Digit4']
  useHeldKeys({
    keyboard: Object.fromEntries(names.map((name, i) => [name, KEYS[i]!])),
    onPress: (key) => answer(round.value.task?.options[Number(key)] ?? key),
  })

  return {
    ...clock,
    busy,
    levelId,
    round,
    result,
    hasWon,
    notice: notice.shown,
    last,
    play,
    answer,
    /** Asked for also by whoever closes the rules before a round. */
    resume() {
      if (phase.value !== 'paused') return
      clock.resume()
      notice.show({ key: 'flashReflexPage.resumed' })
    },
    changeLevel() {
      clock.backToSetup()
      prepare()
    },
  }
}
