/** The table of a link game: what taps and tools do to it, and what is heard and said. Clock, rivals and rewards belong to its game. */
import { computed, ref } from 'vue'
import type { Link } from '@/components/game/link-line'
import { buildIpIconPairDeck, loadIpIcons, pickIpIcons } from '@/game-kit/icons'
import { dealLinkBoard, isSameCell, type Cell } from '@/game-kit/rules/link'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys, type TextKey } from '@/utils/i18n'
import { isWon, shuffleTiles, takeHint, tapTile, type LinkGame } from './rules'

interface Options {
  isOpen: () => boolean
  onCleared: () => void
}

export function useLinkTable({ isOpen, onCleared }: Options) {
  const game = ref<LinkGame>()
  /** How often tiles were laid out; each time they come in anew. */
  const deals = ref(0)

  /** What the last tap brought: lines that fade by themselves, tiles that shake, and the key of what the duck says. */
  const links = ref<Link[]>([])
  const refused = ref<Cell[]>([])
  const notice = ref<{ key: TextKey }>({ key: 'linkGamePage.rule' })

  /** Fetches the pictures; what it gives lays the tiles, once the round may begin. */
  async function prepare(rows: number, cols: number, aids: Pick<LinkGame, 'hints' | 'shuffles'>): Promise<() => void> {
    const pairs = (cols * rows) / 2
    const icons = pickIpIcons(pairs)
    await loadIpIcons(icons)
    return () => {
      game.value = { board: dealLinkBoard(buildIpIconPairDeck(pairs, icons), cols, Math.random), score: 0, combo: 0, pairs: 0, ...aids }
      layTiles()
    }
  }

  function layTiles() {
    deals.value++
    links.value = []
    say('rule')
  }

  function say(words: TextKeys['linkGamePage'], cells: Cell[] = []) {
    notice.value = { key: `linkGamePage.${words}` }
    refused.value = cells
  }

  function refuse(reason: TextKeys['linkGamePage'], cells?: Cell[]) {
    say(reason, cells)
    playErrorCue()
  }

  function tap(place: Cell) {
    if (!isOpen()) return
    const { selected } = game.value!
    // Whoever follows a hint taps the tile that it has lit, too: it stays so. One more tap puts it down.
    if (notice.value.key === 'linkGamePage.hinted' && selected && isSameCell(selected, place)) {
      say('rule')
      return playTapCue()
    }
    const move = tapTile(game.value!, place)
    if (!move) return
    if (move.type === 'refused') return refuse(move.reason, move.cells)
    say('rule')
    if (move.type !== 'linked') return playTapCue()
    links.value = [...links.value.slice(-2), { id: game.value!.pairs, line: move.line, gain: move.gain }]
    if (isWon(game.value!)) onCleared()
    else playCoinCue()
  }

  function hint() {
    if (!isOpen()) return
    if (!takeHint(game.value!)) return refuse(game.value!.hints ? 'noPair' : 'noHints')
    say('hinted')
    playTapCue()
  }

  function shuffle() {
    if (!isOpen()) return
    if (!shuffleTiles(game.value!, Math.random)) return refuse('noShuffles')
    layTiles()
    playTapCue()
  }

  /** All that the board shows. */
  const table = computed(() => {
    const { board = [], selected } = game.value ?? {}
    return { board, lit: selected ? [selected] : [], refused: refused.value, links: links.value }
  })

  return {
    game,
    isBefore: computed(() => !game.value),
    /** For the last card. */
    result: game,
    deals,
    table,
    notice,
    prepare,
    tap,
    hint,
    shuffle,
  }
}
