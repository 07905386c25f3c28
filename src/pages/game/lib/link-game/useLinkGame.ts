/** A round of the link game: what taps, tools and the clock do to it, and what is heard, said and sent. */
import { computed, ref } from 'vue'
import type { Link } from '@/components/game/link-line'
import { useAction } from '@/composables/useAction'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { readGameViewport } from '@/composables/useGameSafeArea'
import { buildIpIconPairDeck, loadIpIcons, pickIpIcons } from '@/utils/game-icons'
import type { Cell } from '@/utils/game-rules/link'
import { playCoinCue, playErrorCue, playLoseCue, playTapCue, playWinCue } from '@/utils/game-sound'
import { fitBoard, linkLevelOf } from './levels'
import { dealBoard, isWon, shuffleTiles, takeHint, tapTile, type LinkGame } from './rules'

/** What the bars leave to the board, in rpx. */
const [BOARD_WIDTH, BARS_HEIGHT] = [690, 630]

export function useLinkGame() {
  const { phase, start, settle, previewReward, reward, sendAgain } = useGameRound('link_game')
  const levelId = ref('medium')
  const level = computed(() => linkLevelOf(levelId.value))
  const game = ref<LinkGame>()
  const cell = ref(0)
  /** How often tiles were laid out; each time they come in anew. */
  const deals = ref(0)

  /** What the last tap brought: lines that fade by themselves, tiles that shake, and the key of what the duck says. */
  const links = ref<Link[]>([])
  const refused = ref<Cell[]>([])
  const notice = ref('rule')

  // The clock shows 00:00 for a last second.
  const clock = useGameClock({ onEnd: () => end('lose'), restsWhenHidden: true })
  const timeLeft = computed(() => Math.max(0, clock.left.value - 1))

  const { busy, run: play } = useAction(async () => {
    const { id, cols, time, hints, shuffles } = level.value
    const { windowHeight, topInset } = readGameViewport()
    const board = fitBoard(level.value, uni.upx2px(BOARD_WIDTH), windowHeight - topInset - uni.upx2px(BARS_HEIGHT))
    const pairs = (cols * board.rows) / 2
    const icons = pickIpIcons(pairs)
    await loadIpIcons(icons)
    if (!(await start({ difficulty: id, board_rows: board.rows, board_cols: cols, time_limit: time }))) return

    game.value = { board: dealBoard(buildIpIconPairDeck(pairs, icons), cols, Math.random), score: 0, combo: 0, pairs: 0, hints, shuffles }
    cell.value = board.cell
    layTiles()
    clock.start(time + 1)
  })

  function layTiles() {
    deals.value++
    links.value = []
    say('rule')
  }

  function say(words: string, cells: Cell[] = []) {
    notice.value = words
    refused.value = cells
  }

  function refuse(reason: string, cells?: Cell[]) {
    say(reason, cells)
    playErrorCue()
  }

  function tap(place: Cell) {
    const move = phase.value === 'playing' && tapTile(game.value!, place)
    if (!move) return
    if (move.type === 'refused') return refuse(move.reason, move.cells)
    say('rule')
    if (move.type !== 'linked') return playTapCue()
    links.value = [...links.value.slice(-2), { id: game.value!.pairs, line: move.line, gain: move.gain }]
    if (isWon(game.value!)) end('win')
    else playCoinCue()
  }

  function hint() {
    if (phase.value !== 'playing') return
    if (!takeHint(game.value!)) return refuse(game.value!.hints ? 'noPair' : 'noHints')
    say('hinted')
    playTapCue()
  }

  function shuffle() {
    if (phase.value !== 'playing') return
    if (!shuffleTiles(game.value!, Math.random)) return refuse('noShuffles')
    layTiles()
    playTapCue()
  }

  function end(result: 'win' | 'lose') {
    clock.stop()
    if (result === 'win') playWinCue()
    else playLoseCue()
    const { score, pairs } = game.value!
    const figures = { score, duration_seconds: level.value.time - timeLeft.value, event_count: pairs }
    void settle(result, figures, Math.floor(previewReward(score) * level.value.reward))
  }

  /** All that the table shows. */
  const table = computed(() => {
    const { board = [], selected } = game.value ?? {}
    return { board, cell: cell.value, lit: selected ? [selected] : [], refused: refused.value, links: links.value }
  })

  return { phase, busy, levelId, level, game, deals, table, notice, timeLeft, reward, play, tap, hint, shuffle, sendAgain }
}
