/** Why somebody could not check in at a place, or add it. */
export const PLACE_REFUSED = {
  tooFar: 70002,
  checkedIn: 70003,
  /** The shared text names no place. */
  nameless: 70004,
} as const
