import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'sessions', icon: 'timer', title: ['场地订单', 'Sessions'], link: '/pages/venue/orders', group: 'out', tile: 20 }],
})
