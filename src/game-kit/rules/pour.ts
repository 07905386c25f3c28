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

/** What is poured from bottle to bottle: its colour, with its light and its dark side. */
export interface PourColor {
  id: string
  color: string
  light: string
  dark: string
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

/** The bottles after a pour that is allowed. */
export const pour = (bottles: Bottles, { from, to }: Move): Bottles => pourTopRun(bottles, from, to)!.bottles

export function listLegalPours(bottles: Bottles): Move[] {
  const places = bottles.map((_, i) => i)
  return places.flatMap((to) => places.filter((from) => pourTopRun(bottles, from, to)).map((from) => ({ from, to })))
}

/** Whether the pour fills the target with one colour. */
export function isFinishingPour(bottles: Bottles, { from, to }: Move): boolean {
  const poured = pourTopRun(bottles, from, to)
  return !!poured && isBottleComplete(poured.bottles[to]!)
}

/** Among equals the pour to the left comes first. */
export function bestFirst(moves: Move[], worthOf: (move: Move) => number): Move[] {
  return moves
    .map((move) => ({ move, worth: worthOf(move) }))
    .sort((a, b) => b.worth - a.worth || a.move.to - b.move.to || a.move.from - b.move.from)
    .map(({ move }) => move)
}

/** Two positions that differ only in the order of their bottles have one key. */
export const keyOfBottles = (bottles: Bottles): string =>
  bottles
    .map((bottle) => bottle.join(':'))
    .sort()
    .join('|')

/** Searches in depth, the worthiest pour first, until the bottles are sorted or so many positions have been seen. */
export function findWayToSort(
  bottles: Bottles,
  { maxNodes, maxDepth }: { maxNodes: number; maxDepth: number },
  worthOf: (bottles: Bottles, move: Move) => number,
): Move[] | undefined {
  const seen = new Set<string>()
  const path: Move[] = []

  function visit(position: Bottles): boolean {
    if (seen.size >= maxNodes || path.length > maxDepth) return false
    if (areBottlesSorted(position)) return true
    const key = keyOfBottles(position)
    if (seen.has(key)) return false
    seen.add(key)
    for (const move of bestFirst(listLegalPours(position), (one) => worthOf(position, one))) {
      path.push(move)
      if (visit(pourTopRun(position, move.from, move.to)!.bottles)) return true
      path.pop()
      if (seen.size >= maxNodes) return false
    }
    return false
  }
  return visit(bottles) ? path : undefined
}
