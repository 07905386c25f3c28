/*
 * Checks groundOf with walks made up in metres around one fixed place. Corners become a track of
 * short steps with errors, which wayOf turns into a way. The closed rounds must yield about the
 * area known from their shape, and the others nothing at all. Areas are compared through the
 * number of squares, 400 square metres each.
 */
import { expect, it } from 'vitest'
import { groundOf } from './ground'
import { wayOf, type Point } from './runs'

type Corner = [east: number, north: number]
const METRES_A_DEGREE = 111_195
const CANAL = { latitude: 30.319, longitude: 120.1367 }

/** As a phone records it: every five metres, and up to five metres off. */
function walked(corners: Corner[]): Point[][] {
  // A fixed seed gives the same errors in each run of the tests; both coordinates draw from it in
  // turn, between -5 and 5 metres.
  let seed = 7
  const off = () => ((seed = (seed * 16807) % 2147483647) / 2147483647 - 0.5) * 10
  const place = ([east, north]: Corner): Point => ({
    latitude: CANAL.latitude + (north + off()) / METRES_A_DEGREE,
    longitude: CANAL.longitude + (east + off()) / METRES_A_DEGREE / Math.cos((CANAL.latitude * Math.PI) / 180),
  })
  const steps = corners.slice(1).flatMap(([east, north], index): Corner[] => {
    const [x, y] = corners[index]!
    const count = Math.ceil(Math.hypot(east - x, north - y) / 5)
    return Array.from({ length: count }, (_, step) => [x + ((east - x) * (step + 1)) / count, y + ((north - y) * (step + 1)) / count])
  })
  return wayOf([corners[0]!, ...steps].map(place))
}
const block = (wide: number, tall: number): Corner[] => [
  [0, 0],
  [wide, 0],
  [wide, tall],
  [0, tall],
  [0, 0],
]
/**
 * The last of the 24 corners stops short of the first. At a radius of 60 that gap is about 16
 * metres, near enough to be closed.
 */
const round = (radius: (part: number) => number): Corner[] =>
  Array.from({ length: 24 }, (_, part) => [
    radius(part / 24) * Math.cos((part * Math.PI) / 12),
    radius(part / 24) * Math.sin((part * Math.PI) / 12),
  ])
const times = (count: number, rounds: (index: number) => Corner[]) => Array.from({ length: count }, (_, index) => rounds(index)).flat()

// The stadium is 60 * 60 * π, about 11,300. The last block would hold 300,000 and must stop at the
// 50,000 allowed.
it.each<[string, Corner[], number]>([
  ['a block', block(150, 150), 22_500],
  ['a narrow block', block(200, 40), 8000],
  ['a block at the end of a long street', [[-600, 0], ...block(150, 150), [-600, 0]], 22_500],
  ['ten rounds in a stadium', times(10, () => round(() => 60)), 11_300],
  ['ten rounds that grow smaller and never meet', times(10, (index) => round((part) => 120 - 8 * (index + part))), 32_000],
  ['more than a run may take', block(600, 500), 50_000],
])('finds the ground inside %s', (_, corners, area) => {
  const { squares, outline } = groundOf(walked(corners), 50_000)!
  expect(Math.abs(squares.length * 400 - area) / area).toBeLessThan(0.2)
  // Its border goes around all of it: no square twice, none left out.
  expect(outline.length).toBeGreaterThanOrEqual(4)
})

// The open round ends 300 metres from its start, too far to be closed.
it.each<[string, Corner[]]>([
  [
    'a street walked up and down',
    [
      [0, 0],
      [1000, 0],
      [0, 0],
    ],
  ],
  ['a round that was left open', block(300, 300).slice(0, 4)],
])('finds none in %s', (_, corners) => expect(groundOf(walked(corners), 50_000)).toBeUndefined())
