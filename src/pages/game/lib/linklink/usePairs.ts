/** Rounds of finding pairs: a brand's pictures, a level, the clock, and what is heard and sent. */
import { computed, ref } from 'vue'
import type { Link } from '@/components/game/link-line'
import { useAction } from '@/composables/useAction'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { usePageTimers } from '@/composables/usePageTimers'
import { DEFAULT_IP_ICON_POOL, loadIpIcons } from '@/game-kit/icons'
import type { Cell } from '@/game-kit/rules/link'
import { shuffleList } from '@/game-kit/rules/random'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { loadBrandPhotos } from '@/composables/brand-photos'
import { textsOf } from '@/utils/i18n'
import { dealPairs, isCleared, mixPairs, pairLevelAfter, pairLevelOf, takePair, tapPair, type PairGame, type PairMove } from './rules'

const COMBO_MS = 2000

export function usePairs() {
  const { phase, start, settle, reward, sendAgain } = useGameRound('link_game')
  // It runs on while the page is hidden.
  const clock = useGameClock({ onEnd: () => end(false) })
  const { later } = usePageTimers()
  const levelId = ref('easy')
  const level = computed(() => pairLevelOf(levelId.value))
  /** A round that is left for another level stays open, and goes on with that one. */
  const isBefore = ref(true)
  const game = ref<PairGame>()
  const deals = ref(0)
  const links = ref<Link[]>([])
  const refused = ref<number[]>([])
  const hasWon = ref(false)

  let photos: string[] = []
  async function open(query: Parameters<typeof loadBrandPhotos>[1]) {
    if (Number(query.brand_id) || Number(query.merchant_id)) photos = await loadBrandPhotos('link_game', query)
  }

  const { busy, run: play } = useAction(async (id: string = levelId.value) => {
    const { rows, cols, time } = pairLevelOf(id)
    // Each photo stands for one pair; pictures of the duck's world are the others.
    const pictures = [...shuffleList(photos), ...shuffleList(DEFAULT_IP_ICON_POOL)].slice(0, (rows * cols) / 2)
    await loadIpIcons(pictures.filter((picture) => !picture.includes('/')))
    if (!(await start())) return
    levelId.value = id
    game.value = dealPairs(pictures, Math.random)
    lay()
    hasWon.value = false
    isBefore.value = false
    clock.start(time)
  })

  function lay() {
    deals.value++
    links.value = []
    refused.value = []
  }

  function choose() {
    clock.stop()
    isBefore.value = true
  }

  const cellOf = (tile: number): Cell => ({ row: Math.floor(tile / level.value.cols), col: tile % level.value.cols })
  const isOpen = () => phase.value === 'playing' && !isBefore.value

  let callOff = () => {}
  function tap({ row, col }: Cell) {
    const move = isOpen() && tapPair(game.value!, row * level.value.cols + col)
    if (!move) return
    refused.value = move.type === 'different' ? move.tiles : []
    if (move.type === 'different') return playErrorCue()
    if (move.type !== 'matched') return playTapCue()
    callOff()
    callOff = later(COMBO_MS, () => (game.value!.combo = 0))
    celebrate(move)
  }

  function celebrate({ tiles, gain }: PairMove & { type: 'matched' }) {
    links.value = [...links.value.slice(-2), { id: game.value!.matched.length, line: tiles.map(cellOf), gain, apart: true }]
    if (isCleared(game.value!)) end(true)
    else playCoinCue()
  }

  function hint() {
    const move = isOpen() && takePair(game.value!)
    if (!move) return playErrorCue()
    if (move.type === 'matched') celebrate(move)
  }

  function shuffle() {
    if (!isOpen() || !mixPairs(game.value!, Math.random)) return playErrorCue()
    lay()
    playTapCue()
  }

  function end(won: boolean) {
    clock.stop()
    callOff()
    hasWon.value = won
    if (won) game.value!.score += 5 * clock.secondsLeft.value
    playEndCue(won)
    const { score, matched } = game.value!
    const figures = { score, duration_seconds: level.value.time - clock.secondsLeft.value, event_count: matched.length / 2 }
    void settle(won ? 'win' : 'lose', figures)
  }

  const inRows = (board: string[], matched: number[] = []) => {
    const { rows, cols } = level.value
    const tiles = board.map((icon, tile) => ({ icon, removed: matched.includes(tile) }))
    return Array.from({ length: rows }, (_, row) => tiles.slice(row * cols, (row + 1) * cols))
  }
  const preview = computed(() =>
    inRows(dealPairs(DEFAULT_IP_ICON_POOL.slice(0, (level.value.rows * level.value.cols) / 2), Math.random).board),
  )

  /** All that the board shows. */
  const table = computed(() => {
    const { board = [], matched, selected } = game.value ?? {}
    return {
      board: inRows(board, matched),
      lit: selected === undefined ? [] : [cellOf(selected)],
      refused: refused.value.map(cellOf),
      links: links.value,
    }
  })

  return {
    /** A level that is being chosen gives up nothing. */
    ...useLeaveQuestion({ ...clock, phase: computed(() => (isBefore.value ? 'setup' : phase.value)) }, textsOf('gameKit'), clock.elapsed),
    phase,
    busy,
    levelId,
    level,
    isBefore,
    game,
    /** For the last card. */
    result: game,
    deals,
    /** Such a board is to be played. */
    preview,
    table,
    secondsLeft: clock.secondsLeft,
    hasWon,
    reward,
    open,
    play: () => play(),
    next: () => play(pairLevelAfter(levelId.value).id),
    choose,
    tap,
    hint,
    shuffle,
    sendAgain,
  }
}
