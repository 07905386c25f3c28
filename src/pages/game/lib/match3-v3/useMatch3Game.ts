/** A round of the match-3 challenge: what swaps, tools and the last move do to it, and what is heard, said and sent. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useFleeting } from '@/composables/useFleeting'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { loadIpIcons } from '@/game-kit/icons'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { reshuffleMatch3Board, type Cell, type SwapResult } from '../match3/board'
import { useMatch3Table } from '../match3/useMatch3Table'
import { computeMatch3Result, countTargets, createMatch3Level, findSwapHint, isWon, type Match3Level } from './rules'

const say = textsOf('match3Page')
const [NOTICE_MS, HINT_MS] = [1600, 2800]

interface Match3Round extends Match3Level {
  score: number
  cleared: number
  max_cascade: number
  hints_used: number
  shuffles_used: number
}

export function useMatch3Game() {
  const { phase, start, settle, reward, sendAgain, backToSetup } = useGameRound('match3', {
    conclude: () => table.hurry(),
    onLeave: () => brokenOff(),
  })
  const clock = useGameClock({ restsWhenHidden: true })

  const levelId = ref('easy')
  /** The level to be played: its board can be seen before the start. */
  const upcoming = shallowRef(createMatch3Level())
  watch(levelId, (id) => {
    upcoming.value = createMatch3Level(id)
  })
  const game = ref<Match3Round>()
  const result = ref<ReturnType<typeof computeMatch3Result> & { won: boolean }>()
  const isOpen = () => phase.value === 'playing'

  const table = useMatch3Table({
    kinds: () => game.value!.symbols,
    isOpen,
    onHold() {
      hush()
      playTapCue()
    },
    onRefused() {
      tell('noLine')
      playErrorCue()
    },
    onSwap() {
      hush()
      playTapCue()
      game.value!.moves_remaining--
    },
    onStep({ cells, kinds, points }) {
      const round = game.value!
      round.targets = countTargets(round.targets, kinds)
      round.cleared += cells.length
      round.score += points
      return points
    },
    onRest,
  })

  function onRest({ cascades, auto_shuffled }: SwapResult) {
    // Pieces still fall after a round was given up.
    if (!isOpen()) return
    const round = game.value!
    round.max_cascade = Math.max(round.max_cascade, cascades)
    if (auto_shuffled) tell('autoShuffled')
    else if (cascades > 1) tell('cascades', cascades)
    if (isWon(round.targets)) end(true)
    else if (round.moves_remaining < 1) end(false)
  }

  /** What the last move brought, and the two pieces of a hint. */
  const notice = useFleeting<{ key: TextKey; values: { n?: number } }>(NOTICE_MS)
  const marked = useFleeting<Cell[]>(HINT_MS)
  const tell = (key: TextKeys['match3Page'], n?: number) => notice.show({ key: `match3Page.${key}`, values: { n } })
  function hush() {
    notice.clear()
    marked.clear()
  }

  const { busy, run: play } = useAction(async () => {
    if (isOpen()) void settle('cancelled', brokenOff())
    const level = upcoming.value
    await loadIpIcons(level.symbols)
    const opened = await start({
      difficulty: level.difficulty,
      board_rows: level.rows,
      board_cols: level.cols,
      move_limit: level.move_limit,
      target_count: level.targets.reduce((sum, { count }) => sum + count, 0),
      target_symbols: level.targets.map(({ symbol }) => symbol),
      symbol_count: level.symbols.length,
    })
    if (!opened) {
      // The round before it has been given up.
      if (phase.value === 'setup') game.value = undefined
      return
    }
    hush()
    game.value = { ...level, score: 0, cleared: 0, max_cascade: 0, hints_used: 0, shuffles_used: 0 }
    result.value = undefined
    table.deal(level.board)
    upcoming.value = createMatch3Level(levelId.value)
    clock.start()
    playTapCue()
  })

  function changeLevel() {
    backToSetup()
    game.value = undefined
    result.value = undefined
    hush()
  }

  function hint() {
    table.atRest(() => {
      if (!isOpen() || marked.shown.value) return
      const round = game.value!
      hush()
      if (round.hints_used >= round.hint_count) return refuse('noHints')
      const found = findSwapHint(table.board.value, round.targets)
      if (!found) return shuffleFor('stuckShuffled')
      round.hints_used++
      // A piece that was held before might change places with the first one of them.
      table.held.value = []
      marked.show([found.from, found.to])
      playTapCue()
    })
  }

  function shuffle() {
    table.atRest(() => {
      if (!isOpen()) return
      const round = game.value!
      hush()
      if (round.shuffles_used >= round.shuffle_count) return refuse('noShuffles')
      round.shuffles_used++
      shuffleFor('shuffled')
    })
  }

  function shuffleFor(reason: TextKeys['match3Page']) {
    table.place(reshuffleMatch3Board(table.board.value, Math.random))
    tell(reason)
    playTapCue()
  }

  function refuse(reason: TextKeys['match3Page']) {
    tell(reason)
    playErrorCue()
  }

  const movesUsed = () => game.value!.move_limit - game.value!.moves_remaining
  const brokenOff = () => ({
    score: game.value!.score,
    difficulty: game.value!.difficulty,
    moves: movesUsed(),
    event_count: movesUsed(),
  })

  function end(won: boolean) {
    clock.stop()
    hush()
    const { difficulty, score, move_limit, moves_remaining, cleared, max_cascade, targets, hints_used, shuffles_used } = game.value!
    result.value = {
      won,
      ...computeMatch3Result({
        baseScore: score,
        movesRemaining: moves_remaining,
        moveLimit: move_limit,
        hintsUsed: hints_used,
        shufflesUsed: shuffles_used,
        won,
      }),
    }
    playEndCue(won)
    void settle(won ? 'win' : 'lose', {
      score: result.value.score,
      difficulty,
      moves: movesUsed(),
      moves_remaining,
      cleared,
      max_cascade,
      targets,
      hints_used,
      shuffles_used,
      event_count: movesUsed(),
      duration_seconds: clock.elapsed.value,
    })
  }

  /** What the duck says while there is no notice. */
  const speech = computed(() => {
    if (result.value) return say(result.value.won ? 'won' : 'lost')
    if (marked.shown.value) return say('hinted')
    if (table.held.value.length) return say('held')
    return say('movesLeft', { n: game.value?.moves_remaining })
  })

  return {
    ...useLeaveQuestion({ ...clock, phase }, say),
    phase,
    isBefore: computed(() => !game.value),
    busy,
    levelId,
    upcoming,
    game,
    result,
    marked: marked.shown,
    notice: notice.shown,
    speech,
    table,
    elapsed: clock.elapsed,
    reward,
    play,
    changeLevel,
    hint,
    shuffle,
    sendAgain,
  }
}
