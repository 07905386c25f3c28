/*
 * Declares the campus entry of the menu and ties its home page to 'student'.
 */
import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'campus', icon: 'graduation', title: ['我的校园', 'My campus'], link: '/pages/campus/home', group: 'out', tile: 60 }],
  push: { '/pages/campus/home': 'student' },
})
