/** Why a try at one's luck was refused. */
export const LUCK_REFUSED = {
  /** The tries of the day, or the eggs that games may cost in one, are used up. */
  dayOver: 40003,
} as const
