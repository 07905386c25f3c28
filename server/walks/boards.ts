/** The boards of sights, streets, malls and hotels, and of shops that rent what one gets about with. */
import { defineBoard, reputation, type Board } from '../rankings/rank-boards'
import type { Place } from '../places/places'
import { quarterBy } from '../places/places'
import type { Rental } from './rentals'

type Ranked = Place & { score: number | null; reviews: number; fans: number; near: number }

/** What is slept in or ridden away from is chosen by where it lies. */
const MAP_PIECE = '/api/v1/citywalk/map/piece?kind=thumb'
/** Half a kilometre north and south, in degrees. */
const NEAR = 0.0045

/** In SQL, for a review `r` of the place `p`: who wrote it stood there, or in its quarter. Of sample members nobody noted where they were. */
const WAS_THERE = `(r.member_id IN (SELECT member_id FROM sample_member)
  OR EXISTS (SELECT 1 FROM footprint_light l WHERE l.member_id = r.member_id AND l.spot_id = p.id)
  OR EXISTS (SELECT 1 FROM zone_checkin c WHERE c.member_id = r.member_id AND c.zone_key = p.zone_key)
  OR EXISTS (SELECT 1 FROM trip_plan t JOIN trip_item i ON i.plan_id = t.id WHERE t.member_id = r.member_id AND i.place_id = p.id AND i.arrived_at > 0))`
const saidOf = (kind: string) => `(
  SELECT p.id, 0 AS known, r.member_id, r.rating, r.created_at FROM spot_review r JOIN place p ON p.id = r.spot_id WHERE p.kind = '${kind}' AND ${WAS_THERE})`

/** What members gave and marked, how busy the quarter is, and what else there is around. */
const placesOf =
  (kind: 'sight' | 'street' | 'mall' | 'hotel'): Board['candidates'] =>
  (db, until) => {
    const places = db.all<Ranked>(
      `SELECT p.*, (SELECT ROUND(AVG(rating), 1) FROM spot_review r WHERE spot_id = p.id AND created_at < :until AND ${WAS_THERE}) AS score,
          (SELECT COUNT(*) FROM spot_review r WHERE spot_id = p.id AND created_at < :until AND ${WAS_THERE}) AS reviews,
          (SELECT COUNT(DISTINCT member_id) FROM walk_mark WHERE target = 'spot' AND target_id = p.id AND created_at < :until) AS fans,
          (SELECT COUNT(*) FROM place o WHERE o.zone_key = p.zone_key AND o.kind IN ('sight', 'street', 'metro')
            AND ABS(o.latitude - p.latitude) < ${NEAR} AND ABS(o.longitude - p.longitude) < ${NEAR}) AS near
        FROM place p WHERE p.kind = :kind`,
      { kind, until },
    )
    const thoughtOf = reputation(db, saidOf(kind), until)
    return places.map(({ id, name, city, zone_key, picture, score, reviews, fans, near }) => {
      const { name: zone_name, heat } = quarterBy(zone_key)
      return {
        scope: city,
        // Most cities have a few malls or hotels, but dozens of sights.
        ...(kind === 'sight' && { quarter: zone_name }),
        subject: {
          type: kind,
          id,
          name,
          city,
          zone_name,
          cover: kind === 'hotel' ? `${MAP_PIECE}&id=${id}` : picture,
          ...(score && { rating: score, rating_count: reviews, reviews }),
        },
        figures: {
          review: thoughtOf(id),
          interaction: fans,
          zone_heat: heat,
          position: near,
        },
      }
    })
  }

const SEEN: Board['weights'] = { review: 50, interaction: 30, zone_heat: 20 }
defineBoard('must_play', { name: '必玩榜（景点）', group: 'play', of: ['sight'], weights: SEEN, candidates: placesOf('sight') })
defineBoard('must_street', { name: '必玩榜（街区）', group: 'play', of: ['street'], weights: SEEN, candidates: placesOf('street') })

const VISITED: Board['weights'] = { review: 50, interaction: 15, zone_heat: 20, position: 15 }
defineBoard('must_mall', {
  name: '必逛榜（商场）',
  group: 'stroll',
  of: ['mall'],
  weights: VISITED,
  least: 3,
  candidates: placesOf('mall'),
})
defineBoard('must_stay', { name: '必住榜', group: 'stay', of: ['hotel'], weights: VISITED, least: 4, candidates: placesOf('hotel') })
defineBoard('must_ride', {
  name: '必骑榜',
  group: 'play',
  of: ['mobility'],
  weights: { review: 80, interaction: 20 },
  least: 3,
  candidates: (db) =>
    db.all<Rental>('SELECT * FROM rental_shop').map(({ id, name, city, quarter, kind, price, rating, ratings }) => ({
      scope: city,
      subject: {
        type: 'mobility',
        id,
        name,
        category: kind,
        city,
        zone_name: quarter,
        avg_price: price,
        rating,
        rating_count: ratings,
        cover: `${MAP_PIECE}&mobility=1&id=${id}`,
      },
      figures: { review: rating, interaction: ratings },
    })),
})
