export const COUPON_REFUSED = {
  missing: 60001,
  held: 60003,
  /** Used up or run out since it was read. */
  codeOver: 60004,
} as const
