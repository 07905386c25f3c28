export const COUPON_REFUSED = { missing: 60001, held: 60003 } as const
