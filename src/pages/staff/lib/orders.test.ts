import { expect, it } from 'vitest'
import { FLOOR, OFFICE, openTo, QUICK } from './workbench'
import { placedAt } from './useDiningOrders'
import { barsOf } from './useStaffReport'

it.each([
  [['*'], 11],
  [['staff.dashboard.store'], 1],
  // Names are compared whole.
  [['staff.menu', 'staff'], 0],
])('opens to %j as many pages as they allow', (permissions, count) =>
  expect(openTo(permissions, [...QUICK, ...FLOOR, ...OFFICE])).toHaveLength(count),
)

it.each([
  [
    [50, 200],
    ['50', '200'],
    [25, 100],
  ],
  [
    [0, 0],
    ['0', '0'],
    [6, 6],
  ],
  [
    [1.4, 99.6],
    ['1', '100'],
    [6, 100],
  ],
])('draws days of %j yuan', (amounts, figures, heights) => {
  const bars = barsOf(amounts.map((sales_amount, day) => ({ date: `${day}`, label: '', sales_amount })))
  expect([bars.map(({ figure }) => figure), bars.map(({ height }) => height)]).toEqual([figures, heights])
})

it('keeps a time that is none as it came', () => expect(placedAt('刚刚')).toBe('刚刚'))
