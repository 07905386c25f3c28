/** The duel with straight lines: two equal tiles go when they lie in one row or column with nothing in between. */
import type { TextKey } from '@/utils/i18n'
import type { MascotIcon } from '@/game-kit/icons'
import { findPair, hasStraightLine, isSameCell, layTiles, tilesLeft, type Cell, type LinkBoard } from '@/game-kit/rules/link'
import { shuffleList, type Random } from '@/game-kit/rules/random'

export const SIZE = 8
export const PAIRS = (SIZE * SIZE) / 2

export interface DuelMode {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: MascotIcon
  seconds: number
}
export const DUEL_MODES: DuelMode[] = [
  { id: 'quick', name: 'pkLinklinkPage.modeQuick', icon: 'lightning', seconds: 60 },
  { id: 'normal', name: 'pkLinklinkPage.modeNormal', icon: 'fire', seconds: 120 },
  { id: 'long', name: 'pkLinklinkPage.modeLong', icon: 'crown', seconds: 180 },
]
export const duelModeOf = (id: string): DuelMode => DUEL_MODES.find((mode) => mode.id === id) ?? DUEL_MODES[1]!

export const RIVAL_LEVEL = 15

/** How often each help can be used in a round. */
export const DUEL_TOOLS = { hint: 3, shuffle: 2, freeze: 1 }

export interface Duel {
  board: LinkBoard
  selected?: Cell
  score: number
  combo: number
  bestCombo: number
  pairs: number
}
export const beginDuel = (board: LinkBoard): Duel => ({ board, score: 0, combo: 0, bestCombo: 0, pairs: 0 })

export type DuelMove =
  | { type: 'selected' | 'released' }
  | { type: 'linked'; line: [Cell, Cell]; gain: number }
  | { type: 'refused'; reason: 'different' | 'blocked'; cells: [Cell, Cell] }

/** The second of two tiles that do not go stays selected, as it may be the first of the next pair. */
export function tapDuelTile(duel: Duel, cell: Cell): DuelMove | undefined {
  const { board, selected } = duel
  const tile = board[cell.row]?.[cell.col]
  if (!tile || tile.removed) return undefined
  duel.selected = cell
  if (!selected) return { type: 'selected' }
  if (isSameCell(selected, cell)) {
    duel.selected = undefined
    return { type: 'released' }
  }
  const first = board[selected.row]![selected.col]!
  const isPair = first.icon === tile.icon
  if (!isPair || !hasStraightLine(board, selected, cell)) {
    duel.combo = 0
    return { type: 'refused', reason: isPair ? 'blocked' : 'different', cells: [selected, cell] }
  }
  first.removed = tile.removed = true
  duel.selected = undefined
  duel.combo++
  duel.bestCombo = Math.max(duel.bestCombo, duel.combo)
  duel.pairs++
  const gain = 10 + 5 * (duel.combo - 1)
  duel.score += gain
  return { type: 'linked', line: [selected, cell], gain }
}

/** Each picture must be there an even number of times. */
export function dealStraightBoard(icons: string[], random: Random): LinkBoard {
  const board = layTiles(icons, SIZE)
  mixStraightBoard(board, random)
  return board
}

/** Of so many free lines the longest joins the next pair: tiles side by side would be too easy to see. */
const LINES_TRIED = 8

/** The pictures that are left change places, pair by pair in the order in which they can go. */
export function mixStraightBoard(board: LinkBoard, random: Random): void {
  const names = tilesLeft(board).map(({ row, col }) => board[row]![col]!.icon)
  const pictures = shuffleList(
    names.sort().filter((_, i) => i % 2),
    random,
  )
  let pairs = drawPairs(board, random)
  while (!pairs) pairs = drawPairs(board, random)
  pairs.forEach((pair, i) => pair.forEach(({ row, col }) => (board[row]![col]!.icon = pictures[i]!)))
}

/** Nothing when the last tiles lie where no line joins them, which is so four times out of five. */
function drawPairs(board: LinkBoard, random: Random): [Cell, Cell][] | undefined {
  const copy = board.map((tiles) => tiles.map((tile) => ({ ...tile })))
  const pairs: [Cell, Cell][] = []
  for (let cellsLeft = tilesLeft(copy); cellsLeft.length; cellsLeft = tilesLeft(copy)) {
    const lines = cellsLeft.flatMap((cell): [Cell, Cell][] => {
      const right = cellsLeft.find(({ row, col }) => row === cell.row && col > cell.col)
      const below = cellsLeft.find(({ row, col }) => col === cell.col && row > cell.row)
      return [right, below].flatMap((other) => (other ? [[cell, other]] : []))
    })
    if (!lines.length) return undefined
    const lengthOf = ([one, other]: [Cell, Cell]) => other.row - one.row + other.col - one.col
    const tried = Array.from({ length: LINES_TRIED }, () => lines[Math.floor(random() * lines.length)]!)
    const pair = tried.reduce((best, line) => (lengthOf(line) > lengthOf(best) ? line : best))
    pair.forEach(({ row, col }) => (copy[row]![col]!.removed = true))
    pairs.push(pair)
  }
  return pairs
}

export const isCleared = ({ board }: Duel): boolean => !tilesLeft(board).length
export const findStraightPair = (board: LinkBoard) => findPair(board, hasStraightLine)

/** Every so many seconds the rival may score. */
const RIVAL_SECONDS = 1.5
const RIVAL_CHANCE = 0.4

/** What the rival would score in a round, chance by chance. */
export const drawRivalGains = (seconds: number, random: Random): number[] =>
  Array.from({ length: Math.floor(seconds / RIVAL_SECONDS) }, () => (random() < RIVAL_CHANCE ? 20 + Math.floor(random() * 30) : 0))

/** What it has after some seconds, without those in which it was frozen. */
export function rivalScoreAt(gains: number[], elapsed: number, frozen?: { from: number; to: number }): number {
  return gains.reduce((sum, gain, i) => {
    const at = (i + 1) * RIVAL_SECONDS
    const isFrozen = !!frozen && at > frozen.from && at <= frozen.to
    return at > elapsed || isFrozen ? sum : sum + gain
  }, 0)
}
