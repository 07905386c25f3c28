/** Who works for a brand, and what this person may see there. The server decides; pages only show or hide what leads there. */
import type { StaffBrandProfile } from '@/api/modules/staff'

export interface BrandStaff {
  isStaff: boolean
  role: string
  name: string
  permissions: string[]
}

export const readStaff = ({ is_staff, staff, role, permissions }: StaffBrandProfile): BrandStaff => ({
  isStaff: !!is_staff,
  role: staff?.role || role || '',
  name: staff?.name ?? '',
  permissions: Array.isArray(permissions) ? permissions.map(String) : [],
})

/** "*" grants everything; all others are compared whole. */
export const hasStaffPermission = (permissions: string[], permission: string): boolean =>
  permissions.includes('*') || permissions.includes(permission)
