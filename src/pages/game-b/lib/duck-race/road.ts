/** The road as it comes towards the duck, and what grows beside it. */
import type { Context, Stamp } from '@/game-kit/canvas/pictures'
import { gradient } from '@/game-kit/canvas/scenery'
import { lookOf } from './scenery'
import type { RaceTrack } from './tables'
import { onLoop } from './track'
import { FAR, NEAR, type Place, type RaceView } from './view'

/**
 * Paints from the ground up, each layer over the last: meadow stripes, kerb, stones, road, dashes,
 * chequers. `from` is how far along the track the view stands; `at` gives a point for a distance
 * ahead and a scale that turns units into px.
 */
export function drawRoad(context: Context, view: RaceView, track: RaceTrack, from: number): void {
  const { W, H, horizon, nearest, at } = view
  const { road, edge, dash } = lookOf(track.id)
  const fill = (colour: string | CanvasGradient, lay: () => void) => {
    context.beginPath()
    lay()
    context.fillStyle = colour
    context.fill()
  }
  /** Lays pieces of the road between two places ahead, each from one distance beside its middle to another. */
  const field = (near: number, far: number, ...bands: [left: number, right: number][]) => {
    const [lower, upper] = [at(near, 0), at(far, 0)]
    for (const [left, right] of bands) {
      context.moveTo(lower.x + left * lower.scale, lower.y)
      context.lineTo(lower.x + right * lower.scale, lower.y)
      context.lineTo(upper.x + right * upper.scale, upper.y)
      context.lineTo(upper.x + left * upper.scale, upper.y)
    }
  }
  /** Marks on the ground come towards us, every so many units. */
  const marks = (every: number, length: number, farthest: number, draw: (near: number, far: number) => void) => {
    // Marks stand at multiples of `every`, so they keep their place on the ground as `from` grows.
    // With `from + nearest` at 110, every 48 and length 24, the first one spans 96 to 120 and is
    // cut off at `nearest`; at 130 it has gone by, and 144 comes first.
    for (let mark = Math.floor((from + nearest) / every) * every; mark < from + farthest; mark += every)
      if (mark + length > from + nearest) draw(Math.max(nearest, mark - from), mark + length - from)
  }
  const middle: Place[] = []
  // At least one point must come out of this, since `ribbon` begins at `middle[0]`.
  for (let ahead = nearest; ahead < FAR; ahead += ahead < 160 ? 10 : 30) middle.push(at(ahead, 0))
  const ribbon = (half: number) => {
    context.moveTo(middle[0]!.x - half * middle[0]!.scale, middle[0]!.y)
    for (const { x, y, scale } of middle) context.lineTo(x - half * scale, y)
    for (let i = middle.length - 1; i >= 0; i--) context.lineTo(middle[i]!.x + half * middle[i]!.scale, middle[i]!.y)
  }
  const half = track.width / 2
  const kerb = half * 1.08

  fill('rgba(255, 255, 255, .1)', () =>
    marks(48, 24, 420, (near, far) => {
      const [lower, upper] = [at(near, 0).y, at(far, 0).y]
      context.rect(0, upper, W, lower - upper)
    }),
  )
  fill(edge, () => ribbon(kerb))
  // White stones on the edge: one sees how fast they come.
  fill('rgba(255, 255, 255, .85)', () => marks(28, 14, 320, (near, far) => field(near, far, [-kerb, -half], [half, kerb])))
  // Covers the kerb except for a rim on either side: on a width of 86 the road reaches 43 from the
  // middle, the kerb 46.44.
  fill(gradient(context, horizon, H, ...road), () => ribbon(half))
  fill(dash, () => marks(48, 24, 420, (near, far) => field(near, far, [-0.9, 0.9])))

  // The start line: two rows of chequers.
  const start = onLoop(-from - NEAR, track.length) + NEAR
  if (start < nearest || start > 500) return
  const [fields, deep] = [10, 7]
  const chequers = (row: number) =>
    Array.from({ length: fields / 2 }, (_, i): [number, number] => {
      // Row 1 sits one column farther right than row 0. On a width of 86 a column is 8.6 wide: row
      // 0 begins with -43 to -34.4, row 1 with -34.4 to -25.8.
      const leftEdge = ((2 * i + row) * track.width) / fields - half
      return [leftEdge, leftEdge + track.width / fields]
    })
  fill('#F7FAFC', () => field(start, start + 2 * deep, [-half, half]))
  fill('#26364C', () => {
    field(start, start + deep, ...chequers(0))
    field(start + deep, start + 2 * deep, ...chequers(1))
  })
}

export interface Plant {
  distance: number
  offset: number
  stamp: Stamp
  /** Units for one px of its picture. */
  size: number
}
/**
 * Kept by track id, and handed out as the same array each time: a caller that changes it changes
 * it for later calls, too.
 */
const planted = new Map<string, Plant[]>()
/** The same on every lap. */
export function plantsOf(track: RaceTrack): Plant[] {
  const knownPlants = planted.get(track.id)
  if (knownPlants) return knownPlants
  const { trees, flowers } = lookOf(track.id)
  const made = Array.from({ length: Math.floor(track.length / 21) }, (_, i): Plant => {
    // Sides alternate, and `some` scatters between 0 and 1 without chance. For i = 7 on a width of
    // 86 it is 0.326: a tree with the first stamp, 149.9 along the track and 104.8 beside the
    // middle.
    const [side, some] = [i % 2 ? 1 : -1, (i * 0.618) % 1]
    const isTree = i % 5 < 3
    return {
      distance: i * 21 + 9 * some,
      offset: side * track.width * (isTree ? 0.86 + 1.1 * some : 0.64 + 0.4 * some),
      stamp: (isTree ? trees : flowers)[i % 3 ? 0 : 1]!,
      size: isTree ? 0.26 + 0.12 * some : 0.24,
    }
  })
  planted.set(track.id, made)
  return made
}
