/** A run through the brain levels: what a member does is judged, and what follows from it is seen, heard, said and sent. */
import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import type { Room } from '@/components/game/board-room'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { confirmDialog } from '@/utils/dialog'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { bestScoreAt } from '../best-score'
import { brainValidateLevels } from './check'
import { brainJudge, brainNewLevelState, type BrainEvent, type BrainFeedback, type BrainVerdict } from './judge'
import { sceneIn } from './layout'
import { BRAIN_LEVELS, brainLevelOf } from './levels'
import { BRAIN_HINTS, BRAIN_TIME, brainClearLevel, brainNewRun, brainRunScore, brainTickRun, brainTotalStars, brainUseHint } from './run'
import { showThing } from './show'
import { useHand } from './useHand'
import { useShakes } from './useShakes'

/**
 * Feedback without an entry here shows no notice.
 */
const NUDGES: Partial<Record<BrainFeedback, TextKeys['brainLevelsPage']>> = {
  wrong: 'nudgeWrong',
  progress: 'nudgeProgress',
  need_more: 'nudgeNeedMore',
  early: 'nudgeEarly',
  over: 'nudgeOver',
  failed: 'levelFailedToast',
}
/** The solved level is seen for a moment. */
const NEXT_MS = 520
/** An exact count is judged when no tap has followed for so long. */
const SETTLED_MS = 900
/**
 * Kinds of answer that depend on passing time; levels of other kinds are sent no ticks.
 */
const TICKING = ['wait', 'tap_after', 'tap_count']

const best = bestScoreAt('brain_levels_best')
const say = textsOf('brainLevelsPage')
const nothingAtStake = { wager: 0, player_settlement: false, cash_settlement: false }

/** `room` is what the round leaves to the board. */
export function useBrainLevels(room: Ref<Room>) {
  // Faulty level data is only logged, and the page goes on with it.
  const { ok, errors } = brainValidateLevels(BRAIN_LEVELS)
  if (!ok) logger.error('[brain_levels] 关卡数据校验未通过:', errors)

  const clock = useClockRound('brain_levels', {
    patience: 7000,
    // Counts the full time, so the run is lost even if the last second seen was an earlier one.
    onTimeUp: () => count(BRAIN_TIME),
    leftAs: 'lose',
    onLeave: () => leaveRun(),
    onBegin: () => lay(),
  })
  const { phase, elapsed } = clock
  const { later } = usePageTimers()

  // Run and state are shallow: they must be replaced whole, as a change inside them would not be
  // noticed.
  const run = shallowRef(brainNewRun())
  const state = shallowRef(brainNewLevelState(BRAIN_LEVELS[0]!))
  /** The one that is seen, also for the moment after it was cleared. */
  const level = computed(() => brainLevelOf(state.value.levelId)!)
  const size = computed(() => sceneIn(room.value, clock.isBefore.value, level.value.answer.kind === 'input'))
  const bestScore = ref(best.read())
  const isHinted = ref(false)
  const typed = ref('')
  const notice = useFleeting<{ key: TextKey; isBad?: boolean }>(1600)
  // The second of the run at which the level was loaded; ticks are counted from it.
  let levelSince = 0
  let callOffNext = () => {}
  let callOffSettling = () => {}

  let shakeCount = 0
  // The event carries the total since the level was loaded, not a single shake.
  const countShake = () => send({ type: 'shake', count: ++shakeCount })
  const shakes = useShakes(countShake)
  const needsShakes = () => level.value.answer.kind.startsWith('shake')
  const hand = useHand({
    items: () => level.value.scene.items,
    size: () => size.value,
    send,
    // The order matters: a shake is counted only if the sensor is silent and the level wants
    // shakes. Otherwise the hand sends the swipe as a swipe.
    takeAsShake: () => shakes.isSilent() && needsShakes() && !!countShake(),
  })

  const things = computed(() => {
    const [drag, slide, places] = [hand.drag.value, hand.slide.value, hand.places.value]
    return hand.things.value.map((item) => showThing(item, level.value, state.value, { drag, slide, places }))
  })

  const isOpen = () => phase.value === 'playing' || phase.value === 'paused'

  function nudge(feedback: BrainFeedback | '', isBad = ['wrong', 'over', 'failed'].includes(feedback)) {
    const key = feedback && NUDGES[feedback]
    if (key) notice.show({ key: `brainLevelsPage.${key}`, isBad })
  }

  // The way of every event, from fingers, sensor, clock or text field, to the judge. Outside an
  // open round it gives undefined and changes nothing. The old failure is read before the state is
  // replaced, so that the error cue sounds only once; the new state is in place before clear reads
  // it.
  function send(event: BrainEvent): BrainVerdict | undefined {
    if (!isOpen()) return undefined
    const hadFailed = state.value.failed
    const verdict = brainJudge(level.value, state.value, event)
    const { matched, win, failed, feedback } = verdict
    state.value = verdict.state
    if (matched) run.value = { ...run.value, eventCount: run.value.eventCount + 1 }
    if (failed) {
      callOffSettling()
      // Each second tells it again, which would take the place of a hint.
      if (event.type !== 'tick' || !hadFailed) nudge('failed')
      if (!hadFailed) playErrorCue()
    } else if (win) clear()
    else if (matched) {
      // A hint that was paid for stays, where each second brings a word of its own.
      if (event.type !== 'tick' || !isHinted.value) nudge(feedback)
      if (feedback === 'wrong') playErrorCue()
      else if (event.type !== 'tick') playTapCue()
      if (event.type === 'tap' && level.value.answer.exact) {
        // Each tap puts the judging off again: seven quick taps are settled once, 900 ms after the
        // last.
        callOffSettling()
        callOffSettling = later(SETTLED_MS, () => send({ type: 'settle' }))
      }
    }
    return verdict
  }

  // The run moves on to the next level at once, while the state, and so the level seen, stays
  // until load 520 ms later. The last level gives the run a result instead, and ends it without
  // that moment.
  function clear() {
    callOffSettling()
    run.value = brainClearLevel(run.value, level.value.id, state.value)
    if (run.value.result) return end('win')
    nudge('progress')
    playCoinCue()
    callOffNext = later(NEXT_MS, load)
  }

  /** Begins the level at which the run is, anew if need be. */
  function load() {
    // A retry may come while the next level is waiting to load; without this it would be loaded a
    // second time and lose what was done in it.
    callOffNext()
    callOffSettling()
    state.value = brainNewLevelState(brainLevelOf(run.value.levelId)!)
    levelSince = elapsed.value
    shakeCount = 0
    typed.value = ''
    isHinted.value = false
    notice.clear()
    hand.reset()
    // Comes after the new state, because needsShakes looks at the level that the state names.
    shakes.watch(needsShakes())
  }

  function count(seconds: number) {
    if (!isOpen()) return
    // A level loaded at second 40 is told 12 at second 52. The tick goes before the run's own
    // time, so a last level that it solves is a win even in the final second: brainTickRun leaves
    // a run with a result alone.
    if (TICKING.includes(level.value.answer.kind)) send({ type: 'tick', seconds: seconds - levelSince })
    run.value = brainTickRun(run.value, seconds)
    if (run.value.result === 'lose') end('lose')
  }
  watch(elapsed, count)

  // Stops what could still act on the run by itself: both timers and the watch on the sensor.
  function rest() {
    callOffNext()
    callOffSettling()
    shakes.watch(false)
  }

  // Only a win brings the time bonus into the score.
  const sent = (result: 'win' | 'lose') => ({
    score: brainRunScore(run.value, result === 'win'),
    duration_seconds: elapsed.value,
    event_count: run.value.eventCount,
    result,
    mode: 'pve',
    levels_cleared: run.value.cleared.length,
    stars: brainTotalStars(run.value),
    hints_used: run.value.hintsUsed,
    level: run.value.levelId,
    level_count: BRAIN_LEVELS.length,
    ...nothingAtStake,
  })

  /** What was cleared so far counts. */
  function leaveRun() {
    const figures = sent('lose')
    bestScore.value = best.keep(figures.score)
    return figures
  }

  function end(result: 'win' | 'lose') {
    rest()
    const figures = sent(result)
    bestScore.value = best.keep(figures.score)
    void clock.settle(result, figures)
    playEndCue(result === 'win')
  }

  const { busy, run: begin } = useAction(async () => {
    // A round that is still open is settled with its figures before the next is asked for, while
    // the run still holds them.
    if (isOpen()) void clock.settle('restart', leaveRun())
    rest()
    const options = { mode: 'pve', level_count: BRAIN_LEVELS.length, hints_per_run: BRAIN_HINTS, ...nothingAtStake }
    const isGranted = await clock.start(options, BRAIN_TIME)
    // The last run stays under its card until the next one is granted.
    if (isGranted) playTapCue()
    else if (phase.value === 'setup') lay()
  })
  function lay() {
    run.value = brainNewRun()
    load()
  }

  // Joined below with the clock's own asking, so either question shows as one flag.
  const asking = ref(false)
  async function play() {
    if (isOpen()) {
      asking.value = true
      const isSure = await confirmDialog({
        title: say('restartConfirmTitle'),
        note: say('restartConfirmContent'),
        yes: say('restartConfirmOk'),
        no: say('restartConfirmCancel'),
      })
      asking.value = false
      if (!isSure) return
    }
    await begin()
  }

  function retry() {
    if (phase.value !== 'playing') return
    // The run still remembers a hint for this level, so three stars stay out of reach, but
    // isHinted is cleared and showing the hint again takes another one. The notice must follow, as
    // load clears notices.
    load()
    notice.show({ key: 'brainLevelsPage.btnRetryLevel' })
    playTapCue()
  }

  function hint() {
    // A level that was just solved takes no hint during the moment it is still seen.
    if (phase.value !== 'playing' || isHinted.value || state.value.win) return
    const { run: next, ok: isGiven } = brainUseHint(run.value, level.value.id)
    if (!isGiven) return notice.show({ key: 'brainLevelsPage.hintEmptyToast' })
    run.value = next
    isHinted.value = true
    notice.clear()
    playTapCue()
  }

  function submit() {
    if (phase.value !== 'playing') return
    // Blank input is never sent, so it can't count as a mistake.
    if (!typed.value.trim()) return notice.show({ key: 'brainLevelsPage.inputPlaceholder' })
    const verdict = send({ type: 'input', value: typed.value })
    // Shown after send, so it takes the place of the general nudge.
    if (verdict?.matched && !verdict.win) notice.show({ key: 'brainLevelsPage.inputWrongToast', isBad: true })
  }

  // The clock is spread first, so that asking and other names given below replace its own.
  return {
    ...clock,
    busy,
    asking: computed(() => asking.value || clock.asking.value),
    run,
    level,
    state,
    things,
    size,
    steps: hand.steps,
    typed,
    isHinted,
    bestScore,
    result: computed(() => ({ score: brainRunScore(run.value, run.value.result === 'win') })),
    notice: notice.shown,
    play,
    retry,
    hint,
    submit,
    // Words of the question lie outside the scene, so their taps go to the judge without passing
    // through the hand.
    tapWord: (id: string) => send({ type: 'tap', id }),
  }
}
