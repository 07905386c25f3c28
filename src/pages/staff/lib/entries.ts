/*
 * Adds the staff workbench to the menu, marked for staff.
 */
import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'staff', icon: 'scan', title: ['店员工作台', 'Staff workbench'], link: '/pages/staff/index', row: 20, only: 'staff' }],
})
