import { expect, it } from 'vitest'
import { speak } from '@tests/language'
import { eggValue } from '@/subjects/products/products'
import type { CompareItem } from '@/subjects/products/compare-list'
import { bestPick } from './best-pick'

it.each(['zh-CN', 'en-US'])('is what saves the most an egg, whatever words say it (%s)', async (locale) => {
  await speak(locale)
  const pickOf = (savings: number[]) => bestPick(savings.map((saved, id) => ({ id, ...eggValue(100, saved) }) as CompareItem))?.id
  expect([pickOf([1, 2, 2]), pickOf([0, 9]), pickOf([0]), pickOf([])]).toEqual([1, 1, undefined, undefined])
  const old = ['', '0.12 元/枚', '¥0.3 per egg', '很值'].map((valuePerEgg, id) => ({ id, valuePerEgg }) as CompareItem)
  expect(bestPick(old)?.id).toBe(2)
})
