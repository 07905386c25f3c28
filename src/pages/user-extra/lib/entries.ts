/*
 * Gives the menu one entry, which opens the member centre.
 */
import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'membership', icon: 'vip', title: ['会员中心', 'Membership'], link: '/pages/user-extra/member/index', row: 50 }],
})
