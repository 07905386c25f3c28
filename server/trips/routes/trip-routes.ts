/** The plaza of routes, and what members send in for it. */
import { REFUSED } from '@/api/codes'
import type { tripRouteApi } from '@/api/modules/trip-route'
import { followMember } from '../../friends/follows'
import { needOpen } from '../../members/publishing'
import { answers, defineFamily, refuse } from '../../family'
import { answerOnce } from '../../eggs/requests'
import { DAY } from '../../time'
import { placeById, placesIn, quarterBy } from '../../places/places'
import { cityNamed } from '../city-named'
import { checkSent, checkWords, ROUTE_KINDS } from '../route-rules'
import { draftFor, ownRoutes, placesOf, plazaOf, ROUTE, routeFor, shownRoute, walkRoute, type MemberRoute } from '../trip-routes'

/**
 * Lets people browse the plaza and open a route, and lets members follow its maker, mark it
 * walked, or send in one of their own. A route sent in passes the shared route rules and is stored
 * as waiting. Only one whose status is returned can be sent again, and that makes it waiting once
 * more.
 */
const KINDS: Record<string, string> = { sight: '景点', street: '街区', mall: '商场', metro: '地铁站' }

export default defineFamily({
  spoken: {
    '/trip/plaza': 'items.title items.label',
    '/trip/routes/': 'route.title route.label',
    '/trip/route-spots': 'kind_text',
    '/trip/route-draft': 'title',
    '/trip/my-routes': 'audit_note label',
  },
  routes: {
    'GET /trip/plaza': answers<typeof tripRouteApi.getPlaza>(({ db, input, visitorId = 0 }) => {
      const type = input.oneOf('type', ['all', 'official', 'creator'], 'all')
      // The place is read only for sorting by distance, so the hot list works for a phone that
      // doesn't tell where it is.
      const near = input.oneOf('sort', ['near', 'hot'], 'hot') === 'near' ? input.place('lat', 'lng') : undefined
      const found = plazaOf(db, { city: cityNamed(input.text('city', undefined, 60)), type, near }, visitorId)
      const { size, offset } = input.page(20)
      // Records are built after the cut, for this page alone, while the total counts all that was
      // found.
      return { items: found.slice(offset, offset + size).map(({ record }) => record()), total: found.length }
    }),
    'GET /trip/routes/:id': answers<typeof tripRouteApi.getRoute>(({ db, input, visitorId }) => ({
      route: routeFor(db, input.text('id', undefined, 60), visitorId),
    })),
    'POST /trip/routes/:id/walked': answers<typeof tripRouteApi.markWalked>(({ db, memberId, input, now }) => {
      walkRoute(db, memberId, shownRoute(db, input.text('id', undefined, 60), memberId), now)
      return {}
    }),
    'POST /trip/routes/:id/follow': answers<typeof tripRouteApi.follow>((call) => {
      const { db, memberId, input } = call
      // Whom to follow is taken from the route itself, not from the request.
      const { member_id } = shownRoute(db, input.text('id', undefined, 60), memberId)
      const isWanted = input.oneOf('action', ['follow', 'unfollow']) === 'follow'
      return { following: followMember(call, isWanted, '', member_id).is_followed }
    }),

    'GET /trip/route-spots': answers<typeof tripRouteApi.getRouteSpots>(({ db, input }) => ({
      items: placesIn(db, quarterBy(input.text('zone_key')).zone_key, ROUTE_KINDS)
        .slice(0, input.page(40).size)
        .map(({ id, name, kind, indoor }) => ({ spot_id: id, name, kind_text: KINDS[kind]!, indoor: !!indoor })),
    })),
    'POST /trip/route-draft': answers<typeof tripRouteApi.draftRoute>(({ db, memberId, input, now }) => {
      const since = now - input.integer('days', 90, 1, 365) * DAY
      // The upper limit of 8 matches the most stops that checkSent lets through, so a longer draft
      // is never asked for.
      const draft = draftFor(db, memberId, { limit: input.integer('limit', 6, 3, 8), since })
      return { draft: draft ?? null, message: draft ? '' : '同一个商圈里点亮或到过的点位还不到 3 个，再走走' }
    }),
    'POST /trip/route-submit': answers<typeof tripRouteApi.submitRoute>((call) => {
      const { db, memberId, input, now } = call
      return answerOnce(call, () => {
        needOpen(db, 'community')
        const [title, summary] = [input.text('title', '', 30), input.text('summary', '', 80)]
        // The order sent is the order walked: the legs are measured along it, and the ids are
        // stored in it.
        const stops = input.list('spot_ids').map((id) => placeById(db, Number(id)))
        // Has to run before the first stop is taken apart below: it refuses an empty list, and the
        // cast there relies on that.
        checkSent(db, stops)
        checkWords(title, summary)
        // The first stop can speak for all, since checkSent has refused stops from different
        // quarters. Its position becomes that of the route.
        const [{ zone_key, latitude, longitude }] = stops as [(typeof stops)[0]]
        // Catches stops that agree with each other but not with the quarter named in the request.
        if (zone_key !== input.text('zone_key')) refuse(REFUSED.badRequest, '点位要从同一个商圈里选')
        db.insert('trip_route', {
          member_id: memberId,
          zone_key,
          title,
          summary,
          owner_tag: input.text('owner_tag', '', 20),
          latitude,
          longitude,
          spot_ids: stops.map(({ id }) => id),
          status: ROUTE.waiting,
          sent_at: now,
        })
        return {}
      })
    }),
    'GET /trip/my-routes': answers<typeof tripRouteApi.getMyRoutes>(({ db, memberId }) => ({ items: ownRoutes(db, memberId) })),
    'POST /trip/route-resubmit': answers<typeof tripRouteApi.resubmitRoute>(({ db, memberId, input, now }) => {
      // With the member in the condition, somebody else's route looks the same as one that does
      // not exist.
      const route =
        db.one<MemberRoute>('SELECT * FROM trip_route WHERE id = :id AND member_id = :memberId', { id: input.id(), memberId }) ??
        refuse(REFUSED.notThere, '路线不存在')
      if (route.status !== ROUTE.returned) refuse(REFUSED.badRequest, '这条路线不用重新提交')
      // The stops are loaded from the stored route and held to the same rules as at the first
      // sending, before the status changes.
      checkSent(db, placesOf(db, route))
      // The old note goes with the old status, and sent_at starts anew.
      db.update('trip_route', route.id, { status: ROUTE.waiting, note: '', sent_at: now })
      return {}
    }),
  },
})
