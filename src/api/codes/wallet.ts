/** How far taking gold eggs out as money has come. */
export const WITHDRAWAL = { waiting: 0, approved: 1, refused: 2, paid: 3 } as const
