/** Endgames of paodekuai against the computer: what the member's cards and keys do, and how a round ends. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useComputerSeats } from '@/composables/useComputerSeats'
import { useFleeting } from '@/composables/useFleeting'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { computerTurn, hintFor } from './computer'
import { difficultyOf, HINTS, scoreOf } from './difficulties'
import { classify } from './plays'
import { keepWin, readProgress } from './progress'
import { lineOf, puzzlesOf } from './puzzles'
import { buildRound, layCards, leftToRivals, legalPlays, passTurn, playedBy, type PaodekuaiRound, type Refusal, type Step } from './round'
import { sayCards, sayPlay } from './words'

const REFUSALS: Partial<Record<Refusal, TextKeys['paodekuaiPage']>> = {
  empty: 'toastSelectFirst',
  too_short: 'toastComboTooShort',
  not_consecutive: 'toastComboNotRun',
  two_in_straight: 'toastComboNoTwo',
  cannot_beat: 'toastCannotBeat',
  must_lead_spade_three: 'toastMustLeadSpadeThree',
  must_play: 'toastMustPlay',
}

export function usePaodekuai() {
  const clock = useClockRound('paodekuai', {
    onTimeUp: () => finish('timeout'),
    onLeave: () => figures(),
    leftAs: 'exit',
    patience: 7000,
  })
  const { phase, elapsed } = clock

  // ── what is chosen before a round ──
  const levelId = ref('novice')
  const difficulty = computed(() => difficultyOf(levelId.value))
  const puzzles = computed(() => puzzlesOf(difficulty.value.id))
  const progress = shallowRef(readProgress())
  const firstOpen = () =>
    Math.max(
      0,
      puzzles.value.findIndex(({ id }) => !progress.value.cleared[levelId.value]!.includes(id)),
    )
  /** The place of a puzzle among those of its difficulty. */
  const index = ref(firstOpen())
  watch(levelId, () => (index.value = firstOpen()))

  // ── what is played ──
  const round = shallowRef<PaodekuaiRound>(buildRound(puzzles.value[index.value]!))
  const chosen = ref<string[]>([])
  const hints = ref(HINTS)
  /** A line that wins, and how far the member has followed it: -1 once they left it. Hints then look at its beginning again. */
  let line: string[][] = []
  let step = 0
  const result = shallowRef<{ score: number; won: boolean }>()
  const notice = useFleeting<{ key: TextKey; values?: Record<string, string> }>(2200)
  const tell = (key: TextKeys['paodekuaiPage'], values?: Record<string, string>) => notice.show({ key: `paodekuaiPage.${key}`, values })

  const setting = (puzzleId: string) => ({
    mode: 'solo',
    difficulty: levelId.value,
    puzzle_id: puzzleId,
    wager: 0,
    player_settlement: false,
    cash_settlement: false,
  })

  const { busy, run: begin } = useAction(async (at: number) => {
    void clock.settle('exit', figures())
    const puzzle = puzzles.value[at]!
    const { seconds } = difficulty.value
    const options = { ...setting(puzzle.id), player_count: 1, ai_players: 2, card_mode: '52_no_jokers_three_16', time_limit: seconds }
    // What was played stays on the table until the next round is granted.
    if (!(await clock.start(options, seconds))) return
    index.value = at
    round.value = buildRound(puzzle)
    line = lineOf(puzzle)
    step = 0
    hints.value = HINTS
    chosen.value = []
    result.value = undefined
    notice.clear()
  })

  // ── turns ──
  useComputerSeats({
    due: () => (phase.value === 'playing' && round.value.turn ? round.value : undefined),
    wait: () => difficulty.value.thinkMs,
    step: (due) => goOn(computerTurn(due)),
  })
  function goOn(next: PaodekuaiRound) {
    round.value = next
    if (next.winner !== undefined) finish(next.winner ? 'lose' : 'win')
  }

  const isMine = computed(() => phase.value === 'playing' && round.value.turn === 0)
  const options = computed(() => (isMine.value ? legalPlays(round.value, 0) : []))

  function refuse(key: TextKeys['paodekuaiPage']) {
    tell(key)
    playErrorCue()
  }
  /** The member's own step. Cards that they have chosen stay so if it is refused. */
  function act({ round: next, reason }: Step) {
    if (!isMine.value) return refuse('toastNotYourTurn')
    if (reason) return refuse(REFUSALS[reason] ?? 'toastBadCombo')
    const laid = next.rows.at(-1)!.cards
    step = line[step]?.join() === laid.join() ? step + 1 : -1
    chosen.value = []
    notice.clear()
    playTapCue()
    goOn(next)
  }

  function showHint() {
    if (!isMine.value) return refuse('toastNotYourTurn')
    if (!hints.value) return refuse('toastHintEmpty')
    const cards = hintFor(round.value, line[Math.max(0, step)])
    if (!cards) return refuse('toastNoPlay')
    // As long as its cards stay chosen, a hint is paid for.
    if (!cards.length || String(cards) !== String(chosen.value)) hints.value--
    chosen.value = cards
    const { play } = classify(cards)
    if (play) tell('toastHintFmt', { combo: sayPlay(play), cards: sayCards(cards) })
    else tell('toastHintPass')
    playTapCue()
  }

  // ── the end ──
  function figures() {
    const { puzzleId, rows, leadsWithThree } = round.value
    const passes = rows.filter(({ cards }) => !cards.length).length
    return {
      ...setting(puzzleId),
      score: scoreOf(round.value),
      event_count: playedBy(round.value),
      duration_seconds: elapsed.value,
      ai_policy: levelId.value,
      player_move_count: rows.length - passes,
      pass_count: passes,
      opponent_cards_left: leftToRivals(round.value),
      lead_rule: leadsWithThree ? 'spade3' : 'free',
    }
  }
  function finish(how: 'win' | 'lose' | 'timeout') {
    const won = how === 'win'
    const summary = figures()
    result.value = { score: summary.score, won }
    if (won) progress.value = keepWin(progress.value, difficulty.value.id, round.value.puzzleId, summary.score)
    notice.clear()
    if (how !== 'timeout') playEndCue(won)
    void clock.settle(how, summary)
  }

  return {
    phase,
    isBefore: clock.isBefore,
    secondsLeft: clock.secondsLeft,
    limit: clock.limit,
    reward: clock.reward,
    ...useLeaveQuestion(clock, textsOf('gameKit'), elapsed),
    touched: clock.touched,
    pause: clock.pause,
    resume: clock.resume,
    sendAgain: clock.sendAgain,
    changeLevel: clock.backToSetup,
    busy,
    levelId,
    difficulty,
    puzzles,
    progress,
    index,
    round,
    chosen,
    hints,
    result,
    notice: notice.shown,
    isMine,
    options,
    play: () => begin(index.value),
    next: () => begin((index.value + 1) % puzzles.value.length),
    playChosen: () => act(layCards(round.value, 0, chosen.value)),
    pass: () => act(passTurn(round.value, 0)),
    showHint,
  }
}
