/** Treasure maps of a city, what a member has found on them, and who has found most. */
import type { TreasureCard, treasureApi, TreasureMap } from '@/api/modules/treasure'
import { answers, defineFamily, type Call } from '../../family'
import { standings } from '../../members/standings'
import type { SampleTreasure } from '../../samples/treasure'
import { foundBy, foundToday, MAP_REWARD, placeOf, POINT_REWARD, POINTS_A_DAY, treasureBy, TREASURES, unlock } from '../treasure'

/**
 * Serves both the list and `record`, which spreads it into the whole map. `claimed` isn't stored
 * but follows from the counts: 4 of 5 points is false, 5 of 5 true. The comparison is exact, so
 * `foundBy` must count points of this map alone.
 */
function card({ db, visitorId }: Call, { id, title, subtitle, points }: SampleTreasure): TreasureCard {
  const points_mine = foundBy(db, visitorId, id).size
  return { id, title, subtitle, points_mine, points_total: points.length, claimed: points_mine === points.length }
}

/** The codes stay on the spot. */
function record(call: Call): TreasureMap {
  const { db, visitorId, input, now } = call
  const map = treasureBy(input.id())
  const found = foundBy(db, visitorId, map.id)
  const places = map.points.map(placeOf)
  // A plain mean: latitudes 30.2, 30.3 and 30.4 give 30.3. A map needs at least one point, since 0
  // / 0 would give NaN.
  const middle = (of: 'latitude' | 'longitude') => places.reduce((sum, place) => sum + place[of], 0) / places.length
  // Points are written out field by field, so that nothing else a sample point holds is sent;
  // spreading `point` would send it all. Clue and position go out for unfound points too.
  return {
    ...card(call, map),
    city: map.city,
    point_reward: POINT_REWARD,
    complete_reward: MAP_REWARD,
    config: { daily_point_limit: POINTS_A_DAY, today: foundToday(db, visitorId, now) },
    center_lat: middle('latitude'),
    center_lng: middle('longitude'),
    points: map.points.map((point) => ({
      id: point.id,
      title: point.title,
      subtitle: point.clue,
      reward: POINT_REWARD,
      unlock_type: point.way,
      unlocked: found.has(point.id),
      unlock_method: found.get(point.id) ?? '',
      lat: placeOf(point).latitude,
      lng: placeOf(point).longitude,
    })),
  }
}

export default defineFamily({
  spoken: { '/citywalk/treasure/': 'title subtitle' },
  routes: {
    'GET /citywalk/treasure/maps': answers<typeof treasureApi.getMaps>((call) => {
      const city = call.input.city()
      // Without a city, the maps of all cities are listed.
      return { list: TREASURES.filter((map) => !city || map.city === city).map((map) => card(call, map)) }
    }),
    'GET /citywalk/treasure/map/:id': answers<typeof treasureApi.getMap>(record),
    'GET /citywalk/treasure/leaderboard': answers<typeof treasureApi.getLeaderboard>(({ db, visitorId, input }) => {
      // Binds the id of the map that `treasureBy` gives back, not the raw input.
      const values = { mapId: treasureBy(input.id('map_id')).id }
      // The column names are the ones `standings` works with, so the points go in as `score` and
      // come out below as `points_n`. `rounds` is a constant 0 here.
      const sql = 'SELECT member_id, points AS score, 0 AS rounds FROM treasure_total WHERE map_id = :mapId'
      const size = input.integer('limit', 20, 1, 50)
      // The offset stays 0, so the board shows just its top places, and `total_players` carries
      // the count from `standings`. `mine` is left out of the answer where there is none.
      const { places, total, mine } = standings(db, { sql, values, isKept: true }, visitorId, { offset: 0, size })
      return {
        list: places.map(({ rank, user_id, nickname, avatar, score }) => ({
          user_id,
          rank,
          avatar,
          nickname,
          points_n: score,
          is_me: user_id === visitorId,
        })),
        ...(mine && { mine: { rank: mine.rank, points_n: mine.score } }),
        total_players: total,
      }
    }),
    'POST /citywalk/treasure/unlock': answers<typeof treasureApi.unlock>(({ db, memberId, input, now }) => {
      // The presence of `qr_code` alone decides which proof is read: with it, coordinates in the
      // same request are ignored. Nothing here compares the proof with the point; it is handed on
      // to `unlock`.
      const proof = input.has('qr_code')
        ? { qr_code: input.text('qr_code', undefined, 200) }
        : { latitude: input.number('latitude'), longitude: input.number('longitude') }
      return unlock(db, memberId, treasureBy(input.id('map_id')), input.id('point_id'), proof, now)
    }),
  },
})
