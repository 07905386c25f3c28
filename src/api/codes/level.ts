/** From this level on members may give eggs away: many new accounts would gather what is given once to each. */
export const LEAST_LEVEL = 2
