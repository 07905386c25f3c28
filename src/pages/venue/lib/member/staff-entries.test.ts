import { expect, it } from 'vitest'
import { staffEntries } from './staff-entries'

it.each([
  ['', ['staff.verify', 'staff.queue'], ['staffOperations', 'staffVerify', 'staffQueue', 'staffWorkbench']],
  ['', ['staff.reconcile.view'], ['staffOperations', 'staffReports', 'staffWorkbench']],
  ['manager', [], ['staffOperations', 'staffOrders', 'staffDashboard', 'staffWorkbench']],
])('shows a %s with %j what they may open', (role, permissions, keys) => {
  expect(staffEntries({ isStaff: true, role, name: '', permissions }).map(({ key }) => key)).toEqual(keys)
})
it('shows the owner all of it, and others nothing', () => {
  const staff = { role: 'owner', name: '', permissions: ['*'] }
  expect([true, false].map((isStaff) => staffEntries({ ...staff, isStaff }).length)).toEqual([14, 0])
})
