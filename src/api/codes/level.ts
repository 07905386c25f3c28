/** From this level on members may give eggs away: many new accounts would gather what is given once to each. */
export const LEAST_LEVEL = 2
/** A privilege or prop can't be had yet, for want of level or experience, or was collected already. */
export const UNLOCK_REFUSED = 20004
