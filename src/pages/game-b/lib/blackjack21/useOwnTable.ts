/** Blackjack against computer players: a round from its entry to the gold eggs that come back. */
import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import { readGameEntry } from '@/composables/game-entry'
import { useAction } from '@/composables/useAction'
import { useComputerSeats } from '@/composables/useComputerSeats'
import { useFleeting } from '@/composables/useFleeting'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound, type GamePhase } from '@/composables/useGameRound'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog } from '@/utils/dialog'
import { handValue, type Outcome } from '@/game-kit/rules/blackjack/hand'
import { act, computerAction, dealRound, seatOutcome, type BlackjackAction, type BlackjackRound } from '@/game-kit/rules/blackjack/round'
import type { BlackjackScene } from '@/game-kit/rules/blackjack/scenes'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { numberIn, presentIn, type PlainRecord } from '@/utils/fields'
import { textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { refusalOf, toldOf } from './actions'
import { useReveal } from './useReveal'
import './texts'

const GAME = 'blackjack21'
const say = textsOf('blackjackPage')

/** So that one can follow them. */
const THINK_MS = 720

/** What the server pays by. A blackjack brings more, a doubled or split hand does not: nobody paid for it. */
const WORTH: Record<Outcome, { result: 'win' | 'draw' | 'lose'; score: number }> = {
  blackjack: { result: 'win', score: 1250 },
  win: { result: 'win', score: 1000 },
  push: { result: 'draw', score: 500 },
  lose: { result: 'lose', score: 0 },
  bust: { result: 'lose', score: 0 },
}

export function useOwnTable({ scene, seatCount }: { scene: Ref<BlackjackScene>; seatCount: Ref<number> }) {
  const session = useGameRound(GAME, { onLeave: () => quitFigures(), leftAs: 'exit', patience: 7000 })
  const clock = useGameClock({ restsWhenHidden: true })
  const { revealed, isRevealing, reveal, clear } = useReveal()
  const notice = useFleeting<{ key: TextKey }>(1200)
  const tell = (key: TextKeys['blackjackPage']) => notice.show({ key: `blackjackPage.${key}` })

  const table = shallowRef<BlackjackRound>()
  const actions = ref(0)
  /** What this round did cost. */
  const paid = ref(0)
  let sessionId = 0
  /** Of a round for nothing, which the server doesn't know. */
  const unpaidPhase = ref<GamePhase>()

  /** The last card waits until the dealer has laid all theirs. */
  const phase = computed(() => (isRevealing.value ? 'playing' : (unpaidPhase.value ?? session.phase.value)))

  // ── what it costs ──
  const offer = useRecord(() => readGameEntry(GAME))
  /** What the server took for a table, where that is not what stands there: it will take it again. */
  const taken = ref<Record<string, number>>({})
  /** Whoever can win no more today pays nothing. */
  const price = computed(() => taken.value[scene.value.id] ?? (offer.record.value?.is_day_full ? 0 : scene.value.entryEgg))
  watch([session.starting, () => session.reward.value.rewardState], ([isBusy]) => isBusy || void offer.reload())

  // ── the round ──
  const settings = () => ({
    mode: 'pve',
    scene_id: scene.value.id,
    decks: scene.value.decks,
    seat_count: seatCount.value,
    soft17_hit: Number(scene.value.soft17Hit),
  })

  const { busy, run: play } = useAction(async () => {
    const answer = await session.start({ ...settings(), difficulty: scene.value.id })
    if (!answer) return
    sessionId = answer.session_id ?? 0
    // A server that names no price takes what stands at the table.
    paid.value =
      presentIn(answer, 'entry_cost', 'entryCost') === undefined ? scene.value.entryEgg : numberIn(answer, 'entry_cost', 'entryCost')
    if (paid.value && paid.value !== scene.value.entryEgg) taken.value = { ...taken.value, [scene.value.id]: paid.value }
    unpaidPhase.value = undefined
    deal()
  })

  /** In place of a game against members, for whom nobody paid. */
  function playForNothing() {
    paid.value = 0
    unpaidPhase.value = 'playing'
    deal()
  }

  function deal() {
    const uids = Array.from({ length: seatCount.value }, (_, seat) => (seat ? `bot-${seat + 1}` : 'player'))
    actions.value = 0
    notice.clear()
    clear()
    clock.start()
    const bet = unpaidPhase.value ? 0 : paid.value || scene.value.entryEgg
    take(dealRound({ sceneId: scene.value.id, uids, bet }, Math.random))
  }

  function take(next: BlackjackRound) {
    table.value = next
    if (next.phase === 'settled') finish(next)
  }

  useComputerSeats({
    due: () => (phase.value === 'playing' && table.value && table.value.turnSeat > 0 ? table.value : undefined),
    wait: () => THINK_MS,
    step(due) {
      actions.value++
      playTapCue()
      take(act(due, due.turnSeat, computerAction(due, due.turnSeat), Math.random).round)
    },
  })

  function press(action: BlackjackAction) {
    const now = table.value
    if (!now || phase.value !== 'playing') return
    const refusal = refusalOf(now, 0, action)
    if (refusal) {
      playErrorCue()
      return tell(refusal)
    }
    const { round: next } = act(now, 0, action, Math.random)
    actions.value++
    playTapCue()
    tell(toldOf(action, 0, now, next))
    take(next)
  }

  // ── the end ──
  function finish(over: BlackjackRound) {
    const { seats } = over.result!
    const { result, score } = WORTH[seatOutcome(over, 0)]
    clock.stop()
    if (unpaidPhase.value) unpaidPhase.value = 'over'
    else {
      // The eggs are on their way while the dealer still lays cards: whoever leaves now loses none.
      const end = {
        ...figures(),
        score,
        event_count: actions.value,
        dealer_total: handValue(over.dealer).total,
        seat_results: seats.map((seat, i) => ({ ...seat, result: seatOutcome(over, i) })),
      }
      // What a hand pays is the server's to say.
      void session.settle(result, end, 0)
    }
    reveal(over.dealerDraws.length, () => (result === 'draw' ? playTapCue() : playEndCue(result === 'win')))
  }

  const figures = () => ({
    ...settings(),
    action_count: actions.value,
    duration_seconds: Math.max(1, clock.elapsed.value),
    idempotency_key: `${GAME}:${sessionId || 'local'}`,
    wager: 0,
    player_settlement: false,
    cash_settlement: false,
  })
  const quitFigures = () => ({ ...figures(), score: 0, result: 'fail', exit_reason: 'exit', event_count: 0 })

  /** Whoever leaves before the end has lost the entry. */
  async function mayLeave(): Promise<boolean> {
    if ((unpaidPhase.value ?? session.phase.value) !== 'playing') return true
    return confirmDialog({
      title: say('confirmQuitTitle'),
      note: say(paid.value ? 'confirmQuitContent' : 'confirmQuitFree'),
      yes: say('btnConfirm'),
      no: say('btnCancel'),
    })
  }

  function changeTable() {
    unpaidPhase.value = undefined
    session.backToSetup()
  }

  return {
    phase,
    isBefore: computed(() => !unpaidPhase.value && session.isBefore.value),
    busy,
    price,
    paid,
    table,
    revealed,
    isOver: computed(() => phase.value === 'over'),
    elapsed: clock.elapsed,
    notice: notice.shown,
    /** How many others had less luck says nothing. */
    reward: computed(() => {
      if (unpaidPhase.value) return { reward: null }
      const settled = session.settlement.value as PlainRecord | undefined
      const paidReward = settled && {
        reward: numberIn(settled, 'reward_points', 'reward_integral', 'reward'),
        rewardState: 'credited' as const,
      }
      return { ...session.reward.value, ...paidReward, beaten: undefined }
    }),
    sendAgain: session.sendAgain,
    play,
    playForNothing,
    press,
    mayLeave,
    changeTable,
    open: offer.open,
  }
}
