/** Deals the board of a level: walls and bands, then things that are packed into it, which is how it can be solved. */
import { seededRandom, shuffleList, type Random } from '@/game-kit/rules/random'
import { checkTidyPlacement, findTidyZone, tidyCellKey, type TidyBoard, type TidyItem, type TidyZone } from './board'
import type { TidyLevel } from './levels'
import { TIDY_SHAPES, type TidyScene } from './scenes'

/**
 * The same seed gives the same run of numbers, so draws that should differ need seeds of their
 * own.
 */
export const createTidyRandom = (seed: number): Random => seededRandom(seed, 1)

/** `index` counts from 0. */
export function makeTidyItem(
  scene: TidyScene,
  level: TidyLevel,
  index: number,
  shapeId: string,
  category: string,
  random: Random,
): TidyItem {
  // A category without things draws no number and falls back to the generic name and the box. Each
  // draw shifts those after it, so one more here would change what a seed deals.
  const things = scene.catalog[category] ?? []
  const thing = things.length ? things[Math.floor(random() * things.length)] : undefined
  return {
    id: `${level.id}-i${index + 1}`,
    shapeId,
    cells: TIDY_SHAPES[shapeId]?.cells ?? [],
    category,
    nameKey: thing?.nameKey ?? 'itemGeneric',
    icon: thing?.icon ?? 'box',
  }
}

const cellsOf = ({ cols, rows }: TidyScene) =>
  Array.from({ length: cols * rows }, (_, cell) => ({ r: Math.floor(cell / cols), c: cell % cols }))

/** So many cells stay free at least. */
const FEWEST_FREE = 8

export function layoutTidyBoard(scene: TidyScene, level: TidyLevel, seed: number) {
  const random = createTidyRandom(seed)
  const cells = shuffleList(cellsOf(scene), random)
  // Two walls on 36 cells give min(2, 28) = 2. The outer max keeps the count from going below zero
  // on a grid of fewer than 8 cells.
  const count = Math.max(0, Math.min(level.wallCount, cells.length - FEWEST_FREE))
  const walls = cells
    .slice(0, count)
    .map(({ r, c }) => tidyCellKey(r, c))
    .sort()
  return { walls, wallSet: new Set(walls), zones: splitRows(scene, Math.floor(level.zoneCount), random), seed }
}

/** The first bands are a row taller when the rows do not divide evenly. */
function splitRows({ id, rows, categories }: TidyScene, count: number, random: Random): TidyZone[] {
  if (count <= 0) return []
  // The bands take neighbouring categories from a random start and go on at the front of the list
  // when it ends.
  const first = Math.floor(random() * categories.length)
  let next = 0
  return Array.from({ length: count }, (_, index) => {
    const top = next
    // Seven rows in three bands give heights 3, 2 and 2: rows 0 to 2, 3 to 4 and 5 to 6, without a
    // gap.
    next += Math.floor(rows / count) + (index < rows % count ? 1 : 0)
    const { id: category, color, nameKey } = categories[(first + index) % categories.length]!
    return { id: `${id}-z${index + 1}`, index, top, bottom: next - 1, categories: [category], color, nameKey }
  })
}

/** Where a thing lay when the level was dealt. */
export interface TidySolution {
  itemId: string
  r: number
  c: number
  category: string
  shapeId: string
}

/**
 * A round adds one thing or ends the loop, so this limit only matters for a `fillCap` above it.
 */
const MOST_ROUNDS = 400

export function fillTidyBoard(scene: TidyScene, level: TidyLevel, layout: Pick<TidyBoard, 'wallSet' | 'zones'>, seed: number) {
  const random = createTidyRandom(seed)
  const { wallSet, zones } = layout
  const board: TidyBoard = { cols: scene.cols, rows: scene.rows, wallSet, zones }
  const freeCells = cellsOf(scene).filter(({ r, c }) => !wallSet.has(tidyCellKey(r, c)))
  const all = scene.categories.map(({ id }) => id)
  const occupancy = new Map<string, string>()
  const items: TidyItem[] = []
  const solution: TidySolution[] = []

  // Tries the cells without a wall as anchors, in random order, each with every shape of the pool,
  // and keeps the first that fits. False means that none of these pairs fits, so another round
  // would find nothing either.
  function packOne(): boolean {
    const cells = shuffleList(freeCells, random)
    const shapes = shuffleList(level.shapePool, random)
    for (const { r, c } of cells) {
      const zone = findTidyZone(zones, r)
      if (zones.length && !zone) continue
      const allowed = zone?.categories ?? all
      for (const shapeId of shapes) {
        const category = allowed[Math.floor(random() * allowed.length)]!
        // The number comes from the things already accepted, so a refused candidate leaves no gap
        // in the ids.
        const item = makeTidyItem(scene, level, items.length, shapeId, category, random)
        const { ok, cells: taken } = checkTidyPlacement(board, occupancy, item, r, c)
        if (!ok) continue
        items.push(item)
        solution.push({ itemId: item.id, r, c, category, shapeId })
        // The next search must see these cells as taken, else two things could share them and the
        // solution could not be played.
        taken.forEach((key) => occupancy.set(key, item.id))
        return true
      }
    }
    return false
  }
  for (let round = 0; round < MOST_ROUNDS && items.length < level.fillCap; round++) if (!packOne()) break
  return { items, solution, occupancy, freeCells }
}
