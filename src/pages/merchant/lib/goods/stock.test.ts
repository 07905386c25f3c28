import { expect, it } from 'vitest'
import { FILTERS, levelOf, shareOf } from './stock'

it.each([
  [0, 10, 'stockShort', 0, ['all', 'out']],
  [10, 10, 'warningStock', 50, ['all', 'warning']],
  [5, 10, 'warningStock', 25, ['all', 'warning']],
  [20, 10, 'stockFull', 100, ['all', 'normal']],
  [5, 0, 'stockFull', 100, ['all', 'normal']],
  [-1, 10, 'warningStock', 0, ['all']],
])('%i pieces with a warning at %i', (stock, low_stock_alert, label, share, lists) => {
  const product = { stock, low_stock_alert }
  expect(levelOf(product).label).toBe(label)
  expect(shareOf(product)).toBe(share)
  expect(FILTERS.filter(({ holds }) => holds(product)).map(({ id }) => id)).toEqual(lists)
})
