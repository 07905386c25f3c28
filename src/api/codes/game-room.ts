/** Why a room refused a member. */
export const ROOM_REFUSED = {
  /** The move breaks the rules, or it isn't that member's turn. */
  badMove: 40002,
  /** Nobody plays there now. */
  notPlaying: 40004,
  /** The member has no seat there any more. */
  seatGone: 40015,
} as const
