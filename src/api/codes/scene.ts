/** How far a member has come with a scene campaign. */
export const SCENE_STEP = { joined: 0, acted: 1, verified: 2, issued: 3 } as const
/** A task of a shop's code asks for a review that isn't there yet. */
export const REVIEW_MISSING = 60010
/** Nobody can join any more. */
export const CAMPAIGN_OVER = 60011
