/** A round on the minefield: what taps, flags and hints do to it, and what is heard, said and sent. */
import { ref, watch } from 'vue'
import { playTapCue, playWinCue } from '@/game-kit/sound'
import { useSoloBoard } from '../solo-board/useSoloBoard'
import { MINE_LEVELS } from './levels'
import { around, findSafeCell, newMinefield, openCell, safeCells, scoreMinefield, turnFlag, type Minefield } from './rules'

/** The finger that has set a flag may come down once more. */
const AFTER_HOLD_MS = 420

/**
 * Joins the pure rules to the shared board. Each action asks the rules for a new field and puts it
 * in place of the old one; undefined means that nothing may happen, so there is no sound or notice
 * either.
 */
export function useMinesweeper() {
  const game = useSoloBoard('minesweeper', 'minesweeperPage', {
    levels: MINE_LEVELS,
    deal: newMinefield,
    opening: ({ rows, cols, mines }) => ({ board_rows: rows, board_cols: cols, mine_count: mines }),
    figures: (field: Minefield) => ({
      board_rows: field.rows,
      board_cols: field.cols,
      mine_count: field.mines,
      revealed_cells: field.opened,
      safe_cells: safeCells(field),
      flags_placed: field.flags,
      invalid_flags: field.wrongFlags,
      moves: field.moves,
      event_count: field.moves,
    }),
    summarize: (field, { level, secondsLeft, hintsUsed }) => scoreMinefield(field, level, secondsLeft, hintsUsed),
    noticeMs: 1800,
  })
  const { phase, state } = game
  const setsFlags = ref(false)
  // The next round begins with taps that open cells, whatever mode the last one ended in.
  watch(phase, (now) => {
    if (now === 'over' || now === 'setup') setsFlags.value = false
  })
  // Zero lies far enough back for the very first tap to count.
  let heldAt = 0

  function open(at: number) {
    const next = openCell(state.value, at)
    if (!next) return
    state.value = next
    const { status, cells, last } = next
    if (status !== 'playing') {
      // One word serves as the key of the notice and as the reason of the end.
      const how = status === 'won' ? 'cleared' : 'mine'
      game.say(how)
      return game.end(how, status === 'won')
    }
    if (last!.opened > 1) {
      game.say('spread', { n: last!.opened })
      return playWinCue()
    }
    const { near } = cells[at]!
    // A cell with no mine near can still open alone, when all around it is flagged or open
    // already. Then there is no number to speak of.
    game.say(near ? 'number' : 'safe', { n: near })
    playTapCue()
  }

  function flag(at: number) {
    const next = turnFlag(state.value, at)
    if (!next) return
    state.value = next
    game.say(next.cells[at]!.hasFlag ? 'flagged' : 'unflagged')
    playTapCue()
  }

  function tap(at: number) {
    if (phase.value !== 'playing' || Date.now() - heldAt < AFTER_HOLD_MS) return
    if (setsFlags.value) flag(at)
    else open(at)
  }
  function hold(at: number) {
    if (phase.value !== 'playing') return
    // Noted even where no flag can be set, so that letting go of an open cell does nothing
    // further.
    heldAt = Date.now()
    flag(at)
  }

  function changeMode() {
    if (phase.value !== 'playing') return
    setsFlags.value = !setsFlags.value
    game.say(setsFlags.value ? 'flagMode' : 'openMode')
    playTapCue()
  }

  function showHint() {
    if (!game.mayHint()) return
    if (state.value.status === 'ready') return game.say('openFirst')
    const at = findSafeCell(state.value)
    if (at === undefined) return game.say('allFlagged')
    // Paid only once a cell is found, and before it opens, since that cell may be the last one and
    // end the round.
    game.aids.hints--
    open(at)
  }

  return {
    ...game,
    setsFlags,
    tap,
    hold,
    changeMode,
    showHint,
  }
}

/** Before a round the picture shows one that has begun: numbers, and flags on the first mines that they give away. */
export function exampleField(level: (typeof MINE_LEVELS)[number]): Minefield {
  const { rows, cols } = level
  // The fixed seed gives a level the same picture each time. A new field has no flags and the
  // middle lies within it, so this opening can't be refused.
  const field = openCell(newMinefield(level, 'example'), Math.floor(rows / 2) * cols + Math.floor(cols / 2))!
  // Only mines that touch an open cell, as a player could have worked out no others.
  const flags = field.cells.flatMap(({ isMine }, at) => (isMine && around(field, at).some((one) => field.cells[one]!.isOpen) ? [at] : []))
  return flags.slice(0, 3).reduce((now, at) => turnFlag(now, at) ?? now, field)
}
