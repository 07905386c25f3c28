/** The treasure hunt: what lies under the cells, and what each move does. */
import { shuffleList, type Random } from '@/game-kit/rules/random'

export interface TreasureLevel {
  id: number
  name: string
  /** At first. */
  locked: boolean
  /** Cells along one side. */
  n: number
  treasures: number
  bombs: number
}

const level = (id: number, n: number, treasures: number, bombs: number): TreasureLevel => ({
  id,
  name: `第${id}关`,
  locked: id > 2,
  n,
  treasures,
  bombs,
})
export const TREASURE_LEVELS: readonly TreasureLevel[] = [
  level(1, 4, 3, 2),
  level(2, 5, 4, 4),
  level(3, 5, 5, 5),
  level(4, 6, 6, 6),
  level(5, 6, 8, 8),
  level(6, 7, 10, 10),
]

export const HINT_COST = 30
/** What a find is worth: in points, and the coins that a hint brings back. */
const WORTH = { own: 150, hint: 50, coin: 10 }
const BOMB_COST = 25

export interface TreasureCell {
  id: number
  /** Its left upper corner, in per cent of the board. */
  x: number
  y: number
  type: 'treasure' | 'bomb' | 'coin' | 'empty'
  revealed: boolean
}

export interface Hunt extends TreasureLevel {
  cells: readonly TreasureCell[]
  found: number
  /** Those of them that a hint found. */
  hinted: number
  score: number
  /** Cells that were opened and held no treasure, and helps. */
  extraEvents: number
  coins: number
  energy: number
  shield: number
  reveal: number
  defuse: number
  status: 'playing' | 'won' | 'lost'
}

export function buildTreasureGrid(n: number, treasures: number, bombs: number, random: Random = Math.random): TreasureCell[] {
  const kinds = Array.from({ length: n * n }, (_, i) => {
    if (i < treasures) return 'treasure'
    if (i < treasures + bombs) return 'bomb'
    return random() < 0.3 ? 'coin' : 'empty'
  })
  return shuffleList(kinds, random).map((type, id) => ({
    id,
    x: (id % n) * (100 / n),
    y: Math.floor(id / n) * (100 / n),
    type,
    revealed: false,
  }))
}

/** Helps are handed out afresh, coins are carried on. */
export const newHunt = (chosen: TreasureLevel, { coins, energy }: Pick<Hunt, 'coins' | 'energy'>, random?: Random): Hunt => ({
  ...chosen,
  cells: buildTreasureGrid(chosen.n, chosen.treasures, chosen.bombs, random),
  found: 0,
  hinted: 0,
  score: 0,
  extraEvents: 0,
  coins,
  energy,
  shield: 2,
  reveal: 1,
  defuse: 1,
  status: 'playing',
})

/** The cell itself and those that touch it. */
export function squareAround({ n }: Pick<Hunt, 'n'>, at: number): number[] {
  const [row, column] = [Math.floor(at / n), at % n]
  return Array.from({ length: n * n }, (_, i) => i).filter((i) => Math.abs(Math.floor(i / n) - row) < 2 && Math.abs((i % n) - column) < 2)
}

/** How many treasures touch a cell, found ones too. */
export const treasuresNear = (hunt: Pick<Hunt, 'n' | 'cells'>, at: number): number =>
  squareAround(hunt, at).filter((i) => i !== at && hunt.cells[i]!.type === 'treasure').length

const show = ({ cells }: Hunt, at: number, type = cells[at]!.type) =>
  cells.map((cell, i) => (i === at ? { ...cell, type, revealed: true } : cell))

function find(hunt: Hunt, at: number, points: number): Hunt {
  const found = hunt.found + 1
  return { ...hunt, cells: show(hunt, at), found, score: hunt.score + points, status: found >= hunt.treasures ? 'won' : 'playing' }
}

/** Nothing where there is nothing to open. */
export function openCell(hunt: Hunt, at: number): Hunt | undefined {
  const cell = hunt.cells[at]
  if (hunt.status !== 'playing' || !cell || cell.revealed) return undefined
  if (cell.type === 'treasure') return find(hunt, at, WORTH.own)
  const next = { ...hunt, cells: show(hunt, at), extraEvents: hunt.extraEvents + 1 }
  if (cell.type === 'coin') return { ...next, score: hunt.score + WORTH.coin, coins: hunt.coins + WORTH.coin }
  if (cell.type === 'empty') return next
  if (hunt.shield) return { ...next, shield: hunt.shield - 1 }
  const energy = Math.max(0, hunt.energy - BOMB_COST)
  return { ...next, energy, status: energy ? 'playing' : 'lost' }
}

/** Nothing without the coins for it. A hint finds the first treasure that is left, and brings more coins than it cost. */
export function takeHint(hunt: Hunt): Hunt | undefined {
  if (hunt.status !== 'playing' || hunt.coins < HINT_COST) return undefined
  const paid = { ...hunt, coins: hunt.coins - HINT_COST }
  const at = hunt.cells.findIndex(({ type, revealed }) => type === 'treasure' && !revealed)
  return at < 0 ? paid : find({ ...paid, coins: paid.coins + WORTH.hint, hinted: hunt.hinted + 1 }, at, WORTH.hint)
}

/** Takes a bomb away: its cell lies open and tells what touches it. Nothing where none is left. */
export function defuseBomb(hunt: Hunt, random: Random): Hunt | undefined {
  const bombs = hunt.cells.filter(({ type, revealed }) => type === 'bomb' && !revealed)
  if (hunt.status !== 'playing' || !hunt.defuse || !bombs.length) return undefined
  const { id } = bombs[Math.floor(random() * bombs.length)]!
  return { ...hunt, cells: show(hunt, id, 'empty'), defuse: hunt.defuse - 1, extraEvents: hunt.extraEvents + 1 }
}
