import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'trips', icon: 'walk', title: ['我的行程', 'My trips'], link: '/pages/citywalk/trip-plans', group: 'out', tile: 20 }],
})
