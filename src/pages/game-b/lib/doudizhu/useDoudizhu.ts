/** Rounds of doudizhu against the computer: what the member's cards and keys do, what the others do, and how it ends. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useComputerSeats } from '@/composables/useComputerSeats'
import { useFleeting } from '@/composables/useFleeting'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import {
  actionCount,
  applyBid,
  applyPass,
  applyPlay,
  checkPlayerPlay,
  comboToBeat,
  createRun,
  seatToAct,
  type DoudizhuRun,
  type Refusal,
  type Step,
} from '@/game-kit/rules/doudizhu/round'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { computerTurnStep } from './computer'
import { levelById, levelsOfTier, nextLevelOf } from './levels'
import { hintFor } from './moves'
import { readProgress, recordLevelResult } from './progress'
import { scoreExit, scoreRound, type DoudizhuRoundSummary } from './score'
import { tierById, TIERS } from './tiers'
import { seatName } from './words'

export type DoudizhuMode = 'endgame' | 'full'

/**
 * What the member is told for each refusal. The map is partial: take falls back to
 * toastNotYourTurn for a reason without an entry.
 */
const REFUSALS: Partial<Record<Refusal, TextKeys['doudizhuPage']>> = {
  not_your_turn: 'toastNotYourTurn',
  not_playing: 'toastNotYourTurn',
  empty: 'toastEmpty',
  too_small: 'toastTooSmall',
  bad_shape: 'toastBadShape',
  not_owned: 'toastNotOwned',
  must_play: 'toastMustPlay',
}

/**
 * Holds a round's state and the steps that change it. The member's moves pass through take, the
 * computer's come straight to goOn, and both meet there; a finished run goes on to finish. The run
 * sits in a shallowRef, so each step has to hand over a new object for the page to notice.
 */
export function useDoudizhu() {
  // Rounds start with endless time, so nothing is done when time is up. Leaving the page scores
  // the run as it stands.
  const round = useClockRound('doudizhu', { onTimeUp: () => {}, onLeave: () => figures(end('exit')), leftAs: 'exit', patience: 7000 })
  const { phase, elapsed } = round
  const mode = ref<DoudizhuMode>('endgame')
  const progress = shallowRef(readProgress())
  /** The computer's level, by which endgames are listed. */
  const levelId = ref<string>(TIERS[0].id)
  // The first endgame of the chosen tier not yet solved, or undefined once all are; both callers
  // supply a fallback for that.
  const firstOpen = () => levelsOfTier(levelId.value).find(({ id }) => !progress.value[id]?.cleared)?.id
  const endgameId = ref(firstOpen() ?? 1)
  const endgame = computed(() => levelById(endgameId.value)!)
  const run = shallowRef<DoudizhuRun>(createRun({ level: endgame.value }))
  const chosen = ref<string[]>([])
  const hint = shallowRef<{ cards: string[] }>()
  const result = shallowRef<DoudizhuRoundSummary>()
  const notice = useFleeting<{ key: TextKey; values?: Record<string, string> }>(1800)

  watch(levelId, (tier) => (endgameId.value = firstOpen() ?? levelsOfTier(tier)[0]!.id))
  // Picking cards drops the hint, while emptying the choice leaves it, since a length of 0 stops
  // here.
  watch(chosen, ({ length }) => length && (hint.value = undefined))

  const say = (key: TextKeys['doudizhuPage'], values?: Record<string, string>) => notice.show({ key: `doudizhuPage.${key}`, values })

  const { busy, run: begin } = useAction(async (nextId: number) => {
    // A round still going is given up first. Its figures are taken from run here, before the new
    // run replaces it; the sending is not waited for.
    if (phase.value === 'playing' || phase.value === 'paused') void round.settle('exit', figures(end('exit')))
    const isFull = mode.value === 'full'
    const options = {
      mode: mode.value,
      difficulty: levelId.value,
      level_id: isFull ? 0 : nextId,
      player_count: 1,
      ai_players: 2,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }
    // What was played stays on the table until the next round is granted.
    if (!(await round.start(options, Infinity))) return
    // Set only once the round is granted, and before createRun, because endgame is computed from
    // this id.
    endgameId.value = nextId
    clear()
    // Lies between 1000 and 900,999 and is used for full games only; an endgame brings its own
    // level instead.
    const seed = (Date.now() % 900_000) + 1000
    run.value = createRun(isFull ? { mode: 'full', tierId: levelId.value, seed } : { level: endgame.value, tierId: levelId.value })
  })

  function clear() {
    chosen.value = []
    hint.value = result.value = undefined
    notice.clear()
  }

  // ── turns ──
  useComputerSeats({
    // Gives the run while a computer seat is to act, and undefined in a pause, after the end or on
    // the member's turn.
    due: () => (phase.value === 'playing' && seatToAct(run.value) > 0 ? run.value : undefined),
    wait: () => tierById(levelId.value).think_ms,
    step: (due) => goOn(computerTurnStep(due)),
  })

  // Takes over the new run, then compares it with the last one to see what deserves a word: a
  // redeal, the end of the bidding, or the end of the round.
  function goOn(next: DoudizhuRun) {
    const last = run.value
    run.value = next
    if (next.redealCount > last.redealCount) {
      // After a redeal the picked cards belong to the old hand.
      chosen.value = []
      say('bidNone')
    }
    if (last.phase === 'bid' && next.phase === 'playing') say('bidDoneFmt', { name: seatName(next.landlord) })
    if (next.phase === 'over') finish('over')
  }

  /** A step of the member's: taken, or refused with the reason. */
  function take({ ok, reason, run: next }: Step) {
    if (!ok) return refuse(REFUSALS[reason as Refusal] ?? 'toastNotYourTurn')
    // Must come before goOn, which may show a notice or set the result; clearing afterwards would
    // wipe both.
    clear()
    playTapCue()
    goOn(next)
  }
  function refuse(key: TextKeys['doudizhuPage']) {
    say(key)
    playErrorCue()
  }

  const isMine = computed(() => phase.value === 'playing' && seatToAct(run.value) === 0)

  function playSelected() {
    if (!isMine.value) return refuse('toastNotYourTurn')
    // Checked before playing so that a refusal can name its reason; the chosen cards stay picked
    // for another try.
    const { ok, reason } = checkPlayerPlay(run.value, chosen.value)
    if (!ok) return refuse(REFUSALS[reason as Refusal]!)
    take(applyPlay(run.value, 0, chosen.value))
  }
  const passTurn = () => take(applyPass(run.value, 0))
  const bid = (choice: string) => take(applyBid(run.value, 0, choice))

  /** It only says what could be laid. */
  function showHint() {
    if (!isMine.value) return refuse('toastNotYourTurn')
    notice.clear()
    // An empty list says that nothing can be laid, which differs from undefined, where no hint was
    // asked for.
    hint.value = { cards: hintFor(run.value)?.cards ?? [] }
    playTapCue()
  }

  // ── the end ──
  function end(kind: 'over' | 'exit'): DoudizhuRoundSummary {
    const summary = (kind === 'exit' ? scoreExit : scoreRound)(run.value, levelId.value)
    if (run.value.mode === 'endgame') progress.value = recordLevelResult(progress.value, run.value.levelId, summary.score, summary.won)
    return summary
  }

  // What is sent when a round is settled. It reads the current run, so it has to be called before
  // another run takes its place. A round shorter than a second counts as 1.
  const figures = ({ score, result: how }: DoudizhuRoundSummary) => ({
    score,
    result: how,
    event_count: actionCount(run.value),
    duration_seconds: Math.max(1, elapsed.value),
    mode: run.value.mode,
    difficulty: levelId.value,
    level_id: run.value.levelId,
    wager: 0,
    player_settlement: false,
    cash_settlement: false,
  })

  /** Also of a round that the member gives up without leaving the page: it has its card too. */
  function finish(kind: 'over' | 'exit') {
    // Keeps a round that has already ended from being scored and settled a second time.
    if (phase.value !== 'playing' && phase.value !== 'paused') return
    const summary = end(kind)
    // Clears first, because clear also empties the result that the next line sets.
    clear()
    result.value = summary
    if (kind === 'over') playEndCue(summary.won)
    // A round given up here also ends in the phase "over", so its card shows; that it was an exit
    // stands in the figures.
    void round.settle('over', figures(summary))
  }

  // Exists only after a won endgame. Otherwise next() below starts the current endgame's id again.
  const next = computed(() => (run.value.mode === 'endgame' && result.value?.won ? nextLevelOf(run.value.levelId) : undefined))

  return {
    phase,
    isBefore: round.isBefore,
    elapsed,
    reward: round.reward,
    ...useLeaveQuestion(round, textsOf('gameKit'), elapsed),
    touched: round.touched,
    pause: round.pause,
    resume: round.resume,
    sendAgain: round.sendAgain,
    busy,
    mode,
    levelId,
    progress,
    endgameId,
    run,
    /** In so few plays this endgame can be won. */
    par: computed(() => (run.value.mode === 'endgame' ? levelById(run.value.levelId)?.par : undefined)),
    chosen,
    hint,
    result,
    notice: notice.shown,
    isMine,
    toBeat: computed(() => comboToBeat(run.value, 0)),
    nextLevel: next,
    play: () => begin(endgameId.value),
    next: () => begin(next.value?.id ?? endgameId.value),
    changeLevel: round.backToSetup,
    playSelected,
    passTurn,
    bid,
    showHint,
    stop: () => finish('exit'),
  }
}
