/** The pages of the staff, and who sees the way there. One of the `permissions` is enough. */
import { hasOwn } from '@/utils/fields'
import type { PagePath } from '@/utils/navigation'
import { hasStaffPermission } from '@/utils/staff-rights'

export interface StaffEntry {
  /** Names its texts under `staffOperationsPage`, too. */
  id: string
  icon: string
  path: PagePath
  permissions: string[]
}

const entry = (id: string, icon: string, path: PagePath, ...permissions: string[]): StaffEntry => ({ id, icon, path, permissions })

export const QUICK = [
  entry('verify', 'scan', '/pages/staff/verify', 'staff.verify'),
  entry('dining', 'receipt', '/pages/staff/dining-orders', 'staff.dining_orders.view'),
  entry('queue', 'megaphone', '/pages/staff/queue', 'staff.queue'),
]
export const FLOOR = [
  entry('reservations', 'calendar', '/pages/staff/reservations', 'staff.reservations.view'),
  entry('tables', 'armchair', '/pages/staff/tables', 'staff.tables.view'),
  entry('members', 'person', '/pages/staff/members', 'staff.member.view'),
]
export const OFFICE = [
  entry('reports', 'chart', '/pages/staff/reports', 'staff.reports.daily', 'staff.reconcile.view'),
  entry('menu', 'bowl', '/pages/staff/menu', 'staff.menu.view'),
  entry('stores', 'shop', '/pages/staff/stores', 'staff.stores.view'),
  entry('combos', 'package', '/pages/staff/combos', 'staff.combos.view'),
  entry('dashboard', 'trend-up', '/pages/staff/dashboard', 'staff.dashboard.brand', 'staff.dashboard.store'),
]

export const openTo = (permissions: string[], entries: StaffEntry[]): StaffEntry[] =>
  entries.filter((one) => one.permissions.some((permission) => hasStaffPermission(permissions, permission)))

const ROLES: Record<string, string> = { owner: 'Owner', admin: 'Admin', manager: 'Manager', staff: 'Staff', analyst: 'Analyst' }
/** The key of the role's name; of one that nobody knows here, "member of the team". */
export const roleKey = (role: string): string => `staffShared.role${hasOwn(ROLES, role) ? ROLES[role] : 'Other'}`
