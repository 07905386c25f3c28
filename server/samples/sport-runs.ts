/** Rounds that the sample members made on foot and by bicycle. */
import type { SportType } from '@/api/modules/sport-run'
import { agoInWeek, DAY, HOUR, lastYear } from '../time'
import { SAMPLE_ZONES } from './places'

/** Metres east and north of the middle of a quarter. */
type Corner = [east: number, north: number]
type Round = [id: number, member: number, sport: SportType, zone: string, days: number, corners: Corner[]]

const METRES_A_DEGREE = 111_195
const SPEED: Record<SportType, number> = { walk: 1.2, hike: 1, run: 2.8, ride: 4.5 }
/** A phone tells its place about so often. */
const EVERY_M = 12

/** From corner to corner, and back to the first. */
const block = (west: number, south: number, east: number, north: number): Corner[] => [
  [west, south],
  [east, south],
  [east, north],
  [west, north],
  [west, south],
]

const thereAndBack = (way: Corner[]): Corner[] => [...way, ...way.slice(0, -1).reverse()]

const ROUNDS: Round[] = [
  [4900000001, 1, 'walk', 'hz-canal', 1, block(-180, 60, -10, 220)],
  // Across the canal and back: no ground lies in it.
  [
    ...([4900000002, 1, 'ride', 'hz-canal', 5] as const),
    thereAndBack([
      [60, -40],
      [130, -300],
      [420, -420],
      [610, -390],
      [780, -610],
      [760, -860],
      [1010, -990],
      [1310, -900],
    ]),
  ],
  [4900000012, 1, 'run', 'hz-canal', 2, block(-180, -90, -10, 60)],
  [4900000013, 1, 'walk', 'hz-canal', 4, block(-10, -70, 115, 60)],
  [4900000014, 1, 'walk', 'hz-canal', 8, block(-170, 70, -20, 210)],
  [4900000003, 2, 'run', 'hz-canal', 2, block(70, -20, 280, 190)],
  [4900000004, 3, 'walk', 'hz-canal', 2, block(-330, -480, -120, -300)],
  [4900000005, 5, 'ride', 'hz-canal', 1, block(160, -820, 700, -260)],
  [4900000006, 6, 'hike', 'hz-canal', 3, block(-620, 60, -420, 260)],
  [4900000007, 7, 'run', 'hz-canal', 1, block(-420, 420, -180, 600)],
  [4900000008, 5, 'ride', 'hz-riverside', 9, block(-900, -300, 900, 500)],
  [4900000009, 2, 'hike', 'hz-longjing', 16, block(-400, -500, 500, 300)],
]
/** Who goes round a block in the other quarters of a city, once a week. */
const NEIGHBOURS: Record<string, number[]> = {
  杭州: [11, 7, 3, 5],
  上海: [4],
  苏州: [6],
  南京: [10],
  广州: [7],
  深圳: [4],
  北京: [5],
  成都: [3],
}
const WEEKLY = SAMPLE_ZONES.filter(({ zone_key }) => zone_key !== 'hz-canal').map(({ city, zone_key }, at): Round => {
  const near = NEIGHBOURS[city] ?? [11]
  const corners = block(-60 - 10 * (at % 4), -50, 50 + 10 * (at % 5), 60)
  return [4900000101 + at, near[at % near.length]!, at % 3 ? 'walk' : 'run', zone_key, at % 6, corners]
})
/** By the day of the year before. */
const LAST_YEAR: [...Round, day: string][] = [
  [4900000010, 3, 'walk', 'hz-lakeside', 0, block(-300, -400, 100, 300), '11-08 08:20:00'],
  [4900000011, 2, 'ride', 'hz-canal', 0, block(-400, -700, 500, 500), '12-20 15:40:00'],
  [
    ...([4900000015, 1, 'walk', 'hz-canal', 0] as const),
    [
      [60, -40],
      [-200, -4500],
      [60, -40],
    ],
    '12-12 09:30:00',
  ],
]

function pointsOf(zone: string, corners: Corner[]) {
  const middle = SAMPLE_ZONES.find(({ zone_key }) => zone_key === zone)!
  const wide = METRES_A_DEGREE * Math.cos((middle.latitude * Math.PI) / 180)
  const place = ([east, north]: Corner) => ({
    latitude: Math.round((middle.latitude + north / METRES_A_DEGREE) * 1e6) / 1e6,
    longitude: Math.round((middle.longitude + east / wide) * 1e6) / 1e6,
  })
  return corners.flatMap((corner, index) => {
    const before = corners[index - 1]
    if (!before) return [place(corner)]
    const steps = Math.ceil(Math.hypot(corner[0] - before[0], corner[1] - before[1]) / EVERY_M)
    return Array.from({ length: steps }, (_, step) => {
      const part = (step + 1) / steps
      return place([before[0] + (corner[0] - before[0]) * part, before[1] + (corner[1] - before[1]) * part])
    })
  })
}

export function sampleRuns(now: number) {
  const run = ([id, member_id, sport_type, zone, , corners]: Round, ended_at: number) => {
    const metres = corners.reduce((sum, [east, north], index) => {
      const [x, y] = corners[index - 1] ?? [east, north]
      return sum + Math.hypot(east - x, north - y)
    }, 0)
    const duration_s = Math.round(metres / SPEED[sport_type])
    const times = { duration_s, started_at: ended_at - duration_s * 1000, ended_at }
    return { id, member_id, client_track_id: `gps-sample-${id}`, sport_type, points: pointsOf(zone, corners), ...times }
  }
  return [
    ...[...ROUNDS, ...WEEKLY].map((round) => {
      const [, member, , , days] = round
      const ago = days * DAY + 2 * HOUR
      return run(round, member > 1 && days < 7 ? agoInWeek(now, ago) : now - ago)
    }),
    ...LAST_YEAR.map(([id, member, sport, zone, days, corners, day]) => run([id, member, sport, zone, days, corners], lastYear(now, day))),
  ]
}
