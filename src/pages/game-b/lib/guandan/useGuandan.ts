/** Guandan against the computer: rounds that are dealt, and puzzles. */
import { computed, ref, shallowRef } from 'vue'
import { seatName } from '@/components/game/cards/guandan/words'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useComputerSeats } from '@/composables/useComputerSeats'
import { useFleeting } from '@/composables/useFleeting'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import type { LevelRank } from '@/game-kit/rules/guandan/cards'
import { cheapestPlay, listPlays } from '@/game-kit/rules/guandan/plays'
import { createRound, layCards, passTurn, type GuandanRound, type Refusal, type Step } from '@/game-kit/rules/guandan/round'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { bestScoreAt } from '../best-score'
import { computerTurn, difficultyOf } from './computer'
import { keepStars, readStars } from './progress'
import { judgePuzzle, openPuzzle, puzzleById, PUZZLE_LEVEL, PUZZLES, puzzleSettlement, type GuandanPuzzle } from './puzzles'
import { settlementOf } from './score'

export type GuandanMode = 'free' | 'practice'

const REFUSALS: Partial<Record<Refusal, TextKeys['guandanPage']>> = { too_small: 'tipTooSmall', must_play: 'tipMustPlay' }
/** What both kinds of rounds tell the server, and the page. */
interface Ending {
  score: number
  result: string
  event_count: number
  stars?: number
}
const THINK_MS = 680
/** Whoever is out only waits for the end. */
const HURRY_MS = 260

export function useGuandan() {
  const round = useClockRound('guandan', {
    onTimeUp: () => {},
    onLeave: () => ({ score: 0, event_count: table.value.plays.length }),
    conclude,
  })
  const { phase, elapsed } = round
  const bestScore = bestScoreAt('guandan_best_score')

  // ── what is chosen before a round ──
  const mode = ref<GuandanMode>('free')
  const levelId = ref(difficultyOf('').id)
  const levelRank = ref<LevelRank>('2')
  const stars = shallowRef(readStars())
  const puzzleId = ref((PUZZLES.find(({ id }) => !stars.value[id]) ?? PUZZLES[0]!).id)
  const chosenPuzzle = computed(() => puzzleById(puzzleId.value))

  // ── what is played ──
  const table = shallowRef<GuandanRound>(createRound({ hands: [] }))
  const isOut = () => !table.value.hands[0]!.length
  const puzzle = shallowRef<GuandanPuzzle>()
  const chosen = ref<string[]>([])
  const result = shallowRef<{ score: number; stars?: number; plays: number; won: boolean }>()
  const best = ref(bestScore.read())
  /** What puzzles have brought since the last free game. */
  const points = ref(0)
  const notice = useFleeting<{ key: TextKey; values?: Record<string, string | number> }>(1800)
  const tell = (key: TextKeys['guandanPage'], values?: Record<string, string | number>) =>
    notice.show({ key: `guandanPage.${key}`, values })

  const { busy, run: begin } = useAction(async (next?: GuandanPuzzle) => {
    // They see how it went before the next one.
    if (phase.value === 'paused' && isOut()) return conclude()
    if (phase.value !== 'over') void round.settle('cancelled', { score: 0, event_count: table.value.plays.length })
    const deal = { levelRank: levelRank.value, difficulty: levelId.value }
    const options = next
      ? { mode_kind: 'practice', problem_id: next.id, role: 'answer', level_rank: PUZZLE_LEVEL, content_id: next.id }
      : { level_rank: deal.levelRank, difficulty: deal.difficulty }
    // What was played stays on the table until the next round is granted.
    if (!(await round.start(options, Infinity))) return
    puzzle.value = next
    if (next) puzzleId.value = next.id
    else points.value = 0
    table.value = next ? openPuzzle(next) : createRound({ seed: Date.now() % 2147483647, ...deal })
    chosen.value = []
    result.value = undefined
    notice.clear()
  })
  const play = () => begin(mode.value === 'practice' ? chosenPuzzle.value : undefined)
  const nextPuzzle = computed(() => puzzle.value && PUZZLES[PUZZLES.indexOf(puzzle.value) + 1])

  // ── turns ──
  useComputerSeats({
    due: () => (phase.value === 'playing' && table.value.turn ? table.value : undefined),
    wait: () => (isOut() ? HURRY_MS : THINK_MS),
    step: playSeat,
  })
  /** Puzzles can be solved against rivals that make no mistakes. */
  function playSeat(due: GuandanRound) {
    goOn(computerTurn(due, puzzle.value ? { mistakes: 0 } : { policy: difficultyOf(due.difficulty).policies[due.turn] }))
  }

  /** Whoever is out has played to the end: their partner needs nobody to look on. */
  function conclude() {
    while (isOut() && table.value.phase === 'playing' && phase.value !== 'over') playSeat(table.value)
  }

  function goOn({ round: next, play: laid }: Step) {
    const out = next.finishOrder.at(-1)
    if (laid && next.finishOrder.length > table.value.finishOrder.length && out) tell('tipFinishedFmt', { name: seatName(out) })
    table.value = next
    const solved = puzzle.value && judgePuzzle(next, puzzle.value)
    if (puzzle.value ? solved !== undefined : next.phase === 'over') finish(solved)
  }

  const isMine = computed(() => phase.value === 'playing' && table.value.phase === 'playing' && table.value.turn === 0)
  const top = computed(() => table.value.trick.top)
  const options = computed(() => (isMine.value ? listPlays(table.value.hands[0]!, top.value?.play, table.value.levelRank) : []))
  /** The chosen cards as they lie in the hand. */
  const picked = computed(() => table.value.hands[0]!.filter(({ id }) => chosen.value.includes(id)))

  function refuse(key: TextKeys['guandanPage'], values?: Record<string, string>) {
    tell(key, values)
    playErrorCue()
  }
  const isTurn = () => isMine.value || refuse('turnOtherFmt', { name: seatName(table.value.turn) })

  /** A step of the member's: taken, or refused with the reason. */
  function take(step: Step) {
    if (step.reason) return refuse(REFUSALS[step.reason] ?? 'tipInvalidPattern')
    chosen.value = []
    notice.clear()
    playTapCue()
    if (step.play?.wilds) tell('tipWildFmt', { n: step.play.wilds })
    goOn(step)
  }
  function playChosen() {
    if (!isTurn()) return
    if (picked.value.length) take(layCards(table.value, 0, picked.value))
    else refuse('tipEmpty')
  }
  function pass() {
    if (!isTurn()) return
    if (puzzle.value?.goal === 'beat') refuse('tipMustBeat')
    else take(passTurn(table.value, 0))
  }
  /** The last cards at once, if they go together. Else the cheapest play on another, and of those to lead with, the one with most cards. */
  function showHint() {
    if (!isTurn()) return
    const last = options.value.find(({ cards }) => cards.length === table.value.hands[0]!.length)
    const found = last ?? (top.value ? cheapestPlay(options.value) : options.value[0])
    if (!found) return refuse('tipNoBeat')
    chosen.value = found.cards.map(({ id }) => id)
    tell(top.value?.seat === 2 ? 'tipHintPartner' : 'tipHintDone')
    playTapCue()
  }

  // ── the end ──
  function finish(solved = false) {
    const figures: Ending = puzzle.value ? endPuzzle(puzzle.value, solved) : endRound()
    const won = figures.result === 'win'
    result.value = { score: figures.score, stars: figures.stars, plays: figures.event_count, won }
    playEndCue(won)
    void round.settle(figures.result, { ...figures })
  }
  function endRound() {
    const figures = settlementOf(table.value, elapsed.value)
    best.value = bestScore.keep(figures.score)
    return figures
  }
  function endPuzzle(playedPuzzle: GuandanPuzzle, solved: boolean) {
    const figures = puzzleSettlement(playedPuzzle, table.value, solved, elapsed.value)
    points.value += figures.score
    stars.value = keepStars(stars.value, playedPuzzle.id, figures.stars)
    return figures
  }

  return {
    phase,
    isBefore: round.isBefore,
    elapsed,
    reward: round.reward,
    ...useLeaveQuestion(round, textsOf('gameKit'), elapsed, isOut),
    touched: round.touched,
    pause: round.pause,
    resume: round.resume,
    sendAgain: round.sendAgain,
    changeLevel: round.backToSetup,
    busy,
    mode,
    levelId,
    levelRank,
    stars,
    puzzleId,
    chosenPuzzle,
    table,
    puzzle,
    chosen,
    picked,
    result,
    best,
    points,
    notice: notice.shown,
    isMine,
    top,
    options,
    nextPuzzle,
    play,
    next: () => begin(nextPuzzle.value),
    playChosen,
    pass,
    showHint,
  }
}
