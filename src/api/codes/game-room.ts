/** Why a move in a room was refused: it breaks the rules or isn't that member's turn, or nobody plays there now. */
export const ROOM_REFUSED = { badMove: 40002, notPlaying: 40004 } as const
