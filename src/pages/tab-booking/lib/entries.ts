import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'bookings', icon: 'calendar', title: ['预约排队', 'Bookings'], link: '/pages/tab-booking/index', group: 'out', tile: 10 }],
})
