/** Somebody with this phone number or WeChat id is in the shop's list already. */
export const CUSTOMER_KNOWN = 60101
/** Gold eggs for whoever comes into a group of a shop for the first time. */
export const GROUP_REWARD = 10
