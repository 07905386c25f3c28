/**
 * Where the device keeps what a member leaves there without a word on whose it is. What is named here goes with their session;
 * a key that ends in an id is named by its beginning.
 */
export const SEARCHES = 'search_history'
export const ORDER_SEARCHES = 'order_search_history'
export const KEPT_FORMS = 'typed_'
export const RUNNING_TASK = 'taskRunningContext'
export const COMPARED_PRODUCTS = 'exchange_compare_list'
export const VIEWED_PRODUCTS = 'viewed_products'
export const WATCHED_EPISODES = 'drama_watched_'
export const LAST_EPISODE = 'drama_progress_'
export const WITHDRAW_PAYLOAD_KEY = 'pending_withdraw_payload'
export const TICKET_INTAKE_HISTORY_KEY = 'ticket_intake_history'
export const CAMPUS_ONSITE_TOKEN_KEY = 'velquor_campus_onsite_token'
export const KEPT_BIRTHDAY = 'velquor_profile_birthday'
