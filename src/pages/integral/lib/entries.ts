/*
 * Declares two menu entries of the group `earning`, each with a Chinese and an English title, an
 * icon and the page it links to.
 */
import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [
    {
      key: 'rental',
      icon: 'hourglass',
      title: ['金蛋租物', 'Rent with gold eggs'],
      link: '/pages/integral/integral-rental/index',
      group: 'earning',
      tile: 30,
    },
    {
      key: 'recycle',
      icon: 'loop',
      title: ['旧物换金蛋', 'Trade in old devices'],
      link: '/pages/integral/integral-recycle/index',
      group: 'earning',
      tile: 20,
    },
  ],
})
