/** What lending and borrowing gold eggs costs. App and server reckon by the same table. */

/** Interest in percent a day, by the days of an offer. */
export const RENTAL_DURATIONS = [
  { days: 7, rate: 0.5 },
  { days: 14, rate: 0.4 },
  { days: 30, rate: 0.3 },
  { days: 60, rate: 0.25 },
  { days: 90, rate: 0.2 },
] as const

export const LEAST_OFFER = 100

export const dailyRateOf = (days: number): number => RENTAL_DURATIONS.find((duration) => duration.days === days)?.rate ?? 0.5

/** Whole eggs. */
export const interestOf = (amount: number, days: number): number => Math.floor((amount * dailyRateOf(days) * days) / 100)
