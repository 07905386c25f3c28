/** What a member asks for when something is wrong with an order, and why. */
export const SERVICE = { refund: 1, return: 2, exchange: 3 } as const
export const SERVICE_REASON = { mismatch: 1, quality: 2, wrong: 3, damaged: 4, unwanted: 5, other: 6 } as const

/** How far that has come; "granted" waits for the goods. */
export const AFTER_SALE = { waiting: 0, granted: 1, refused: 2, done: 3, closed: 4 } as const
