export const SIGNIN_REFUSED = { already: 20003 } as const
