/** From this level on members may give eggs away: many new accounts would gather what is given once to each. */
export const LEAST_LEVEL = 2
/** A privilege or prop of a level isn't unlocked yet, or was collected already. */
export const UNLOCK_REFUSED = 20004
