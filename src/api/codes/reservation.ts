/** A table asked for in advance; one that the store declined is cancelled too. */
export const RESERVATION = { pending: 0, confirmed: 1, arrived: 2, cancelled: 3, done: 4 } as const

/** A table in a store: out of service, free, or somebody sits there. */
export const TABLE = { off: 0, free: 1, taken: 2 } as const
