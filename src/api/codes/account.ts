/** Why an account could not be changed or closed. */
export const ACCOUNT_REFUSED = {
  closed: 20003,
  /** Another account has this phone number or email address. */
  inUse: 20003,
  wrongPassword: 20005,
  samePassword: 20006,
  /** The phone or the host's account belongs to somebody else. */
  taken: 20053,
  phoneMissing: 40002,
  phoneDiffers: 40003,
  /** Closing the account would lose it. */
  commissionLeft: 70102,
} as const
