/** What only members of the creator programme see and do. */
export const DAREN_REFUSED = { notCreator: 70101 } as const
