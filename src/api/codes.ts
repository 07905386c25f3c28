/** Numbers that app and server share, by name. */

/**
 * Why the server refused, where a page reacts to the reason. Of any other refusal the member reads the words, and its
 * number says no more than what it is about.
 */
export const REFUSED = {
  notAllowed: 403,
  notThere: 404,
  loginExpired: 10005,
  memberMissing: 20001,
  alreadySignedIn: 20003,
  accountClosed: 20003,
  accountTaken: 20053,
  phoneMissing: 40002,
  phoneDiffers: 40003,
  taskMissing: 40001,
  taskJoined: 40002,
  rewardClaimed: 40003,
  taskOver: 40004,
  sizeConsentMissing: 40101,
  sizeOutOfRange: 40102,
  sizeFeedbackLimit: 40103,
  /** Or it is not the member's. */
  orderMissing: 50001,
  productGone: 50004,
  addressMissing: 50005,
  orderCancelled: 50007,
  /** A colour or size has to be chosen. */
  choiceMissing: 50009,
  /** Since the member looked at it. */
  priceChanged: 50010,
  couponMissing: 60001,
  couponHeld: 60003,
  /** What only members of the creator programme see and do. */
  notCreator: 70101,
  /** Closing the account would lose it. */
  commissionLeft: 70102,
} as const
export type Refusal = (typeof REFUSED)[keyof typeof REFUSED]

export function isRefused(error: unknown, reason: Refusal): boolean {
  const { bizCode, code } = (error ?? {}) as { bizCode?: unknown; code?: unknown }
  return Number(bizCode ?? code) === reason
}

export const ORDER = { unpaid: 0, paid: 1, shipped: 2, completed: 3, cancelled: 4, refunding: 5, refunded: 6 } as const
export type OrderStatus = (typeof ORDER)[keyof typeof ORDER]

/** What a member asks for when something is wrong with an order, and why. */
export const SERVICE = { refund: 1, return: 2, exchange: 3 } as const
export const SERVICE_REASON = { mismatch: 1, quality: 2, wrong: 3, damaged: 4, unwanted: 5, other: 6 } as const
/** How far that has come; "granted" waits for the goods. */
export const AFTER_SALE = { waiting: 0, granted: 1, refused: 2, done: 3, closed: 4 } as const

/** Gold eggs for answering a poll. */
export const VOTE_REWARD = 5

/** How far taking gold eggs out as money has come. */
export const WITHDRAWAL = { waiting: 0, approved: 1, refused: 2, paid: 3 } as const

/** How far a member is with an activity that they registered for. */
export const REGISTRATION = { joined: 0, cancelled: 1, completed: 2 } as const

/** How far a gift for a friend has come. */
export const GIFT_STATUS = { unpaid: 0, waiting: 1, claimed: 2, returned: 3 } as const

/** How far a member is with a task; `done` has brought its reward by itself. */
export const TASK_STATUS = {
  joined: 1,
  submitted: 2,
  reviewing: 3,
  done: 4,
  rejected: 5,
  appealing: 6,
  claimable: 10,
  claimed: 11,
  expired: 12,
} as const
export type TaskStatus = (typeof TASK_STATUS)[keyof typeof TASK_STATUS]

/** A look that was handed in to have its picture drawn. */
export const LOOK_STATUS = { waiting: 0, drawing: 1, live: 2, refused: 3 } as const

/** A number that was taken at a store; "seated" is whoever came, "done" whoever has gone again. */
export const TICKET = { waiting: 0, called: 1, seated: 2, done: 3, cancelled: 4, passed: 5 } as const

/** A table asked for in advance; one that the store declined is cancelled too. */
export const RESERVATION = { pending: 0, confirmed: 1, arrived: 2, cancelled: 3, done: 4 } as const

/** A table in a store: out of service, free, or somebody sits there. */
export const TABLE = { off: 0, free: 1, taken: 2 } as const

/** Gold eggs for the review of an order. */
export const REVIEW_REWARD = 20

/** Gold eggs for a friend's first rewarded task and first completed exchange. */
export const INVITE_REWARD = { task: 200, exchange: 300 } as const
/** For so many friends a month; those beyond bring theirs in the next one. */
export const MOST_REWARDED_FRIENDS = 20

/** How far an application for something to try has come; "completed" waits for the review. */
export const TRIAL_STATUS = { pending: 0, approved: 1, rejected: 2, completed: 3, reviewed: 4 } as const

/** How far an announcement for creators has come. */
export const ANNOUNCEMENT = { draft: 0, reviewing: 1, recruiting: 2, refused: 3, paused: 4, ended: 5, closed: 6 } as const

/** How far a creator is with one; work that was not good enough is `accepted` again. */
export const APPLICATION = { applied: 0, accepted: 1, handedIn: 2, confirmed: 3, refused: 4, cancelled: 5 } as const

/** How far the commission for a friend's meal has come; "manual" waits for somebody to look at it. */
export const COMMISSION = { frozen: 0, available: 1, withdrawn: 2, voided: 3, manual: 4 } as const

/** When a pop-up store receives visitors, each day the same; `booked` came by phone. */
export const VISIT_SLOTS = [
  { id: 1, time: '10:00-11:00', booked: 15, full: false },
  { id: 2, time: '11:00-12:00', booked: 28, full: false },
  { id: 3, time: '14:00-15:00', booked: 30, full: true },
  { id: 4, time: '15:00-16:00', booked: 22, full: false },
  { id: 5, time: '16:00-17:00', booked: 18, full: false },
  { id: 6, time: '19:00-20:00', booked: 25, full: false },
  { id: 7, time: '20:00-21:00', booked: 12, full: false },
]

/** From this level on members may give eggs away: many new accounts would gather what is given once to each. */
export const LEAST_LEVEL = 2
