/*
 * Registers the distribution page: its tile in the earning group of the menu, and its path for
 * pushes.
 */
import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [
    {
      key: 'distribution',
      icon: 'megaphone',
      title: ['分销中心', 'Distribution'],
      link: '/pages/distribution/index',
      group: 'earning',
      tile: 60,
    },
  ],
  push: {
    '/pages/distribution/index': 'distribution',
  },
})
