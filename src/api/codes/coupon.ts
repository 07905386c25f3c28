export const COUPON_REFUSED = {
  missing: 60001,
  held: 60003,
  /** Used up or run out since it was read. */
  codeOver: 60004,
  /** Less is stored for the member than the bill comes to. */
  valueShort: 60005,
} as const
