/** Its member has called the trip off: nobody walks after it. */
export const TRIP_REFUSED = { paused: 40410 } as const
