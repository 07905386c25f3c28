/** Where the words on a plate stand: away from screws, and from what lies over the plate. In percent of the board. */
import type { ScrewPlate } from './levels'
import type { ScrewPuzzle } from './rules'

/** Half of what the words take, and of what a screw takes. */
const [WIDE, HIGH, SCREW] = [10, 5, 4]
/** So many places are tried each way. */
const PLACES = 13

const between = (from: number, to: number) =>
  from > to ? [(from + to) / 2] : Array.from({ length: PLACES }, (_, i) => from + ((to - from) * i) / (PLACES - 1))

/** How far a rectangle lies from the words around (x, y); below 0 when they meet. */
const gapTo = (x: number, y: number, left: number, top: number, right: number, bottom: number) =>
  Math.max(left - x - WIDE, x - WIDE - right, top - y - HIGH, y - HIGH - bottom)

export function placeLabel({ plates, screws }: Pick<ScrewPuzzle, 'plates' | 'screws'>, plate: ScrewPlate): { x: number; y: number } {
  const higher = plates.filter(({ z }) => z > plate.z)
  const layerOf = (id: string) => plates.find((other) => other.id === id)?.z ?? 0
  const onTop = screws.filter(({ plateId }) => layerOf(plateId) <= plate.z)
  const room = (x: number, y: number) =>
    Math.min(
      6, // more air than that is no better
      ...onTop.map((screw) => gapTo(x, y, screw.x - SCREW, screw.y - SCREW, screw.x + SCREW, screw.y + SCREW)),
      ...higher.map((other) => gapTo(x, y, other.x, other.y, other.x + other.width, other.y + other.height)),
    )
  const middle = { x: plate.x + plate.width / 2, y: plate.y + plate.height / 2 }
  const places = between(plate.x + WIDE + 1, plate.x + plate.width - WIDE - 1).flatMap((x) =>
    between(plate.y + HIGH + 1, plate.y + plate.height - HIGH - 1).map((y) => ({
      x,
      y,
      worth: room(x, y) - Math.hypot(x - middle.x, y - middle.y) / 100,
    })),
  )
  const best = places.reduce((bestSoFar, place) => (place.worth > bestSoFar.worth ? place : bestSoFar))
  return { x: best.x, y: best.y }
}
