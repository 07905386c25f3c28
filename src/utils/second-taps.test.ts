import { expect, it } from 'vitest'
import { isHeard } from './second-taps'

let time = 0
/** Which taps are heard: each comes so many milliseconds after the one before, at `x`, on something made for quick taps or not. */
const heard = (...taps: [after: number, x: number, quick?: 1][]) =>
  taps.map(([after, clientX, quick]) =>
    isHeard({ type: 'click', detail: 1, timeStamp: (time += after), clientX, clientY: 300, currentTarget: { dataset: { quick } } }),
  )

it('leaves out the second tap of those who always tap twice, whatever lies there now, and hears a later one', () => {
  expect(heard([900, 100], [120, 106], [900, 100], [300, 94], [400, 100])).toEqual([true, false, true, false, true])
})

it('hears quick taps side by side, and on what is made for them, unless that has just come beneath the finger', () => {
  expect(heard([900, 40], [90, 76], [90, 112])).toEqual([true, true, true])
  expect(heard([900, 100, 1], [300, 100, 1], [300, 100, 1], [90, 100])).toEqual([true, true, true, false])
  expect(heard([900, 100], [90, 100, 1], [400, 100, 1])).toEqual([true, false, true])
})

it('tells all that lies around a control of the same tap', () => {
  // An icon on a key for quick taps, the key, and the row that it stands in.
  const tap = (after: number): Parameters<typeof heard> => [
    [after, 100],
    [0, 100, 1],
    [0, 100],
  ]
  expect([heard(...tap(900)), heard(...tap(200))]).toEqual([
    [true, true, true],
    [false, true, false],
  ])
})
