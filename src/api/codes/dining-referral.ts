/** How far the commission for a friend's meal has come; "manual" waits for somebody to look at it. */
export const COMMISSION = { frozen: 0, available: 1, withdrawn: 2, voided: 3, manual: 4 } as const
