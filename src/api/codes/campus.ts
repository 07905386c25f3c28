/** What is for verified students alone: the app shows the others how to become one. */
export const CAMPUS_REFUSED = { notStudent: 70301 } as const
