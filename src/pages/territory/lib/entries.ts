/*
 * Declares the single menu entry that opens the territory map.
 */
import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'territory', icon: 'run', title: ['运动地图', 'My ground'], link: '/pages/territory/map', group: 'out', tile: 40 }],
})
