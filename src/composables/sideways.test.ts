import { expect, it } from 'vitest'
import { sideways } from './sideways'

it('steers once a finger, by a swipe while it is down or else by the half it tapped, with two thumbs at once', () => {
  const ways: number[] = []
  const { start, move, end, cancel, letGo } = sideways((way) => void ways.push(way))
  const at = (x: number) => ({ x, y: 0, W: 300, H: 600 })
  start!(at(20), 1)
  start!(at(280), 2)
  end!(at(280), 2)
  end!(at(20), 1)
  expect(ways.splice(0)).toEqual([1, -1])

  start!(at(20), 1)
  for (const x of [50, 80, 140]) move!(at(x), 1)
  end!(at(140), 1)
  expect(ways.splice(0)).toEqual([1])

  start!(at(20), 1)
  cancel!(at(20), 1)
  start!(at(280), 2)
  letGo!()
  end!(at(280), 2)
  expect(ways).toEqual([])
})
