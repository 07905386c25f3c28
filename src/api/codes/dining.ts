/** How far a meal is that was ordered at the table, as the staff counts. */
export const MEAL = { unpaid: 0, waiting: 1, making: 2, served: 3, done: 4, cancelled: 5 } as const
/** The same for set meals that members have bought, as their page counts. */
export const COMBO_ORDER = { unpaid: 0, paid: 1, used: 3, refunded: 4 } as const
/** How a slip stands that a guest has photographed. An accepted one waits while the shop has too few eggs. */
export const RECEIPT = { accepted: 0, granted: 1, review: 2, rejected: 3 } as const
