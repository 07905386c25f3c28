/** How an episode opens that is not free. */
export const OPENS_BY = { anyWay: 0, itself: 1, video: 2, eggs: 3 } as const
/** Some say "ad" for a video. */
export const opensBy = (type: unknown): number => (type === 'ad' ? OPENS_BY.video : Number(type) || OPENS_BY.anyWay)

/** No video can open it, now or ever. */
export const NO_VIDEO = [60002, 60003]

/** A ticket was asked for an episode that the drama hasn't. */
export const NO_SUCH_EPISODE = 60006
