import { DAY, dayText, HOUR, momentOf } from '../../../server/time'

/** Shops are open then; shortly before they close there is no hour left to play. */
export const untilNoon = (now = Date.now()) => (momentOf(dayText(now)) + DAY + 12 * HOUR - now) % DAY
