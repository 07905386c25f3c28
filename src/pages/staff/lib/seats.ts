/** Where the chairs of a table stand, seen from above, in hundredths of the drawing. */
export interface Seat {
  side: 'north' | 'south' | 'west' | 'east'
  at: number
}

const SIDES = ['north', 'south', 'west', 'east'] as const
/** More would touch each other: the words say how many there are. */
const MOST = 12
const PLACES = [[], [50], [33, 67], [20, 50, 80]]

/** Opposite each other first, then at the ends. */
export function seatsOf(capacity = 0): Seat[] {
  const count = Math.min(MOST, Math.max(0, Math.trunc(capacity)))
  return SIDES.flatMap((side, index) => PLACES[Math.ceil((count - index) / 4)]?.map((at) => ({ side, at })) ?? [])
}
