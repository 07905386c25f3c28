import { expect, it } from 'vitest'
import { bmiOf, computeFitSize, shiftSize } from './clothing-size'

const body = (gender: number, height_cm: number, weight_kg: number, bust_cm: number, waist_cm: number, hip_cm: number) => ({
  gender,
  height_cm,
  weight_kg,
  bust_cm,
  waist_cm,
  hip_cm,
})

it.each([
  ['a pear between two sizes takes the larger', body(2, 165, 55, 86, 70, 92), 0, 'S', '梨型', 'M'],
  ['straight', body(1, 175, 70, 96, 82, 98), 0, 'M', '矩形型', 'M'],
  ['an hourglass', body(2, 165, 60, 92, 64, 94), 0, 'M', '沙漏型', 'M'],
  ['half a step less moves nothing', body(2, 170, 50, 80, 62, 88), 0, 'XS', '瘦长型', 'XS'],
  ['a brand that runs small', body(2, 165, 55, 86, 70, 92), 1, 'S', '梨型', 'L'],
  ['the largest measures', body(1, 170, 110, 140, 130, 145), 1, '3XL', '圆润型', '5XL'],
  ['broad shoulders', body(1, 180, 80, 112, 86, 98), 0, 'XL', '倒三角型', '2XL'],
  ['a waist that is not there', body(1, 175, 75, 106, 95, 98), 0, 'XL', '苹果型', '2XL'],
])('%s', (_, measures, brand, base, shape, size) => {
  expect(computeFitSize(measures, brand)).toMatchObject({ base, shape, size })
})

it('keeps to the ladder', () => {
  expect([shiftSize('M', -1.5), shiftSize('M', -0.5), shiftSize('XS', -1), shiftSize('5XL', 1), shiftSize('均码', 1)]).toEqual([
    'S',
    'M',
    'XS',
    '5XL',
    '均码',
  ])
  expect([bmiOf(body(2, 165, 55, 0, 0, 0)), bmiOf(body(2, 0, 55, 0, 0, 0))]).toEqual([20.2, 0])
})
