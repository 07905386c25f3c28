/** A number that was taken at a store; "seated" is whoever came, "done" whoever has gone again. */
export const TICKET = { waiting: 0, called: 1, seated: 2, done: 3, cancelled: 4, passed: 5 } as const
