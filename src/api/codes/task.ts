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
/** What a member has proved, whether or not the reward was fetched. */
export const PROVED: readonly TaskStatus[] = [TASK_STATUS.done, TASK_STATUS.claimable, TASK_STATUS.claimed]
/** All steps lie behind the member, whatever is said about them. */
export const HANDED_IN: readonly number[] = [TASK_STATUS.submitted, TASK_STATUS.reviewing, TASK_STATUS.appealing, ...PROVED]

/** Why joining, handing in or collecting was refused. */
export const TASK_REFUSED = {
  missing: 40001,
  /** Or handed in. */
  joined: 40002,
  rewardClaimed: 40003,
  over: 40004,
  /** Its places, or the tries of the day, are used up. */
  full: 40005,
  /** What it asks for first isn't there: a level, a photo, a video seen to its end. */
  notMet: 40006,
} as const
