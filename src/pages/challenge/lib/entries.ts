/*
 * Adds the list of challenges to the menu as one tile.
 */
import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'challenges', icon: 'trophy', title: ['运动挑战', 'Challenges'], link: '/pages/challenge/list', group: 'out', tile: 50 }],
})
