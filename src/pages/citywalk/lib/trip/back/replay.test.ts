/*
 * Checks the replay's clockwork and the drawing of a way with exact numbers. The helper lays stops
 * on one meridian, so the distances between them are known beforehand, and the tests then ask for
 * the frame at chosen moments. A change to the pauses or leg times in the replay moves the
 * expected moments here too.
 */
import { expect, it } from 'vitest'
import { outlineOf } from './outline'
import { frameAt, legTime, progressAt, replayOf } from './replay'

/** On one meridian, so many metres from the first. */
const walk = (...metres: number[]) =>
  replayOf([
    { day_index: 1, trip_date: '', items: metres.map((far, id) => ({ id, name: '', lat: 30 + far / 111_195, lng: '120' })) as never },
  ])

// Legs of 300 and 900 m. The first has half the mean share, so 1400 + 650 × 0.5 = 1725 ms; the
// second is capped at 1400 + 650 = 2050.
it('walks from stop to stop, rests at each, and ends at the last', () => {
  const replay = walk(0, 300, 1200)
  expect([0, 1].map((leg) => legTime(replay, leg))).toEqual([1725, 2050])
  // The moments come in pairs, the last millisecond of a phase and the first of the next: 700 +
  // 1725 = 2425, + 700 = 3125, + 2050 = 5175, + 800 = 5975.
  const phases = [-1, 699, 700, 2424, 2425, 3124, 3125, 5174, 5175, 5974, 5975, 99_999].map((time) => {
    const { phase, index, arrived } = frameAt(replay, time)
    return `${phase} ${index} ${arrived}`
  })
  expect(phases).toEqual([
    ...['ready 0 1', 'ready 0 1', 'moving 1 1', 'moving 1 1', 'arrived 1 2', 'arrived 1 2'],
    ...['moving 2 2', 'moving 2 2', 'arrived 2 3', 'arrived 2 3', 'done 2 3', 'done 2 3'],
  ])
  expect(progressAt(replay, frameAt(replay, 2425))).toBe(25)
  expect(frameAt(replay, 5975).walked).toBeCloseTo(1200, 0)
})

it('plays trips of one stop, of two, and of stops in one place', () => {
  const [alone, pair, still] = [walk(0), walk(0, 500), walk(0, 0, 0)]
  expect([1499, 1500].map((time) => frameAt(alone, time).phase)).toEqual(['ready', 'done'])
  expect(progressAt(alone, frameAt(alone, 0))).toBe(100)
  expect([3224, 3225].map((time) => frameAt(pair, time).phase)).toEqual(['arrived', 'done'])
  // Without any metres, progress counts stops instead: one of two legs is 50 percent.
  expect([2425, 4850].map((time) => progressAt(still, frameAt(still, time)))).toEqual([50, 100])
})

it('draws a way into its box, north above, however many points it has', () => {
  const points = outlineOf(
    Array.from({ length: 5000 }, (_, step) => ({ latitude: 30 + step / 1e5, longitude: 120 })),
    496,
    60,
  )
  // The way has no width, so height sets the scale and x stays at half of 496. The first point is
  // the southernmost and lies at 60 - 6 = 54.
  expect(points).toHaveLength(2000)
  expect([points[0], points.at(-1)]).toEqual([
    { x: expect.closeTo(248), y: expect.closeTo(54) },
    { x: expect.closeTo(248), y: expect.closeTo(6) },
  ])
})
