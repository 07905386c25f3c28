export const SIGNIN_REFUSED = {
  already: 20007,
  rewardClaimed: 20004,
  tooFewDays: 20005,
  /** The day can't be made up for, or no more of them this month. */
  notMendable: 20006,
  /** Asked from the member's card, some servers say so with the number that elsewhere means a known phone number. */
  alreadyOnCard: 20003,
} as const
