/** Time at a table of a venue: "completed" once it has been paid for. */
export const SESSION = { open: 0, completed: 1, cancelled: 2 } as const
