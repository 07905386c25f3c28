/** Bottles that are poured into each other until each holds one colour. No function changes what it is given. */

/** So many balls, or measures of water, fit into a bottle. */
export const BOTTLE_CAPACITY = 4

/** Colours by their ids, from the bottom up. */
export type Bottle = readonly string[]
export type Bottles = readonly Bottle[]
export interface Move {
  from: number
  to: number
}
export interface Pour extends Move {
  color: string
  count: number
}

/** The colour on top, and how much of it lies there in one piece. */
export function topRunOf(bottle: Bottle): { color: string | undefined; count: number } {
  const color = bottle.at(-1)
  let count = 0
  while (count < bottle.length && bottle[bottle.length - 1 - count] === color) count++
  return { color, count }
}

export const isBottleComplete = (bottle: Bottle): boolean => topRunOf(bottle).count === BOTTLE_CAPACITY
export const areBottlesSorted = (bottles: Bottles): boolean => bottles.every((bottle) => !bottle.length || isBottleComplete(bottle))

/** Pours the top colour, as much of it as fits; nothing comes back when that is not allowed. */
export function pourTopRun(bottles: Bottles, from: number, to: number): { bottles: Bottles; move: Pour } | undefined {
  const [source, target] = [bottles[from], bottles[to]]
  if (from === to || !source?.length || !target || target.length >= BOTTLE_CAPACITY || isBottleComplete(source)) return undefined
  const run = topRunOf(source)
  const color = run.color!
  if (target.length && target.at(-1) !== color) return undefined
  const count = Math.min(run.count, BOTTLE_CAPACITY - target.length)
  const next = [...bottles]
  next[from] = source.slice(0, -count)
  next[to] = [...target, ...source.slice(-count)]
  return { bottles: next, move: { from, to, color, count } }
}

export function listLegalPours(bottles: Bottles): Move[] {
  const places = bottles.map((_, i) => i)
  return places.flatMap((to) => places.filter((from) => pourTopRun(bottles, from, to)).map((from) => ({ from, to })))
}
