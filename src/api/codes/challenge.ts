/** How a sign-up for a sport challenge stands. */
export const SIGNUP = { waiting: 0, approved: 1, refused: 2 } as const
