import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { buildFeedSentence, isBenefitLike, squareProduct, squareTaskCard, squareTaskKey } from './square'
import { useTaskSquare } from './useTaskSquare'

it.each([
  [{ id: 5, unified_id: 88, brand_id: 5 }, '/pages/task/detail?id=88'],
  [{ id: 5, brand_id: 5 }, '/pages/square/task-detail?id=5'],
  [{ id: 5, merchant_id: 0 }, '/pages/task/detail?id=5'],
  [{ id: 5, brand_id: 5, source: 'platform' }, '/pages/task/detail?id=5'],
  [{}, ''],
])('opens %j at %s', (task, url) => expect(squareTaskCard(task).url).toBe(url))

it.each([
  [{ kind: 'coupon' }, true],
  [{ is_benefit: 1 }, true],
  [{ is_benefit: 0, product_type: 2 }, false],
  [{ product_type: 2 }, true],
  [{}, false],
])('keeps benefits off the shelf of goods: %j', (product, is) => expect(isBenefitLike(product)).toBe(is))

it.each([
  [{ points: 219, price_points_payable: 219, price_cash_payable: 5.61 }, '219 金蛋 + ¥5.61'],
  [{ points: 0, price_points_payable: 0, price_cash_payable: 12 }, '¥12.00'],
  [{ integral: 90 }, '90 金蛋'],
])('names all that a benefit costs: %j', (price, words) => expect(squareProduct({ kind: 'exchange', ...price }).line).toBe(words))

it.each([
  [{ type: 'exchange', user: { nickname: '小夏' }, action: '换了', target: '茶壶' }, '小夏换了「茶壶」'],
  [{ type: 'exchange', action: '换了' }, '有人换了'],
  [{ type: 'other', brand: { name: '折角书店' }, target: '新书' }, '折角书店 新书'],
])('tells news as a sentence: %j', (entry, words) => expect(buildFeedSentence(entry)).toBe(words))

it('narrows all lists to the chosen brand, and keeps tasks of two sources apart', async () => {
  platform.api({
    'GET /geo/square/tasks': {
      list: [
        { id: 1, source: 'platform' },
        { id: 1, source: 'merchant' },
        { id: 1, source: 'merchant' },
      ],
    },
    'GET /geo/square/overview': { overview: { task_count: 0, brand_count: 3 } },
    'GET /geo/square/brands': Array.from({ length: 20 }, (_, i) => ({ id: 31 - i, name: '店' })),
  })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const square = useTaskSquare()
  await square.open({ brand_id: '12' })
  expect(square.tasks.items.value.map(squareTaskKey)).toEqual(['task-platform-1', 'task-merchant-1'])
  expect(square.counts.value).toEqual({ brands: 3, tasks: 0, benefits: 0, stores: 0 })
  expect(square.brandChips.value.map(({ id }) => id).slice(-2)).toEqual([14, 12])

  const sent = () => platform.calls('request').map(({ url, data }) => `${url} ${JSON.stringify(data)}`)
  expect(sent().filter((url) => url.includes('"brand_id":12'))).toHaveLength(3)
  const before = sent().length
  square.chooseBrand(12)
  expect(sent()).toHaveLength(before)
  square.chooseCategory('high')
  await flushPromises()
  expect(sent().at(-1)).toMatch(/"reward_min":200/)
  expect(sent().at(-1)).not.toMatch(/"cat"/)
})
