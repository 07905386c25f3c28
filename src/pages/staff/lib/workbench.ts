/** The pages of the staff, as their menus name and order them. */
import { type TextKey, type KeyPart, type TextKeys } from '@/utils/i18n'
import { hasOwn } from '@/utils/fields'
import type { PagePath } from '@/utils/navigation'
import { mayOpen } from '@/subjects/brands/staff-rights'

export interface StaffEntry {
  /** Names its texts under `staffOperationsPage`, too. */
  id: TextKeys['staffOperationsPage']
  icon: string
  path: PagePath
}

const entry = (id: StaffEntry['id'], icon: string, path: PagePath): StaffEntry => ({ id, icon, path })

export const QUICK = [
  entry('verify', 'scan', '/pages/staff/verify'),
  entry('dining', 'receipt', '/pages/staff/dining-orders'),
  entry('queue', 'megaphone', '/pages/staff/queue'),
]
export const FLOOR = [
  entry('reservations', 'calendar', '/pages/staff/reservations'),
  entry('tables', 'armchair', '/pages/staff/tables'),
  entry('members', 'person', '/pages/staff/members'),
]
export const OFFICE = [
  entry('reports', 'chart', '/pages/staff/reports'),
  entry('menu', 'bowl', '/pages/staff/menu'),
  entry('stores', 'shop', '/pages/staff/stores'),
  entry('combos', 'package', '/pages/staff/combos'),
  entry('dashboard', 'trend-up', '/pages/staff/dashboard'),
]

export const openTo = (permissions: string[], entries: StaffEntry[]): StaffEntry[] =>
  entries.filter(({ path }) => mayOpen(permissions, path))

const ROLES: Record<string, KeyPart<'staffShared', 'role'>> = {
  owner: 'Owner',
  admin: 'Admin',
  manager: 'Manager',
  staff: 'Staff',
  analyst: 'Analyst',
}
/** The key of the role's name; of one that nobody knows here, "member of the team". */
export const roleKey = (role: string): TextKey => `staffShared.role${hasOwn(ROLES, role) ? ROLES[role]! : 'Other'}`
