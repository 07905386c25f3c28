/** Its member has called the trip off: nobody walks after it. */
export const TRIP_REFUSED = { paused: 40410 } as const

/** What money is spent on, and what a checklist sorts its entries by, in the order in which they are shown. */
export const COST_KINDS = ['food', 'traffic', 'ticket', 'shop', 'hotel', 'other'] as const
export const ENTRY_KINDS = ['pack', 'doc', 'book', 'other'] as const
