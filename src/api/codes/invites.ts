/** Gold eggs for a friend's first rewarded task and first completed exchange. */
export const INVITE_REWARD = { task: 200, exchange: 300 } as const

/** For so many friends a month; those beyond bring theirs in the next one. */
export const MOST_REWARDED_FRIENDS = 20
