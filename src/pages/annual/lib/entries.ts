/*
 * Offers the yearly report as one entry of the menu.
 */
import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'year', icon: 'chart', title: ['年度报告', 'My year'], link: '/pages/annual/index', group: 'out', tile: 70 }],
})
