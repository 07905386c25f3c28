import { expect, it } from 'vitest'
import type { CompareItem } from '@/subjects/products/compare-list'
import { bestPick } from './best-pick'

it.each([
  [['0.010 元/枚', '0.02 yuan an egg', '0.020'], 1],
  [['', '约 9', '0'], 2],
  [['', '—'], undefined],
  [[], undefined],
])('of %j takes number %s', (values, index) => {
  const list = values.map((valuePerEgg, id) => ({ id, valuePerEgg }) as CompareItem)
  expect(bestPick(list)?.id).toBe(index)
})
