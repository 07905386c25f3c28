/** Somebody with this phone number or WeChat id is in the shop's list already. */
export const CUSTOMER_KNOWN = 60101
