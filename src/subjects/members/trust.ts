/** Profiles count trust up to 1000, its own page up to 100: members read one figure. */
export const trustOutOf100 = (score: number): number => Math.min(100, Math.max(0, Math.floor(score > 100 ? score / 10 : score)))
