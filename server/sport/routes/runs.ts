/** Takes the way that a phone recorded. */
import { REFUSED } from '@/api/codes'
import type { sportRunApi } from '@/api/modules/sport-run'
import { answers, defineFamily, refuse, takesWay } from '../../family'
import { storeRun, type Point } from '../runs'

const MOST_POINTS = 20_000
const LEAST_POINTS = 5

/** Phones send the longitude first. */
function pointOf(sent: unknown): Point {
  // Anything but an array leaves both undefined; Number makes NaN of that, NaN <= 90 is false, and
  // the point is refused.
  const [longitude, latitude] = Array.isArray(sent) ? (sent as unknown[]) : []
  const isOnEarth = Math.abs(Number(latitude)) <= 90 && Math.abs(Number(longitude)) <= 180
  // Number would let the text '30' pass the range, so the types are checked as well.
  return typeof latitude === 'number' && typeof longitude === 'number' && isOnEarth
    ? { latitude, longitude }
    : refuse(REFUSED.badRequest, '轨迹里有看不懂的位置')
}

export default defineFamily({
  routes: {
    'POST /ride/track': takesWay(
      answers<typeof sportRunApi.saveTrack>(({ db, memberId, input, now }) => {
        // One bad position refuses the whole run, before anything is stored. The name and the
        // duration are taken from the phone, but a distance it sends isn't read.
        const points = input.list('points', undefined, MOST_POINTS).map(pointOf)
        if (points.length < LEAST_POINTS) refuse(REFUSED.badRequest, `至少要 ${LEAST_POINTS} 个定位点`)
        const clientId = input.text('client_track_id', undefined, 64)
        return { track_id: storeRun(db, memberId, { clientId, points, seconds: input.integer('duration_s', undefined, 0) }, now) }
      }),
    ),
  },
})
