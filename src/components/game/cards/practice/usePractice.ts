/** A practice round of cards: the same hands each time, a clock, a few hints, and computer players. The games differ by a table. */
import { computed, ref, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useComputerSeats } from '@/composables/useComputerSeats'
import { useFleeting } from '@/composables/useFleeting'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { listPlays, type PracticeCard } from '@/game-kit/rules/practice/plays'
import {
  computerStep,
  dealRound,
  layCards,
  passTurn,
  playsIn,
  turnOf,
  type PracticeRound,
  type PracticeRules,
  type Refusal,
  type Step,
} from '@/game-kit/rules/practice/round'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import './texts'

type Figures = Record<string, unknown>

export interface PracticeLevel {
  id: 'easy' | 'normal' | 'hard' | 'expert'
  hands: PracticeCard[][]
  seconds: number
  hints: number
  /** What a win begins with, each second that is left adds, and each hint takes. */
  base: number
  perSecond: number
  perHint: number
}

export interface PracticeGame {
  /** By which the server knows it. */
  code: string
  rules: PracticeRules
  levels: readonly PracticeLevel[]
  /** What a lost round begins with. */
  lost: number
  /** What the plays of a round add. */
  points: (round: PracticeRound, won: boolean) => number
  /** What the server calls the sides, where their numbers are not enough. */
  sides?: readonly string[]
  /** What else it is told of each round, and at its end. */
  setting?: Figures
  figures?: (round: PracticeRound) => Figures
}

const THINK_MS = { easy: 620, normal: 520, hard: 420, expert: 330 }
/** Whoever is out only waits for the end. */
const HURRY_MS = 260
const REFUSALS: Record<Refusal, TextKeys['practiceCards']> = {
  not_your_turn: 'notYourTurn',
  nothing_chosen: 'chooseFirst',
  no_play: 'tellNoPlay',
  too_small: 'tellSmall',
  must_lead: 'mustLead',
}

export function scorePractice(
  game: PracticeGame,
  level: PracticeLevel,
  round: PracticeRound,
  { won, elapsed, hints }: { won: boolean; elapsed: number; hints: number },
): number {
  const base = won ? level.base + Math.max(0, level.seconds - elapsed) * level.perSecond : game.lost
  return Math.max(0, Math.floor(base + game.points(round, won) - hints * level.perHint))
}

export function usePractice(game: PracticeGame) {
  const { code, rules, levels } = game
  const round = useClockRound(code, { onTimeUp: () => finish(), leftAs: 'exit', onLeave: () => figuresOf(false), conclude })
  const { phase, elapsed } = round

  const levelId = ref<string>('easy')
  const level = computed(() => levels.find(({ id }) => id === levelId.value) ?? levels[0]!)
  const table = shallowRef(dealRound(level.value.hands))
  const isOut = () => !table.value.hands[0]!.length
  const chosen = ref<string[]>([])
  const used = ref(0)
  const result = shallowRef<{ score: number; won: boolean }>()
  const notice = useFleeting<{ key: TextKey }>(1800)
  const tell = (key: TextKeys['practiceCards']) => notice.show({ key: `practiceCards.${key}` })

  const settingOf = ({ id }: PracticeLevel): Figures => ({
    mode: 'practice',
    difficulty: id,
    fixed_round: true,
    scenario_id: `practice_${id}`,
    participant_count: rules.sides.length,
    ai_players: rules.sides.length - 1,
    wager: 0,
    player_settlement: false,
    ...game.setting,
  })
  const figuresOf = (won: boolean) => ({
    ...settingOf(level.value),
    score: scorePractice(game, level.value, table.value, { won, elapsed: elapsed.value, hints: used.value }),
    duration_seconds: Math.max(1, elapsed.value),
    event_count: playsIn(table.value),
    plays: table.value.history.map(({ seat, play }) => ({
      action: play ? 'play' : 'pass',
      seat,
      type: play?.type ?? '',
      card_ids: play?.cards.map(({ id }) => id) ?? [],
    })),
    ...game.figures?.(table.value),
  })

  const { busy, run: play } = useAction(async () => {
    // They see how it went before the next one.
    if (phase.value === 'paused' && isOut()) return conclude()
    void round.settle('restart', { ...figuresOf(false), score: 0 })
    const { seconds, hands } = level.value
    if (!(await round.start({ ...settingOf(level.value), time_limit: seconds }, seconds))) return
    table.value = dealRound(hands)
    chosen.value = []
    used.value = 0
    result.value = undefined
    notice.clear()
  })

  // ── turns ──
  useComputerSeats({
    due: () => (phase.value === 'playing' && table.value.turn ? table.value : undefined),
    wait: () => (isOut() ? HURRY_MS : THINK_MS[level.value.id]),
    step: (due) => take(computerStep(rules, due, level.value.id)),
  })
  const isMine = computed(() => phase.value === 'playing' && table.value.turn === 0)
  const isStuck = computed(() => isMine.value && !listPlays(table.value.hands[0]!, rules.sizes, table.value.top?.play).length)
  const hintsLeft = computed(() => level.value.hints - used.value)

  function refuse(key: TextKeys['practiceCards']) {
    tell(key)
    playErrorCue()
  }
  function take(step: Step) {
    if (step.reason) return refuse(REFUSALS[step.reason])
    playTapCue()
    table.value = step.round
    if (step.round.winner !== undefined) finish(step.round.winner)
  }
  /** The member's own step. Cards that they have chosen while others played stay so if it is refused. */
  function act(step: Step, early: TextKeys['practiceCards'] = 'notYourTurn') {
    if (!isMine.value) return refuse(early)
    if (!step.reason) {
      chosen.value = []
      notice.clear()
    }
    take(step)
  }
  /** What the computer would do in the member's place, which may be to pass. As long as its cards stay chosen, a hint is paid for. */
  function showHint() {
    if (!isMine.value || !hintsLeft.value) return refuse('noHints')
    const found = turnOf(rules, table.value, level.value.id)
    const { top } = table.value
    if (!found) return refuse(top && rules.sides[top.seat] === 0 ? 'letPartner' : 'noIdea')
    const cards = found.cards.map(({ id }) => id)
    if (String(cards) !== String(chosen.value)) used.value++
    chosen.value = cards
    tell('hinted')
    playTapCue()
  }

  /** Whoever is out has played to the end: their partner needs nobody to look on. */
  function conclude() {
    if (!isOut()) return
    while (table.value.winner === undefined) {
      const { round: next, reason } = computerStep(rules, table.value, level.value.id)
      if (reason) return
      table.value = next
    }
    finish(table.value.winner)
  }

  /** Without a winner, the time is up. */
  function finish(winner?: number) {
    const won = winner === 0
    const figures = figuresOf(won)
    result.value = { score: figures.score, won }
    playEndCue(won)
    void round.settle(winner === undefined ? 'timeout' : (game.sides?.[winner] ?? String(winner)), figures)
  }

  return {
    rules,
    levels,
    phase,
    isBefore: round.isBefore,
    secondsLeft: round.secondsLeft,
    limit: round.limit,
    reward: round.reward,
    ...useLeaveQuestion(round, textsOf('gameKit'), elapsed, isOut),
    touched: round.touched,
    pause: round.pause,
    resume: round.resume,
    sendAgain: round.sendAgain,
    changeLevel: round.backToSetup,
    busy,
    levelId,
    level,
    table,
    chosen,
    result,
    notice: notice.shown,
    isMine,
    isStuck,
    hintsLeft,
    play,
    layChosen: () => act(layCards(rules, table.value, 0, chosen.value)),
    pass: () => act(passTurn(table.value, 0), table.value.top ? 'notYourPass' : 'mustLead'),
    showHint,
  }
}
export type PracticeModel = ReturnType<typeof usePractice>
