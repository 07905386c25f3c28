/** How far a gift for a friend has come. */
export const GIFT_STATUS = { unpaid: 0, waiting: 1, claimed: 2, returned: 3 } as const
