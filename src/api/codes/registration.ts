/** How far a member is with an activity that they registered for. */
export const REGISTRATION = { joined: 0, cancelled: 1, completed: 2 } as const
