/** Finding pairs: each picture lies on the board twice, and any two equal ones go, wherever they are. */
import type { TextKey } from '@/utils/i18n'
import { shuffleList, type Random } from '@/game-kit/rules/random'

export interface PairLevel {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  rows: number
  cols: number
  /** Seconds. */
  time: number
}
/** Taller than wide, as phones are: each tile is then large enough for a thumb. */
export const PAIR_LEVELS: PairLevel[] = [
  { id: 'easy', name: 'linklinkPage.diffEasy', icon: 'smile', rows: 4, cols: 6, time: 180 },
  { id: 'medium', name: 'linklinkPage.diffMedium', icon: 'fire', rows: 8, cols: 5, time: 240 },
  { id: 'hard', name: 'linklinkPage.diffHard', icon: 'crown', rows: 10, cols: 6, time: 300 },
]
export const pairLevelOf = (id: unknown): PairLevel => PAIR_LEVELS.find((level) => level.id === id) ?? PAIR_LEVELS[0]!
/** After the hardest it is played again. */
export const pairLevelAfter = (id: string): PairLevel =>
  PAIR_LEVELS[PAIR_LEVELS.findIndex((level) => level.id === id) + 1] ?? PAIR_LEVELS.at(-1)!

export interface PairGame {
  /** The picture on each tile, row by row. */
  board: string[]
  /** The tiles that are gone, two a pair. */
  matched: number[]
  selected?: number
  score: number
  combo: number
  bestCombo: number
  hints: number
  shuffles: number
}

export type PairMove =
  | { type: 'selected' | 'released' }
  | { type: 'matched'; tiles: [number, number]; gain: number }
  | { type: 'different'; tiles: [number, number] }

export const dealPairs = (pictures: string[], random: Random): PairGame => ({
  board: shuffleList([...pictures, ...pictures], random),
  matched: [],
  score: 0,
  combo: 0,
  bestCombo: 0,
  hints: 3,
  shuffles: 2,
})

export const isCleared = ({ board, matched }: PairGame): boolean => matched.length === board.length
const isLeft = ({ board, matched }: PairGame, tile: number) => tile in board && !matched.includes(tile)

export function tapPair(game: PairGame, tile: number): PairMove | undefined {
  const { board, selected } = game
  if (!isLeft(game, tile)) return undefined
  if (selected === undefined || selected === tile) {
    game.selected = selected === tile ? undefined : tile
    return { type: selected === tile ? 'released' : 'selected' }
  }
  if (board[selected] !== board[tile]) {
    game.selected = tile
    game.combo = 0
    return { type: 'different', tiles: [selected, tile] }
  }
  game.matched.push(selected, tile)
  game.selected = undefined
  game.combo++
  game.bestCombo = Math.max(game.bestCombo, game.combo)
  const gain = 100 + 10 * Math.min(game.combo - 1, 10)
  game.score += gain
  return { type: 'matched', tiles: [selected, tile], gain }
}

/** Takes a pair away, for half the points. What is held stays held, unless it goes. */
export function takePair(game: PairGame): PairMove | undefined {
  const first = game.board.findIndex((_, tile) => isLeft(game, tile))
  if (!game.hints || first < 0) return undefined
  const second = game.board.indexOf(game.board[first]!, first + 1)
  game.hints--
  game.matched.push(first, second)
  if (game.selected === first || game.selected === second) game.selected = undefined
  game.score += 50
  return { type: 'matched', tiles: [first, second], gain: 50 }
}

export function mixPairs(game: PairGame, random: Random): boolean {
  if (!game.shuffles) return false
  game.shuffles--
  const tiles = game.board.flatMap((_, tile) => (isLeft(game, tile) ? [tile] : []))
  const pictures = shuffleList(
    tiles.map((tile) => game.board[tile]!),
    random,
  )
  tiles.forEach((tile, i) => (game.board[tile] = pictures[i]!))
  game.selected = undefined
  game.combo = 0
  return true
}
