/** How far an announcement for creators has come. */
export const ANNOUNCEMENT = { draft: 0, reviewing: 1, recruiting: 2, refused: 3, paused: 4, ended: 5, closed: 6 } as const

/** How far a creator is with one; work that was not good enough is `accepted` again. */
export const APPLICATION = { applied: 0, accepted: 1, handedIn: 2, confirmed: 3, refused: 4, cancelled: 5 } as const
