/**
 * The ground inside a way. It is kept in squares of 20 metres, which lie the same for everybody: so it shows who took whose, and
 * what somebody has already.
 */
import type { Point } from './runs'

/** Counted from the equator and from Greenwich. */
export type Square = [x: number, y: number]
/** A place in the same measure, between the lines too. */
type Spot = [x: number, y: number]

const SIDE_M = 20
export const SQUARE_M2 = SIDE_M * SIDE_M
const TALL = SIDE_M / 111_195
/** Degrees grow narrower towards the pole. The squares follow in bands of one degree; no quarter lies where two of them meet. */
const wideAt = (latitude: number) => TALL / Math.cos(((Math.floor(latitude + 0.25) + 0.25) * Math.PI) / 180)

const spotAt = ({ latitude, longitude }: Point, wide = wideAt(latitude)): Spot => [longitude / wide, latitude / TALL]
export const squareAt = (point: Point): Square => spotAt(point).map(Math.floor) as Square

/** Of a way that ends so near to its start, the gap is closed. */
const CLOSES_M = 50
/** Square metres of ground for each metre around it: a street walked up and down has up to 5, a narrow block 15. */
const LEAST_WIDTH_M = 8

const metres = ([ax, ay]: Spot, [bx, by]: Spot) => Math.hypot(bx - ax, by - ay) * SIDE_M

/** Where the next step first crosses the way so far, and after which of its places. */
function crossing(way: Spot[], [toX, toY]: Spot): { after: number; spot: Spot } | undefined {
  const [x, y] = way.at(-1)!
  const [dx, dy] = [toX - x, toY - y]
  const [left, right, low, high] = [Math.min(x, toX), Math.max(x, toX), Math.min(y, toY), Math.max(y, toY)]
  let first: { after: number; part: number } | undefined
  for (let after = 0; after < way.length - 2; after++) {
    const [from, to] = [way[after]!, way[after + 1]!]
    // Nearly all lie wholly beside it, and are passed over at a glance: a long way in a small place has millions.
    if ((from[0] < left && to[0] < left) || (from[0] > right && to[0] > right)) continue
    if ((from[1] < low && to[1] < low) || (from[1] > high && to[1] > high)) continue
    const [[ax, ay], [bx, by]] = [from, to]
    const turn = dx * (by - ay) - dy * (bx - ax)
    if (!turn) continue
    const part = ((ax - x) * (by - ay) - (ay - y) * (bx - ax)) / turn
    const there = ((ax - x) * dy - (ay - y) * dx) / turn
    if (part > 0 && part <= 1 && there >= 0 && there < 1 && part < (first?.part ?? 2)) first = { after, part }
  }
  return first && { after: first.after, spot: [x + dx * first.part, y + dy * first.part] }
}

/** Wherever the way comes back to itself a loop is cut out of it, and it goes on without: ten rounds are ten loops. */
function loopsOf(piece: Spot[], isClosed: boolean): Spot[][] {
  const loops: Spot[][] = []
  const way = piece.slice(0, 1)
  for (const next of isClosed ? [...piece.slice(1), piece[0]!] : piece.slice(1)) {
    for (let found = crossing(way, next); found; found = crossing(way, next)) {
      loops.push([found.spot, ...way.splice(found.after + 1)])
      way.push(found.spot)
    }
    way.push(next)
  }
  return isClosed ? [...loops, way] : loops
}

/** The largest loop that is more than a street walked up and down. */
const largestLoop = (way: Spot[][]): Spot[] | undefined =>
  way
    .filter((piece) => piece.length > 2)
    .flatMap((piece) => loopsOf(piece, metres(piece[0]!, piece.at(-1)!) <= CLOSES_M))
    .map((loop) => {
      // Seen from its first place: from the equator the sums would be too large to tell a few metres.
      const [x, y] = loop[0]!
      const sides = loop.map((from, index) => [from, loop[(index + 1) % loop.length]!] as const)
      const area = sides.reduce((sum, [from, to]) => sum + (from[0] - x) * (to[1] - y) - (to[0] - x) * (from[1] - y), 0) / 2
      return { loop, area: Math.abs(area) * SQUARE_M2, length: sides.reduce((sum, [from, to]) => sum + metres(from, to), 0) }
    })
    .filter(({ area, length }) => area >= LEAST_WIDTH_M * length)
    .sort((one, other) => other.area - one.area)[0]?.loop

/** From the middle outwards, as many as one run may take. */
function squaresIn(loop: Spot[], most: number): Square[] {
  const rows = new Map<number, number[]>()
  /** Where a row enters the loop and leaves it. */
  const edgesIn = (row: number) => {
    const rowEdges = rows.get(row)
    if (rowEdges) return rowEdges
    const level = row + 0.5
    const edges = loop
      .flatMap(([ax, ay], index) => {
        const [bx, by] = loop[(index + 1) % loop.length]!
        return ay > level === by > level ? [] : [ax + ((level - ay) / (by - ay)) * (bx - ax)]
      })
      .sort((one, other) => one - other)
    rows.set(row, edges)
    return edges
  }
  const isInside = ([x, y]: Square) => edgesIn(y).filter((edge) => edge < x + 0.5).length % 2 === 1

  const middleRow = Math.floor(loop.reduce((sum, [, y]) => sum + y, 0) / loop.length)
  const edges = edgesIn(middleRow)
  const [, middle] = edges
    .flatMap((from, index): Spot[] => (index % 2 ? [] : [[edges[index + 1]! - from, (from + edges[index + 1]!) / 2]]))
    .reduce((widest, span) => (span[0] > widest[0] ? span : widest), [0, 0])
  const start: Square = [Math.floor(middle), middleRow]
  const far = ([x, y]: Square) => Math.hypot(x - start[0], y - start[1])

  const seen = new Set([String(start)])
  const edge = [start].filter(isInside)
  const taken: Square[] = []
  while (edge.length && taken.length < most) {
    const nearest = edge.reduce((best, square, index) => (far(square) < far(edge[best]!) ? index : best), 0)
    const [[x, y]] = edge.splice(nearest, 1) as [Square]
    taken.push([x, y])
    for (const next of [
      [x + 1, y],
      [x, y + 1],
      [x - 1, y],
      [x, y - 1],
    ] as Square[])
      if (!seen.has(String(next)) && seen.add(String(next)) && isInside(next)) edge.push(next)
  }
  return taken
}

/** The border around squares that hang together, from corner to corner. */
function outlineOf(squares: Square[]): Spot[] {
  const all = new Set(squares.map(String))
  /** With the ground on the left; where squares meet at a corner only, the way stays with its own. */
  const sides = new Map<string, Spot[]>()
  for (const [x, y] of squares)
    for (const [beside, from, to] of [
      [
        [x, y - 1],
        [x, y],
        [x + 1, y],
      ],
      [
        [x + 1, y],
        [x + 1, y],
        [x + 1, y + 1],
      ],
      [
        [x, y + 1],
        [x + 1, y + 1],
        [x, y + 1],
      ],
      [
        [x - 1, y],
        [x, y + 1],
        [x, y],
      ],
    ] as [Square, Spot, Spot][])
      if (!all.has(String(beside))) sides.set(String(from), [...(sides.get(String(from)) ?? []), to])

  const start = squares.reduce((lowest, square) =>
    square[1] < lowest[1] || (square[1] === lowest[1] && square[0] < lowest[0]) ? square : lowest,
  )
  const corners: Spot[] = []
  let [at, direction]: [Spot, Spot] = [start, [0, -1]]
  do {
    const ways = sides.get(String(at))!.map((to): Spot => [to[0] - at[0], to[1] - at[1]])
    const [dx, dy] = direction
    const next = ways.find(([x, y]) => x === -dy && y === dx) ?? ways[0]!
    if (String(next) !== String(direction)) corners.push(at)
    direction = next
    at = [at[0] + next[0], at[1] + next[1]]
  } while (String(at) !== String(start))
  return corners
}

export interface Ground {
  squares: Square[]
  outline: Point[]
  middle: Point
}

/** Each step is held against all before it. Fifty kilometres have so many; of a longer way some are left out. */
const MOST_STEPS = 2000

function thinned(way: Point[][]): Point[][] {
  const every = Math.ceil(way.flat().length / MOST_STEPS)
  return way.map((piece) => piece.filter((_, index) => index % every === 0 || index === piece.length - 1))
}

/** What a way encloses, up to so many square metres; nothing where it was no round. */
export function groundOf(way: Point[][], most: number): Ground | undefined {
  const wide = wideAt(way[0]![0]!.latitude)
  const loop = largestLoop(thinned(way).map((piece) => piece.map((point) => spotAt(point, wide))))
  const squares = loop && squaresIn(loop, Math.floor(most / SQUARE_M2))
  if (!squares?.length) return undefined
  const pointOf = ([x, y]: Spot): Point => ({ latitude: Number((y * TALL).toFixed(6)), longitude: Number((x * wide).toFixed(6)) })
  const middle = squares.reduce(([x, y], square): Spot => [x + square[0] / squares.length, y + square[1] / squares.length], [0.5, 0.5])
  return { squares, outline: outlineOf(squares).map(pointOf), middle: pointOf(middle) }
}
