/** Why today's steps were not taken. */
export const STEPS_REFUSED = {
  /** The host has logged in anew since, or never did here: its key is another one. */
  sessionOver: 40002,
  /** The host has no figure for today yet. */
  notYet: 40004,
  /** They counted for another account. */
  taken: 40005,
} as const
