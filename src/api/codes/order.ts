export const ORDER = { unpaid: 0, paid: 1, shipped: 2, completed: 3, cancelled: 4, refunding: 5, refunded: 6 } as const
export type OrderStatus = (typeof ORDER)[keyof typeof ORDER]
