import { expect, it } from 'vitest'
import { layOut, scaleLength } from './ground'

const river = { id: 1, name: '小河直街店', latitude: 30.3156, longitude: 120.1352 }
const lake = { id: 2, name: '湖滨店', latitude: 30.2558, longitude: 120.1637 }
const shanghai = { id: 3, name: '武康路店', latitude: 31.2093, longitude: 121.4392 }

it('keeps the places of one city apart and on the ground, north above south', () => {
  const { places } = layOut(river, [river, lake, shanghai], undefined, 1.7)
  expect(places.map(({ id }) => id)).toEqual([1, 2])
  for (const { left, top } of places) {
    expect(left).toBeGreaterThan(10)
    expect(left).toBeLessThan(90)
    expect(top).toBeGreaterThan(10)
    expect(top).toBeLessThan(90)
  }
  expect(places[0]!.top).toBeLessThan(places[1]!.top)
  expect(places[0]!.left).toBeLessThan(places[1]!.left)
})

it('puts a lone place in the middle, and has a scale for any width', () => {
  expect(layOut(river, [river], undefined, 1).places[0]).toMatchObject({ left: 50, top: 50 })
  expect([800, 9000, 200_000].map(scaleLength)).toEqual([200, 2000, 20_000])
})
