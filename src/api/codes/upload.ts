/** Why a file was not taken. */
export const UPLOAD_REFUSED = {
  missing: 73001,
  /** Broken, or of a kind that we don't take. */
  unreadable: 73002,
  /** This file, or all of the day. */
  tooLarge: 73003,
} as const
