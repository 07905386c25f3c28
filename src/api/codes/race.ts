/** Where a sign-up for a race stands. */
export const RACE = { unpaid: 0, signed: 1, refunded: 2, cancelled: 3 } as const
