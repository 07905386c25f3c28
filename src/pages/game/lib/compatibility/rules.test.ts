import { expect, it } from 'vitest'
import { drawCompatibility, levelOf } from './rules'

it('takes the higher level at its first point', () => {
  expect([90, 89, 80, 79, 70, 69].map((score) => levelOf(score).level)).toEqual([
    ...['天作之合', '非常契合', '非常契合', '不错的一对', '不错的一对', '普通朋友'],
  ])
})

it('stays between 60 and 99, and no side of it goes beyond 100', () => {
  const scores = (fraction: number) => {
    const { score, dimensions } = drawCompatibility(() => fraction)
    return [score, ...dimensions.map((side) => side.score)]
  }
  expect(scores(0)).toEqual([60, 60, 60, 60, 50, 60])
  expect(scores(0.999)).toEqual([99, 100, 100, 90, 100, 100])
})
