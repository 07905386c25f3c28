const NAMES = ['statusPendingPay', 'statusPaid', 'statusShipped', 'statusCompleted', 'statusCanceled', 'statusRefunding', 'statusRefunded']

/** The end of the text key for a status; an unknown one waits for its payment. */
export const statusKey = (status: number) => NAMES[status] ?? NAMES[0]!
