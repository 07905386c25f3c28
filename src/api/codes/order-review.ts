/** Gold eggs for the review of an order. */
export const REVIEW_REWARD = 20
