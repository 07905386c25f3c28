/** A round of mahjong pairs: what taps, tools and the clock do to it, and what is heard, said and sent. */
import { computed, reactive, ref, shallowRef } from 'vue'
import type { Link } from '@/components/game/link-line'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { loadIpIcons } from '@/game-kit/icons'
import { isSameCell, type Cell, type LinkBoard } from '@/game-kit/rules/link'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { LINK_PRESETS } from './levels'
import {
  buildLinkRound,
  computeLinkResult,
  findLinkHint,
  findLinkPath,
  gainOf,
  removePair,
  reshuffleLinkBoard,
  tilesLeft,
  type LinkHint,
} from './rules'

/** All that an undo brings back. */
interface Table {
  board: LinkBoard
  movesLeft: number
  matchedPairs: number
  score: number
  combo: number
  /** Pairs that were tried. */
  attempts: number
}
interface Notice {
  /** The key of its words, and what they name. */
  key: TextKey
  values?: Record<string, number>
  /** Tiles that cannot go. */
  refused?: Cell[]
}
/**
 * Only 'cleared' is a win; the other two are losses.
 */
type Ending = 'cleared' | 'timeout' | 'move_limit'

const MOST_UNDOS = 80
const freshTable = (board: LinkBoard, movesLeft: number): Table => ({ board, movesLeft, matchedPairs: 0, score: 0, combo: 0, attempts: 0 })
/** The same difficulty always shows the same board before the start. */
const previewOf = (id: string) => buildLinkRound(id, { seed: `preview:${id}` })

export function useMahjongLink() {
  // Both callbacks are arrows because leftFigures is a const set further down: it is looked up
  // when called, not now.
  const round = useClockRound('mahjong_link', { onTimeUp: () => end('timeout'), onLeave: () => leftFigures('unload') })
  const { phase, secondsLeft } = round
  const dealt = shallowRef(previewOf('easy'))
  const preset = computed(() => dealt.value.difficulty)
  // Shallow, so the screen follows only when a whole new Table is put in. Changing a field in
  // place would go unseen, and would also spoil the tables kept in history.
  const table = shallowRef(freshTable(dealt.value.board, dealt.value.move_limit))
  /** How often tiles were laid out; each time they come in anew. */
  const deals = ref(0)
  const history = shallowRef<Table[]>([])
  // Kept outside Table on purpose of the count: an undo brings back the board and score, but not
  // the aid that was spent.
  const aids = reactive({ hints: 0, undos: 0, shuffles: 0, hintsUsed: 0, undosUsed: 0, shufflesUsed: 0 })
  const result = shallowRef<ReturnType<typeof computeLinkResult> & { reason: Ending }>()

  const selected = ref<Cell>()
  const links = shallowRef<Link[]>([])
  const hint = useFleeting<LinkHint>(3200)
  const notice = useFleeting<Notice>(1800)

  function deal(next: typeof dealt.value) {
    dealt.value = next
    lay(freshTable(next.board, next.move_limit))
  }

  // For boards whose tiles lie anew, from deal and shuffle. Old lines and the held tile point at
  // cells that no longer mean the same, so they go as well.
  function lay(next: Table) {
    table.value = next
    deals.value++
    links.value = []
    letGo()
  }

  function letGo() {
    selected.value = undefined
    hint.clear()
  }

  // The setter behind levelId. Before a round only: later it would replace the table being played.
  function choose(id: string) {
    if (!round.isBefore.value || busy.value || !LINK_PRESETS.some((one) => one.id === id)) return
    deal(previewOf(id))
    playTapCue()
  }

  // Unless the last round is over, it is settled first, while figures() can still read its table;
  // deal(next) would wipe those numbers.
  const { busy, run: play } = useAction(async () => {
    if (phase.value !== 'over') void round.settle('restart', figures())
    const next = buildLinkRound(preset.value.id, { seed: `${Date.now()}:${Math.random()}` })
    // Pictures are fetched before the round is asked for, each only once however many tiles show
    // it.
    await loadIpIcons([...new Set(next.board.flat().map(({ icon }) => icon))])
    const { id, rows, cols, symbol_count, time_limit, move_limit } = preset.value
    const options = {
      difficulty: id,
      board_rows: rows,
      board_cols: cols,
      pair_count: next.pair_count,
      symbol_count,
      time_limit,
      move_limit,
    }
    // What was played stays on screen until the next round is granted.
    if (!(await round.start(options, time_limit))) {
      if (phase.value === 'setup') deal(previewOf(id))
      return
    }

    // From here the round is granted. History and aids start again, so an undo cannot reach into
    // the round before.
    deal(next)
    history.value = []
    result.value = undefined
    const { hints, undos, shuffles } = next
    Object.assign(aids, { hints, undos, shuffles, hintsUsed: 0, undosUsed: 0, shufflesUsed: 0 })
    notice.show({ key: 'mahjongLinkPage.begin' })
  })

  function changeLevel() {
    round.backToSetup()
    deal(previewOf(preset.value.id))
  }

  function say(key: TextKeys['mahjongLinkPage'], values?: Notice['values']) {
    notice.show({ key: `mahjongLinkPage.${key}`, values })
    playTapCue()
  }
  function refuse(key: TextKeys['mahjongLinkPage'], refused?: Cell[]) {
    notice.show({ key: `mahjongLinkPage.${key}`, refused })
    playErrorCue()
  }

  // With nothing held, a tap holds the tile; on the held tile it lets go; on another picture it
  // moves the hold. None of these costs a move. Only two equal tiles go on to tryPair.
  function tap(cell: Cell) {
    const { board } = table.value
    const tile = board[cell.row]?.[cell.col]
    if (phase.value !== 'playing' || !tile || tile.removed) return
    const first = selected.value
    if (first && isSameCell(first, cell)) {
      selected.value = undefined
      return playTapCue()
    }
    // The held cell surely has a tile, since every change of the board also clears the selection.
    if (!first || board[first.row]![first.col]!.icon !== tile.icon) {
      selected.value = cell
      return first ? say('switched') : say('selected', { row: cell.row + 1, column: cell.col + 1 })
    }
    letGo()
    tryPair(first, cell)
  }

  // Either way the try costs a move. A miss breaks the combo and takes 8 points, but never below
  // zero: 5 becomes 0. It is not remembered, so an undo goes back to before the last pair or
  // shuffle, along with any misses since.
  function tryPair(first: Cell, second: Cell) {
    const before = table.value
    const { connected, path, turns } = findLinkPath(before.board, first, second)
    const tried = { ...before, attempts: before.attempts + 1, movesLeft: Math.max(0, before.movesLeft - 1) }
    if (!connected) {
      table.value = { ...tried, combo: 0, score: Math.max(0, before.score - 8) }
      refuse('blocked', [first, second])
    } else {
      const combo = before.combo + 1
      // The third pair in a row on a straight line earns match_score + 24 × 2 + 18, that is 66 on
      // top.
      const gain = gainOf(preset.value.match_score, combo, turns)
      // Must come before the new table is set, as it stores whatever table holds at that moment.
      remember()
      table.value = {
        ...tried,
        combo,
        board: removePair(before.board, { first, second }),
        matchedPairs: before.matchedPairs + 1,
        score: before.score + gain,
      }
      // At most the three latest lines stay. Attempts serve as ids; an undo lowers that count, but
      // empties the lines too, so no id comes twice.
      links.value = [...links.value.slice(-2), { id: tried.attempts, line: path, gain }]
      // Checked before the moves, so that clearing the board with the very last move still wins.
      if (!tilesLeft(table.value.board).length) return end('cleared')
      say(combo > 1 ? 'combo' : 'matched', { combo, turns })
    }
    if (!table.value.movesLeft) end('move_limit')
  }

  // Past 80 tables the oldest drops out.
  function remember() {
    history.value = [...history.value, table.value].slice(-MOST_UNDOS)
  }

  // Asking again while a hint is shown does nothing, and a search without result costs no hint.
  function showHint() {
    if (phase.value !== 'playing' || hint.shown.value) return
    if (!aids.hints) return refuse('noHints')
    const found = findLinkHint(table.value.board, Math.random)
    if (!found) return refuse('noPair')
    aids.hints--
    aids.hintsUsed++
    // Not letGo(), which is for dropping a hint as well; here just the held tile goes, leaving the
    // pair lit.
    selected.value = undefined
    hint.show(found)
    say('hinted', { first: found.first.row + 1, second: found.second.row + 1 })
  }

  function shuffle() {
    if (phase.value !== 'playing') return
    if (!aids.shuffles) return refuse('noShuffles')
    const { board, shuffled } = reshuffleLinkBoard(table.value.board, Math.random)
    if (!shuffled) return refuse('noLayout')
    // Only after the shuffle has worked: a refused one leaves neither a step to undo nor a spent
    // aid. Score, moves and combo carry over.
    remember()
    aids.shuffles--
    aids.shufflesUsed++
    lay({ ...table.value, board })
    say('shuffled')
  }

  function undo() {
    if (phase.value !== 'playing') return
    const last = history.value.at(-1)
    if (!last || !aids.undos) return refuse('noUndo')
    history.value = history.value.slice(0, -1)
    aids.undos--
    aids.undosUsed++
    links.value = []
    letGo()
    // Set directly instead of through lay(), so deals stays as it is and the tiles do not come in
    // anew.
    table.value = last
    say('undone')
  }

  /** What is sent of a round, however it ends. */
  function figures() {
    const { id, rows, cols, time_limit, move_limit } = preset.value
    return {
      difficulty: id,
      board_rows: rows,
      board_cols: cols,
      total_pairs: dealt.value.pair_count,
      pairs_matched: table.value.matchedPairs,
      moves_remaining: table.value.movesLeft,
      move_limit,
      time_remaining: secondsLeft.value,
      hints_used: aids.hintsUsed,
      undos_used: aids.undosUsed,
      shuffles_used: aids.shufflesUsed,
      event_count: table.value.attempts,
      duration_seconds: Math.max(1, time_limit - secondsLeft.value),
      score: table.value.score,
    }
  }
  const leftFigures = (reason: 'exit' | 'unload') => ({ ...figures(), reason })

  // The table is scored once more by computeLinkResult, and that score replaces the one from
  // figures() because it is spread in later. A lost round with 200 points is sent with 70.
  function end(reason: Ending) {
    letGo()
    notice.clear()
    const won = reason === 'cleared'
    const outcome = computeLinkResult({
      difficultyId: preset.value.id,
      won,
      baseScore: table.value.score,
      timeRemaining: secondsLeft.value,
      movesRemaining: table.value.movesLeft,
      ...table.value,
      ...aids,
    })
    result.value = { ...outcome, reason }
    playEndCue(won)
    void round.settle(won ? 'win' : 'lose', { ...figures(), score: outcome.score, reason })
  }

  return {
    ...round,
    busy,
    levelId: computed({ get: () => preset.value.id, set: choose }),
    preset,
    table,
    deals,
    aids,
    result,
    /** The line of a hint stays as long as the hint. */
    links: computed(() => (hint.shown.value ? [...links.value, { id: -1, line: hint.shown.value.path }] : links.value)),
    lit: computed(() => [hint.shown.value?.first, hint.shown.value?.second, selected.value].filter((cell) => !!cell)),
    notice: notice.shown,
    play,
    tap,
    showHint,
    shuffle,
    undo,
    changeLevel,
    /** The way out of a round that is not over. */
    leave: () => void round.settle('cancelled', leftFigures('exit')),
  }
}
