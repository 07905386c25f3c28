/*
 * Checks with small round numbers how circles are pushed apart and turned, and where they meet
 * posts, lines and boxes. The bodies are changed in place, so the tests read the balls again after
 * the call.
 */
import { expect, it } from 'vitest'
import { bounceOff, bouncePair, meetBox, meetCircle, meetLine } from './circles'

const ball = (x: number, y: number, vx = 0, vy = 0) => ({ x, y, vx, vy, radius: 5 })

it('hands on the speed of a ball that hits another of the same weight', () => {
  // Nine apart with radii of five, they overlap by one and move half each. Then they are exactly
  // ten apart, which no longer counts as touching.
  const [one, other] = [ball(0, 0, 100), ball(9, 0)]
  expect(bouncePair(one, other, { bounce: 1 })).toBe(100)
  expect([one.vx, other.vx, other.x - one.x]).toEqual([0, 100, 10])
  expect(bouncePair(one, other, { bounce: 1 })).toBe(0)
})

it('turns back what comes, and only pushes what is leaving', () => {
  const post = { x: 0, y: 0, radius: 5 }
  const coming = ball(0, 8, 0, -60)
  expect(bounceOff(coming, meetCircle(coming, post)!, { bounce: 0.5, push: 1 })).toBe(60)
  expect(coming).toMatchObject({ y: 11, vy: 30 })
  const leaving = ball(0, 8, 0, 60)
  expect(bounceOff(leaving, meetCircle(leaving, post)!, { bounce: 0.5 })).toBe(0)
  expect(leaving).toMatchObject({ y: 10, vy: 60 })
})

it('meets lines at their ends too, and leaves a box by its nearest side', () => {
  const [from, to] = [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
  ]
  expect(meetLine(ball(5, -4), from, to)).toMatchObject({ share: 0.5, ny: -1, depth: 1 })
  // The ball is past the end, so the share stops at 1; three from that end leaves a depth of 2.
  expect(meetLine(ball(13, 0), from, to)).toMatchObject({ share: 1, nx: 1, depth: 2 })
  expect(meetLine(ball(16, 0), from, to)).toBeUndefined()
  const box = { x: 0, y: 0, width: 40, height: 20 }
  // Two to the lower side plus the radius make 7.
  expect(meetBox(ball(20, 18), box)).toMatchObject({ ny: 1, depth: 7 })
  expect(meetBox(ball(43, 10), box)).toMatchObject({ nx: 1, depth: 2 })
  expect(meetBox(ball(44, 24), box)).toBeUndefined()
})
