/** The ways of a brand's staff into their own pages. */
import type { TextKeys } from '@/utils/i18n'
import { canOpen, type PagePath } from '@/utils/navigation'
import { hasStaffPermission, mayOpen, type BrandStaff } from '@/subjects/brands/staff-rights'

const ELEVATED = ['owner', 'admin', 'manager']
const isElevated = ({ role }: BrandStaff) => ELEVATED.includes(role)

export interface StaffEntry {
  key: TextKeys['brandProfilePage']
  icon: string
  /** Of the tile, from and to. */
  colours: [string, string]
  path: PagePath
}

/** Whoever may open a page sees the way there, unless it says otherwise. */
const ENTRIES: [...Parameters<typeof entry>, isShown?: (staff: BrandStaff) => boolean][] = [
  ['staffOperations', 'staff-filled', '#5b7cfa', '#3f5bd8', '/pages/staff/operations'],
  ['staffVerify', 'checkmarkempty', '#2fb58a', '#1d8a67', '/pages/staff/verify'],
  ['staffQueue', 'staff-filled', '#f2a33c', '#d07f14', '/pages/staff/queue'],
  ['staffDiningOrders', 'shop-filled', '#ef7d57', '#cf5630', '/pages/staff/dining-orders'],
  ['staffReservations', 'calendar-filled', '#7a6ff0', '#574bc9', '/pages/staff/reservations'],
  ['staffTables', 'list', '#3aa6c9', '#1f7f9f', '/pages/staff/tables'],
  ['staffMembers', 'staff-filled', '#d9679b', '#b24475', '/pages/staff/members'],
  ['staffReports', 'bars', '#5f8f96', '#42696f', '/pages/staff/reports'],
  ['staffMenu', 'shop-filled', '#e0893f', '#b86620', '/pages/staff/menu'],
  ['staffStores', 'shop', '#4f9d5d', '#34763f', '/pages/staff/stores'],
  ['staffCombos', 'gift-filled', '#e06464', '#b94040', '/pages/staff/combos'],
  [
    'staffOrders',
    'cart-filled',
    '#4f7fc4',
    '#335f9f',
    '/pages/venue/brand/orders',
    (staff) => hasStaffPermission(staff.permissions, '*') || isElevated(staff),
  ],
  ['staffDashboard', 'medal-filled', '#c29a3a', '#96731c', '/pages/staff/dashboard', isElevated],
  ['staffWorkbench', 'person-filled', '#6b7480', '#4a525c', '/pages/staff/index'],
]

function entry(key: StaffEntry['key'], icon: string, from: string, to: string, path: string): StaffEntry {
  return { key, icon, colours: [from, to], path: path as PagePath }
}

/** What this person may do there, in the order of the list. */
export const staffEntries = (staff: BrandStaff): StaffEntry[] =>
  staff.isStaff
    ? ENTRIES.filter(([, , , , path, isShown]) => (isShown ? isShown(staff) : mayOpen(staff.permissions, path as PagePath))).map(
        ([key, icon, from, to, path]) => entry(key, icon, from, to, path),
      )
    : []

export const openEntries = (staff: BrandStaff) => staffEntries(staff).filter(({ path }) => canOpen(path))
