/** Gold eggs for answering a poll. */
export const VOTE_REWARD = 5
