/*
 * Checks the rain's arithmetic with fixed random numbers: what packets are worth, how long they
 * fall, and which a touch catches.
 */
import { expect, it } from 'vitest'
import { catchAt, fall, openingRain, type RedRainPacket } from './catch'
import { rainPacket } from './packets'

const at = (x: number, y: number): RedRainPacket => ({ x, y, size: 40, speed: 2, rotation: 0, rotSpeed: 0 })
const half = () => 0.5

it('lets golden packets be worth 50, and all fall within ten seconds and a half', () => {
  expect(rainPacket(1, () => 0.05)).toMatchObject({ type: 'gold', value: 50 })
  expect(rainPacket(2, () => 0.999)).toMatchObject({ type: 'normal', value: 29 })
  // The slowest falls 700 / 2 × 0.03 = 10.5 seconds, the fastest just over 4.2.
  for (const chance of [0, 0.5, 0.999]) {
    const { x, seconds } = rainPacket(3, () => chance)
    expect([x >= 50 && x < 600, seconds >= 4.2 && seconds <= 10.5]).toEqual([true, true])
  }
})

it('catches all that a finger meets, but never more than are wanted, and six stay in the air', () => {
  const packets = [at(100, 100), at(130, 100), at(110, 120), at(300, 300)]
  expect(catchAt(packets, { x: 200, y: 200 }, 20, 375, half)).toEqual({ packets, met: [] })
  // Three packets lie within 40 of the finger, but two are wanted: list order decides, so the
  // third stays although it is nearer than the second.
  const touched = catchAt(packets, { x: 110, y: 105 }, 2, 375, half)
  expect([touched.met.map(({ x, points }) => [x, points]), touched.packets.map(({ y }) => y)]).toEqual([
    [
      [100, 3],
      [130, 3],
    ],
    [-60, -60, 120, 300],
  ])
  // Forty frames at speed 2 make 80: 580 is past 500 + 60 and starts again above, 100 becomes 180.
  expect(fall([at(10, 500), at(10, 100)], 0.01667 * 40, 375, 500).map(({ y }) => Math.round(y))).toEqual([-60, 180])
  expect(openingRain(375)).toHaveLength(6)
})
