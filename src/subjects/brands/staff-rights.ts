/** Who works for a brand, and what this person may see there. The server decides; pages only show or hide what leads there. */
import type { StaffBrandProfile } from '@/api/modules/staff'
import { flagIn } from '@/utils/fields'
import type { PagePath } from '@/utils/navigation'

export interface BrandStaff {
  isStaff: boolean
  role: string
  name: string
  permissions: string[]
}

export const readStaff = ({ is_staff, staff, role, permissions }: StaffBrandProfile): BrandStaff => ({
  isStaff: flagIn({ is_staff }, 'is_staff'),
  role: staff?.role || role || '',
  name: staff?.name ?? '',
  permissions: Array.isArray(permissions) ? permissions.map(String) : [],
})

/** "*" grants everything; all others are compared whole. */
export const hasStaffPermission = (permissions: string[], permission: string): boolean =>
  permissions.includes('*') || permissions.includes(permission)

/** What leads to the pages of the staff; one of them is enough. Pages that aren't named are open to everybody who works there. */
const OPENS: Record<PagePath, string[]> = {
  '/pages/staff/verify': ['staff.verify'],
  '/pages/staff/dining-orders': ['staff.dining_orders.view'],
  '/pages/staff/queue': ['staff.queue'],
  '/pages/staff/reservations': ['staff.reservations.view'],
  '/pages/staff/tables': ['staff.tables.view'],
  '/pages/staff/members': ['staff.member.view'],
  '/pages/staff/reports': ['staff.reports.daily', 'staff.reconcile.view'],
  '/pages/staff/menu': ['staff.menu.view'],
  '/pages/staff/stores': ['staff.stores.view'],
  '/pages/staff/combos': ['staff.combos.view'],
  '/pages/staff/dashboard': ['staff.dashboard.brand', 'staff.dashboard.store'],
}
export const mayOpen = (permissions: string[], path: PagePath): boolean =>
  !OPENS[path] || OPENS[path].some((permission) => hasStaffPermission(permissions, permission))
