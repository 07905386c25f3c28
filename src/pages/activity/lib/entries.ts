import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [
    {
      key: 'registrations',
      icon: 'ticket',
      title: ['我的报名', 'Events'],
      link: '/pages/activity/my-registrations',
      group: 'out',
      tile: 15,
    },
  ],
  push: {
    '/pages/activity/index': 'activity activity_',
  },
})
