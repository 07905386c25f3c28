/** How far an application for something to try has come; "completed" waits for the review. */
export const TRIAL_STATUS = { pending: 0, approved: 1, rejected: 2, completed: 3, reviewed: 4 } as const
