/** A fair place for two to meet; friends open it without an account. */
import { REFUSED } from '@/api/codes'
import type { meetupApi } from '@/api/modules/meetup'
import { degrees } from '../../community/new-post'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { timeText } from '../../time'
import { findMeetup, keepMeetup, meetupsOf } from '../meetups'

/** A phone without a signal says that it is at 0,0. */
function pointIn(call: Call, who: 'my' | 'peer') {
  const [lat, lng] = [degrees(call, `${who}_lat`, 90), degrees(call, `${who}_lng`, 180)]
  if (Math.abs(lat) <= 1e-6 && Math.abs(lng) <= 1e-6) refuse(REFUSED.badRequest, '坐标无效（不能是 0,0）')
  return { lat, lng }
}

export default defineFamily({
  routes: {
    'POST /meetup/find': answers<typeof meetupApi.find>((call) => {
      const { db, visitorId, input, now } = call
      const [me, peer] = [pointIn(call, 'my'), pointIn(call, 'peer')]
      const points = { my_lat: me.lat, my_lng: me.lng, peer_lat: peer.lat, peer_lng: peer.lng, city: input.city() }
      const result = findMeetup(db, points, now)
      if (visitorId) keepMeetup(db, visitorId, points, result, now)
      return result
    }),
    'GET /meetup/mine': answers<typeof meetupApi.getMine>(({ db, memberId }) => ({
      items: meetupsOf(db, memberId).map(
        ({ id, my_lat, my_lng, peer_lat, peer_lng, city, zone_name, balance_score, distance_m, created_at }) => ({
          id,
          my_lat,
          my_lng,
          peer_lat,
          peer_lng,
          city,
          zone_name,
          balance_score,
          distance_m,
          created_at: timeText(created_at),
        }),
      ),
    })),
  },
})
