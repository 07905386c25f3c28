/** Blackjack against computer players: a round from its entry to the gold eggs that come back. */
import { computed, ref, shallowRef, watch } from 'vue'
import { gameApi } from '@/api/modules/game'
import { useAction } from '@/composables/useAction'
import { useComputerSeats } from '@/composables/useComputerSeats'
import { useFleeting } from '@/composables/useFleeting'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog } from '@/utils/dialog'
import { handValue, type Outcome } from '@/utils/game-rules/blackjack/hand'
import {
  act,
  activeHand,
  computerAction,
  dealRound,
  legalActions,
  seatOutcome,
  type BlackjackAction,
  type BlackjackRound,
} from '@/utils/game-rules/blackjack/round'
import { BLACKJACK_SCENES, sceneById } from '@/utils/game-rules/blackjack/scenes'
import { playEndCue, playErrorCue, playTapCue } from '@/utils/game-sound'
import { textsOf } from '@/utils/i18n'
import './texts'

const GAME = 'blackjack21'
const say = textsOf('blackjackPage')

/** Computer players, and the dealer at the end, act so slowly that one can follow them. */
const THINK_MS = 720
const REVEAL_MS = 640

/** What the server pays by. A blackjack brings more, a doubled or split hand does not: nobody paid for it. */
const WORTH: Record<Outcome, { result: 'win' | 'draw' | 'lose'; score: number }> = {
  blackjack: { result: 'win', score: 1250 },
  win: { result: 'win', score: 1000 },
  push: { result: 'draw', score: 500 },
  lose: { result: 'lose', score: 0 },
  bust: { result: 'lose', score: 0 },
}
const NO_BETS = { wager: 0, player_settlement: false, cash_settlement: false }

export function useBlackjack() {
  const round = useGameRound(GAME, { onLeave: () => quitFigures(), leftAs: 'exit', patience: 7000 })
  const clock = useGameClock({ restsWhenHidden: true })
  const timers = usePageTimers()
  const notice = useFleeting<{ key: string }>(1200)
  const tell = (key: string) => notice.show({ key: `blackjackPage.${key}` })

  const levelId = ref<string>(BLACKJACK_SCENES[0]!.id)
  const scene = computed(() => sceneById(levelId.value))
  const seatCount = ref(1)
  const table = shallowRef<BlackjackRound>()
  /** How many of the cards that the dealer drew lie on the table. */
  const revealed = ref(0)
  const isRevealing = ref(false)
  const actions = ref(0)
  /** What this round did cost. */
  const paid = ref(0)
  let sessionId = 0

  /** The last card waits until the dealer has laid all theirs. */
  const phase = computed(() => (isRevealing.value ? 'playing' : round.phase.value))

  // ── what it costs ──
  const offer = useRecord(async () => (await gameApi.getGameTasks({ game_type: GAME })).list[0])
  /** Whoever can win no more today pays nothing. */
  const price = computed(() => (offer.record.value?.points_cost === 0 ? 0 : scene.value.entryEgg))
  watch([round.starting, () => round.reward.value.rewardState], ([isBusy]) => isBusy || void offer.reload())

  // ── the round ──
  const settings = () => ({
    mode: 'pve',
    scene_id: scene.value.id,
    decks: scene.value.decks,
    seat_count: seatCount.value,
    soft17_hit: Number(scene.value.soft17Hit),
  })

  const { busy, run: play } = useAction(async () => {
    const answer = await round.start({ ...settings(), difficulty: scene.value.id })
    if (!answer) return
    sessionId = answer.session_id ?? 0
    paid.value = answer.entry_cost ?? 0
    const uids = Array.from({ length: seatCount.value }, (_, seat) => (seat ? `bot-${seat + 1}` : 'player'))
    actions.value = revealed.value = 0
    notice.clear()
    clock.start()
    take(dealRound({ sceneId: scene.value.id, uids, bet: paid.value || scene.value.entryEgg }, Math.random))
  })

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

  const legal = computed(() => (phase.value === 'playing' && table.value ? legalActions(table.value, 0) : []))

  /** The member's own action; one that can't be now says why. */
  function press(action: BlackjackAction) {
    const now = table.value
    if (!now || phase.value !== 'playing') return
    if (!legal.value.includes(action)) {
      playErrorCue()
      const isFull = now.seats[0]!.hands.length >= scene.value.maxSplitHands
      return tell(!legal.value.length ? 'toastNotYet' : action === 'double' ? 'toastNoDouble' : isFull ? 'toastSplitMax' : 'toastNoPair')
    }
    const hand = activeHand(now.seats[0]!)
    const { round: next } = act(now, 0, action, Math.random)
    actions.value++
    playTapCue()
    tell(toldOf(action, handValue(next.seats[0]!.hands[hand]!)))
    take(next)
  }

  // ── the end ──
  function finish(over: BlackjackRound) {
    const { seats } = over.result!
    const outcome = seatOutcome(seats[0]!)
    const { result, score } = WORTH[outcome]
    clock.stop()
    isRevealing.value = true
    // The eggs are on their way while the dealer still lays cards: whoever leaves now loses none.
    void round.settle(
      result,
      {
        ...figures(),
        score,
        event_count: actions.value,
        dealer_total: handValue(over.dealer).total,
        seat_results: seats.map((seat) => ({ ...seat, result: seatOutcome(seat) })),
      },
      round.previewReward(score, result) && Math.floor((score * scene.value.entryEgg) / 500),
    )
    reveal(over.dealerDraws.length, () => {
      isRevealing.value = false
      if (result === 'draw') playTapCue()
      else playEndCue(result === 'win')
    })
  }

  function reveal(left: number, done: () => void) {
    timers.later(REVEAL_MS, () => {
      if (!left) return done()
      revealed.value++
      reveal(left - 1, done)
    })
  }

  const figures = () => ({
    ...settings(),
    action_count: actions.value,
    duration_seconds: Math.max(1, clock.elapsed.value),
    idempotency_key: `${GAME}:${sessionId || 'local'}`,
    ...NO_BETS,
  })
  const quitFigures = () => ({ ...figures(), score: 0, result: 'fail', exit_reason: 'exit', event_count: 0 })

  const asking = ref(false)
  /** Whoever leaves before the end has lost the entry. */
  async function leave(): Promise<boolean> {
    if (round.phase.value !== 'playing') return true
    asking.value = true
    const isSure = await confirmDialog({
      title: say('confirmQuitTitle'),
      note: say('confirmQuitContent'),
      yes: say('btnConfirm'),
      no: say('btnCancel'),
    })
    asking.value = isSure
    return isSure
  }

  return {
    phase,
    isBefore: round.isBefore,
    busy,
    levelId,
    scene,
    seatCount,
    price,
    paid,
    table,
    revealed,
    elapsed: clock.elapsed,
    legal,
    notice: notice.shown,
    /** The last card has no score: the server pays by a fixed one. */
    result: computed(() => ({})),
    reward: round.reward,
    sendAgain: round.sendAgain,
    changeLevel: round.backToSetup,
    play,
    press,
    asking,
    leave,
    open: offer.open,
  }
}

function toldOf(action: BlackjackAction, { isBust, isBlackjack }: ReturnType<typeof handValue>): string {
  if (isBust) return 'toastBust'
  if (isBlackjack && action === 'split') return 'toastBlackjack'
  return { hit: 'toastHit', stand: 'toastStand', double: 'toastDouble', split: 'toastSplit' }[action]
}
