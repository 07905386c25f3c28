/** A tour from the start button to the settled eggs: the die rolls, then the duck walks, cell by cell. */
import { onHide } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { numberIn } from '@/utils/fields'
import { playCoinCue, playEndCue, playTapCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { dayText } from '@/utils/server-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { NO_STAKE, secondsSince } from '../no-stake'
import { readTourConfig } from './board'
import {
  applyTourItem,
  createTourState,
  isTourFinished,
  resolveTourLanding,
  rollTourDie,
  summarizeTourRound,
  type TourState,
  type TourSummary,
} from './rules'

const GAME = 'duck_store_tour'
const CONFIG = 'duck_store_tour_runtime_config'
/** The day whose first tour was begun. */
const LAST_DAY = 'duck_store_tour_daily_checkin'
/**
 * A path of three cells takes 600 + 3 × 120 = 960 ms: the cells are entered at 600, 720 and 840,
 * and the duck is free again at 960.
 */
const ROLL_MS = 600
const STEP_MS = 120
const LAST_MOVE_MS = 500

/**
 * The state holds what the rules have decided, while face and cell hold what is seen, which lags
 * behind during a move. Rolling, walking and finishing form a chain of single timers, each set by
 * the one before, so that pausing or starting anew has one timer to call off.
 */
export function useDuckStoreTour() {
  const say = textsOf('duckStoreTourPage')
  const { later } = usePageTimers()
  const state = shallowRef(createTourState(1))
  const config = shallowRef(readTourConfig())
  const isDailyDue = ref(false)
  const isRolling = ref(false)
  /** From a roll until the duck stands still. */
  const isMoving = ref(false)
  const face = ref(1)
  /** Where the duck is seen. */
  const cell = ref(0)
  const result = shallowRef<TourSummary>()
  /** What the die has decided already, while it is still seen to roll. */
  let pending: { face: number; state: TourState; path: number[] } | undefined
  let session = { id: 0, cost: 0, startedAt: 0 }
  // Cancels the latest timer of the chain. It does nothing until the first roll, so it can be
  // called at any time.
  let callOff = () => {}

  // The onLeave callback names settlement, which is declared further down; that works because it
  // is read when the callback runs, not here.
  const round = useGameRound(GAME, { onLeave: () => settlement(summarizeTourRound(state.value)), leftAs: 'draw', patience: 7000 })
  const { phase } = round

  // Read again at each start and each return to setup, because the day may have turned while the
  // page stayed open.
  function lookUp() {
    config.value = readTourConfig(readStorageSafe<unknown>(CONFIG, {}))
    isDailyDue.value = readStorageSafe<unknown>(LAST_DAY, '') !== dayText()
  }
  // The old timer is called off first, or it would go on walking the duck over the new board.
  function lay(next: TourState) {
    callOff()
    pending = undefined
    isRolling.value = isMoving.value = false
    state.value = next
    face.value = 1
    cell.value = next.position
  }
  lookUp()

  // Reads the items from the current state and the cost and id from the session, so it has to be
  // called before either is replaced. Session 7 gives the key duck_store_tour:7, and id 0 gives
  // duck_store_tour:local.
  const settlement = (summary: TourSummary) => ({
    ...NO_STAKE,
    score: summary.score,
    duration_seconds: secondsSince(session.startedAt),
    event_count: summary.event_count,
    result: summary.result,
    roll_count: summary.roll_serial,
    normal_turns: summary.completed_turns,
    item_count: state.value.items,
    entry_cost: session.cost,
    idempotency_key: `${GAME}:${session.id || 'local'}`,
  })

  async function play() {
    if (round.starting.value) return
    if (phase.value === 'over') return backToSetup()
    // Whoever starts again is paid for the tour that rests.
    if (phase.value === 'paused') void round.settle('restart', settlement(summarizeTourRound(state.value)))
    // Comes after the resting tour's settlement, which still needs the old state, and before the
    // request, so that no old timer fires during the wait.
    lay(createTourState(1))
    lookUp()
    const dailyFirst = isDailyDue.value
    const answer = await round.start({ mode: 'pve', daily_first: Number(dailyFirst) })
    // Without an answer the day stays unmarked, and the first bonus is still due at the next try.
    if (!answer) return
    const startedAt = Date.now()
    session = { id: answer.session_id ?? 0, cost: numberIn(answer, 'entry_cost', 'entryCost'), startedAt }
    if (dailyFirst) writeStorageSafe(LAST_DAY, dayText())
    isDailyDue.value = false
    // The XOR yields a signed 32-bit number; >>> 0 makes it unsigned, so that -1 would become
    // 4294967295.
    lay(createTourState((startedAt ^ session.id) >>> 0, { config: config.value, dailyFirst }))
    playTapCue()
  }

  const canAct = computed(
    () => phase.value === 'playing' && !isMoving.value && state.value.phase === 'ready' && !isTourFinished(state.value),
  )

  // The outcome is settled here, landing included, but waits in pending until the die has stopped.
  // Until then the state is the one before the roll, which is also what a page left in the
  // meantime settles.
  function roll() {
    if (!canAct.value) return
    const rolled = rollTourDie(state.value)
    const landing = resolveTourLanding(rolled.state)
    pending = { face: rolled.roll, state: landing.state, path: landing.path }
    isRolling.value = isMoving.value = true
    playTapCue()
    callOff = later(ROLL_MS, () => walk(apply()))
  }

  /** What was rolled comes true; gives the way that the duck has to go. */
  function apply(): number[] {
    // Nothing is pending once the walk has begun, so rest can call this at any point of a move
    // without applying a roll twice.
    if (!pending) return []
    const { path } = pending
    face.value = pending.face
    state.value = pending.state
    pending = undefined
    isRolling.value = false
    return path
  }
  // Enters the first cell now and leaves the remainder to the next timer; an empty path means that
  // the duck has arrived. On [4, 5] it shows 4, then 5 after 120 ms, and ends after another 120
  // ms.
  function walk([next, ...rest]: number[]) {
    if (next !== undefined) {
      cell.value = next
      callOff = later(STEP_MS, () => walk(rest))
      return
    }
    if (state.value.last_event?.delta) playCoinCue()
    // isMoving stays true through this last pause; finish clears it.
    if (isTourFinished(state.value)) callOff = later(LAST_MOVE_MS, finish)
    else isMoving.value = false
  }

  function finish() {
    isMoving.value = false
    const summary = (result.value = summarizeTourRound(state.value))
    void round.settle(summary.result, settlement(summary))
    playEndCue(summary.result === 'win')
  }

  /** A move that is under way is over at once. */
  function rest() {
    if (phase.value !== 'playing') return
    // Has to come before the rest: a timer left running would call walk again and could finish the
    // tour a second time.
    callOff()
    apply()
    cell.value = state.value.position
    isMoving.value = false
    if (isTourFinished(state.value)) finish()
    else phase.value = 'paused'
  }
  // No timer needs restarting, because rest brought the move to its end before pausing.
  function resume() {
    if (phase.value === 'paused') phase.value = 'playing'
  }
  onHide(rest)

  function useItem() {
    if (!canAct.value) return
    const used = applyTourItem(state.value)
    if (!used.ok) return
    state.value = used.state
    playTapCue()
    showToast(say('itemApplied'))
  }

  function backToSetup() {
    round.backToSetup()
    lay(createTourState(1))
    lookUp()
  }

  // The later names replace those of the round. Pausing by hand is the same rest as hiding the
  // page, so it too ends a move at once.
  const game = { ...round, busy: round.starting, result, play, pause: rest, resume }
  return Object.assign(game, useLeaveQuestion(game, say), {
    state,
    config,
    isDailyDue,
    isRolling,
    isMoving,
    face,
    cell,
    canAct,
    roll,
    useItem,
  })
}
