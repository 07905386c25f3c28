/** A round of the falling blocks: what keys, gravity and the clock do to it, and what is heard, said and sent. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { playCoinCue, playEndCue, playTapCue } from '@/game-kit/sound'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { suggestDropColumn, type DropHint } from './hint'
import { fallingBlocksDifficultyOf } from './levels'
import {
  createFallingBlocksGame,
  gravityStep,
  hardDropPiece,
  rotateActivePiece,
  shiftActivePiece,
  softDropStep,
  starsOf,
  type BlocksState,
  type BlocksStep,
} from './rules'

interface Notice {
  /** The key of its words, and what they name. */
  key: TextKey
  values?: Record<string, number>
}
type Ending = 'win' | 'timeout' | 'over'

/** The board before the start: some pieces lie there already, so that one sees what it is about. */
function previewOf(id: string): BlocksState {
  let state = createFallingBlocksGame(id, 20260926)
  for (let piece = 0; piece < 5; piece++) {
    const hint = suggestDropColumn(state)
    if (hint) state = hardDropPiece({ ...state, active: hint.piece }).state
  }
  return state
}

export function useFallingBlocks() {
  const round = useClockRound('falling_blocks', { onTimeUp: () => end('timeout'), onLeave: figures })
  const { phase, elapsed } = round
  const { every } = usePageTimers()
  const levelId = ref('easy')
  const level = computed(() => fallingBlocksDifficultyOf(levelId.value))
  const state = shallowRef(previewOf(levelId.value))
  const hintsLeft = ref(level.value.hints)
  const result = shallowRef<{ ending: Ending; score: number; stars: number }>()
  const hint = useFleeting<DropHint>(2800)
  const notice = useFleeting<Notice>(1800)

  function show(next: BlocksState) {
    state.value = next
    hintsLeft.value = level.value.hints
    hint.clear()
  }
  watch(levelId, (id) => show(previewOf(id)))

  let stopFalling = () => {}
  /** From now on, the piece sinks in even steps while the round goes on. */
  function fall() {
    stopFalling()
    if (phase.value === 'playing') stopFalling = every(level.value.dropInterval, () => apply(gravityStep(state.value), true))
  }
  watch(phase, fall)

  const { busy, run: play } = useAction(async () => {
    if (phase.value !== 'over') void round.settle('restart', figures())
    const { id, rows, cols, targetLines, timeLimit } = level.value
    const options = { difficulty: id, board_rows: rows, board_cols: cols, target_lines: targetLines, time_limit: timeLimit }
    // What was played stays on screen until the next round is granted.
    if (!(await round.start(options, timeLimit))) {
      if (phase.value === 'setup') show(previewOf(id))
      return
    }
    show(createFallingBlocksGame(id, Date.now()))
    result.value = undefined
    say('begin')
    playTapCue()
  })

  function changeLevel() {
    round.backToSetup()
    show(previewOf(levelId.value))
  }

  const say = (key: TextKeys['fallingBlocksPage'], values?: Notice['values']) => notice.show({ key: `fallingBlocksPage.${key}`, values })

  function apply({ state: next, locked, cleared, won, over }: BlocksStep, isGravity = false) {
    hint.clear()
    state.value = next
    if (cleared) {
      say(cleared > 1 ? 'several' : 'left', { rows: cleared, n: next.targetLines - next.lines })
      playCoinCue()
    } else if (locked && !isGravity) playTapCue()
    if (won || over) end(won ? 'win' : 'over')
  }
  /** What a key does, while the round goes on. */
  const key = (move: (state: BlocksState) => BlocksStep) => () => {
    if (phase.value === 'playing') apply(move(state.value))
  }

  function showHint() {
    if (phase.value !== 'playing' || hint.shown.value) return
    if (!hintsLeft.value) return notice.show({ key: 'gameKit.noHints' })
    const found = suggestDropColumn(state.value)
    if (!found) return say('noPlace')
    hintsLeft.value--
    hint.show(found)
    // The piece rests for a whole step, or the hint might be gone before it was seen.
    fall()
    say(found.expectedLines ? 'hintedLine' : 'hinted', { n: found.column + 1 })
    playTapCue()
  }

  /** What is sent of a round, however it ends. */
  function figures() {
    const { difficulty, rows, cols, score, lines, targetLines, lockedPieces, moves } = state.value
    return {
      score,
      difficulty,
      board_rows: rows,
      board_cols: cols,
      lines_cleared: lines,
      target_lines: targetLines,
      pieces: lockedPieces,
      duration_seconds: elapsed.value,
      event_count: moves,
    }
  }

  function end(ending: Ending) {
    hint.clear()
    notice.clear()
    const won = ending === 'win'
    result.value = { ending, score: state.value.score, stars: won ? starsOf(state.value) : 0 }
    void round.settle(ending, figures())
    playEndCue(won)
  }

  return {
    ...round,
    busy,
    levelId,
    level,
    state,
    hintsLeft,
    result,
    hint: hint.shown,
    notice: notice.shown,
    play,
    toLeft: key((now) => shiftActivePiece(now, -1)),
    toRight: key((now) => shiftActivePiece(now, 1)),
    turn: key((now) => rotateActivePiece(now, 1)),
    softDrop: key(softDropStep),
    hardDrop: key(hardDropPiece),
    showHint,
    changeLevel,
    /** The way out of a round that is not over. */
    leave: () => void round.settle('cancelled', figures()),
  }
}
