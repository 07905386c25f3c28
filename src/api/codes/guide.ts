/** Where a member's guide stands: shown to all, or taken down by its writer. */
export const GUIDE_STATUS = { shown: 1, down: 2 } as const
