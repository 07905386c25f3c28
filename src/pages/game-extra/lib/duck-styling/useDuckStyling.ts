/** A game of three themes, from the start button to the settled eggs: what is worn, and what each look was worth. */
import { onHide } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import { useFleeting } from '@/composables/useFleeting'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { usePageTimers } from '@/composables/usePageTimers'
import { numberIn } from '@/utils/fields'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import type { WardrobeSlot } from '@/game-kit/wardrobe'
import { NO_STAKE, secondsSince } from '../no-stake'
import { REQUIRED_SLOTS, STYLING_SLOTS } from './catalogue'
import {
  clearStylingSlot,
  createStylingState,
  currentStylingTheme,
  exitStylingState,
  isLookComplete,
  pickStylingItem,
  randomOutfit,
  scoreStylingRound,
  summarizeStylingRound,
  wearOutfit,
  type StylingRoundResult,
  type StylingSummary,
} from './rules'
import { evaluateLook, starsForLook } from './score'

const GAME = 'duck_styling'
const SEED_MARK = 0x51ed270b
const REVEAL_MS = 260
const RESULT_MS = 1050

export function useDuckStyling() {
  const say = textsOf('duckStylingPage')
  const { later } = usePageTimers()
  const { shown: notice, show: tell, clear } = useFleeting<string>(1800)
  const state = shallowRef(createStylingState(1))
  /** The slot whose pieces lie ready. */
  const slot = ref<WardrobeSlot>('top')
  /** The look that was handed in, while it is judged piece by piece. */
  const scored = shallowRef<StylingRoundResult>()
  const revealed = ref(0)
  const summary = shallowRef<StylingSummary>()
  let session = { id: 0, cost: 0, startedAt: 0 }
  let timers: (() => void)[] = []

  const round = useGameRound(GAME, { onLeave: () => settlement(earlySummary()), leftAs: 'draw', patience: 7000 })
  const { phase } = round

  const settlement = (sum: StylingSummary) => ({
    ...NO_STAKE,
    score: sum.score,
    duration_seconds: secondsSince(session.startedAt),
    event_count: sum.event_count,
    result: sum.result,
    completed_rounds: sum.completed_rounds,
    selection_count: sum.selection_count,
    average_look_score: sum.average_look_score,
    star_average: sum.star_average,
    same_three_count: sum.same_three_count,
    same_two_count: sum.same_two_count,
    conflict_count: sum.conflict_count,
    entry_cost: session.cost,
    idempotency_key: `${GAME}:${session.id || 'local'}`,
  })
  /** Whoever leaves early is paid for the looks that were judged. */
  const earlySummary = () => summarizeStylingRound(exitStylingState(state.value).state)

  function clearTable() {
    timers.forEach((callOff) => callOff())
    timers = []
    scored.value = undefined
    slot.value = 'top'
    clear()
  }

  async function play() {
    if (round.starting.value) return
    if (phase.value === 'paused') void round.settle('restart', settlement(earlySummary()))
    clearTable()
    const answer = await round.start({ mode: 'pve' })
    if (!answer) return
    const startedAt = Date.now()
    session = { id: answer.session_id ?? 0, cost: numberIn(answer, 'entry_cost', 'entryCost'), startedAt }
    state.value = createStylingState((startedAt ^ session.id ^ SEED_MARK) >>> 0)
    playTapCue()
  }

  const isDressing = computed(() => phase.value === 'playing' && !scored.value && state.value.phase === 'picking')

  /** The next tap takes the piece off again. */
  function choose(id: string) {
    if (!isDressing.value) return
    const isWorn = state.value.picks[slot.value] === id
    state.value = (isWorn ? clearStylingSlot(state.value, slot.value) : pickStylingItem(state.value, slot.value, id)).state
    clear()
    // The first piece is on: whoever is new learns how to get to the next.
    if (state.value.selection_count === 1 && !isWorn) tell(say('tapSlotHint'))
    playTapCue()
  }
  function wear(outfit: Partial<Record<string, unknown>>): boolean {
    if (!isDressing.value) return false
    state.value = wearOutfit(state.value, outfit)
    clear()
    playTapCue()
    return true
  }

  function submit() {
    if (!isDressing.value) return
    if (!isLookComplete(state.value)) {
      const missing = REQUIRED_SLOTS.find((name) => !state.value.picks[name])!
      slot.value = missing
      tell(say('missingFmt', { slot: say(STYLING_SLOTS.find((row) => row.slot === missing)!.label) }))
      return playErrorCue()
    }
    const { state: next, result } = scoreStylingRound(state.value)
    clearTable()
    state.value = next
    scored.value = result
    revealed.value = 0
    const count = result!.items.length
    timers = result!.items.map((_, i) =>
      later(REVEAL_MS * (i + 1), () => {
        revealed.value = i + 1
        playCoinCue()
      }),
    )
    if (next.phase === 'finished') timers.push(later(REVEAL_MS * count + RESULT_MS, finish))
  }

  /** On from the judged look: to the next theme, or to the result. */
  function goOn() {
    if (state.value.phase === 'finished') finish()
    else clearTable()
  }
  function finish() {
    if (phase.value !== 'playing') return
    clearTable()
    const sum = (summary.value = summarizeStylingRound(state.value))
    void round.settle(sum.result, settlement(sum))
    playEndCue(sum.result === 'win')
  }

  function pause() {
    if (phase.value !== 'playing') return
    if (state.value.phase === 'finished') return finish()
    phase.value = 'paused'
    // Nothing is heard while nobody looks.
    timers.forEach((callOff) => callOff())
    revealed.value = scored.value?.items.length ?? 0
  }
  function resume() {
    if (phase.value === 'paused') phase.value = 'playing'
  }
  onHide(pause)

  const theme = computed(() => currentStylingTheme(state.value))
  const look = computed(() => evaluateLook(state.value.picks, theme.value, state.value.wardrobe))
  const result = computed(() => summary.value && { score: summary.value.score, stars: summary.value.star_average })

  const game = { ...round, busy: round.starting, result, play, pause, resume }
  return Object.assign(game, useLeaveQuestion(game, say), {
    state,
    slot,
    scored,
    revealed,
    summary,
    theme,
    look,
    isDressing,
    speech: notice,
    /** What the duck would get for what it wears now. */
    stars: computed(() => (look.value.items.length ? starsForLook(look.value.total).stars : 0)),
    choose,
    wear,
    submit,
    goOn,
    wearAnything: () => wear(randomOutfit(state.value)),
  })
}
export type DuckStyling = ReturnType<typeof useDuckStyling>
