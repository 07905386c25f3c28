import { expect, it } from 'vitest'
import { distanceBetween, type Coordinates } from '@/utils/location'
import { SAMPLE_PLACES } from '../../../server/samples/walk-places'
import { framingOf, inOneCity, scaleLength } from './framing'
import { CITY_GROUNDS } from '@/subjects/map/city-grounds'
import { pointsOf, smooth, type Point } from '@/subjects/map/curves'

const river = { latitude: 30.3156, longitude: 120.1352 }
const lake = { latitude: 30.2558, longitude: 120.1637 }
const shanghai = { latitude: 31.2093, longitude: 121.4392 }
const away = (degrees: number) => [lake, { ...lake, longitude: lake.longitude + degrees }]

it('shows the places of one city, or of the first one where none is near', () => {
  expect(inOneCity([river, shanghai, lake], lake)).toEqual([river, lake])
  expect(inOneCity([shanghai, lake], { latitude: 23, longitude: 113 })).toEqual([shanghai])
  expect(inOneCity([river, shanghai])).toHaveLength(2)
})

it.each([
  [0, 16],
  [0.05, 15],
  [0.1, 14],
  [1, 11],
  [10, 8],
  [100, 4],
])('frames points that lie %s degrees apart at zoom %s', (degrees, zoom) => {
  expect(framingOf(away(degrees)).zoom).toBe(zoom)
})

it('has a middle without any point, and a scale for any width', () => {
  expect(framingOf([])).toEqual({ centre: { latitude: 23.1291, longitude: 113.2644 }, zoom: 11 })
  expect([800, 9000, 200_000, 2_000_000].map(scaleLength)).toEqual([200, 2000, 50_000, 500_000])
})

/** Whoever knows the city must find the promenade on its shore, neither in the river nor streets away. */
it('draws the waters beside the places that lie by them', () => {
  const toPoint = ([latitude, longitude]: Point): Coordinates => ({ latitude, longitude })
  const isInside = ({ latitude, longitude }: Coordinates, ring: Point[]) =>
    ring.filter(([lat, lng], index) => {
      const [nextLat, nextLng] = ring[(index + 1) % ring.length]!
      return lat > latitude !== nextLat > latitude && longitude < ((nextLng - lng) * (latitude - lat)) / (nextLat - lat) + lng
    }).length %
      2 ===
    1
  const toShore = (place: Coordinates) =>
    CITY_GROUNDS.flatMap(({ lakes, rivers }) => [
      ...rivers.map(
        ({ course, width }) =>
          Math.min(...fine(smooth(pointsOf(course))).map((point) => distanceBetween(place, toPoint(point)))) - width / 2,
      ),
      ...lakes.map(({ shore }) => {
        const ring = smooth(pointsOf(shore), true)
        const metres = Math.min(...fine(ring).map((point) => distanceBetween(place, toPoint(point))))
        return isInside(place, ring) ? -metres : metres
      }),
    ]).sort((one, other) => one - other)[0]!
  const fine = (points: Point[]) =>
    points.flatMap(([lat, lng], index) => {
      const [nextLat, nextLng] = points[index + 1] ?? [lat, lng]
      return [0, 0.25, 0.5, 0.75].map((way): Point => [lat + (nextLat - lat) * way, lng + (nextLng - lng) * way])
    })
  const BY_RIVER = ['hz-canal', 'hz-lakeside', 'hz-riverside', 'hz-wulin', 'hz-qianjiang', 'gz-shamian', 'gz-tower', 'sh-bund']
  const wrong = SAMPLE_PLACES.filter(({ zone_key, themes }) => BY_RIVER.includes(zone_key) && themes.split(' ')[0] === '水边')
    .map((place) => [place.name, Math.round(toShore(place))] as const)
    // A bridge lies in the middle of it.
    .filter(([name, metres]) => metres > 400 || (metres < -20 && !/桥/.test(name)))
  expect(wrong).toEqual([])
})
