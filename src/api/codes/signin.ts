export const SIGNIN_REFUSED = {
  already: 20003,
  rewardClaimed: 20004,
  tooFewDays: 20005,
  /** The day can't be made up for, or no more of them this month. */
  notMendable: 20006,
} as const
