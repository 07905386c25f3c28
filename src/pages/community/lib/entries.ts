import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [
    {
      key: 'moderation',
      icon: 'shield',
      title: ['内容审核', 'Moderation'],
      link: '/pages/community/review/index',
      row: 30,
      only: 'moderator',
    },
  ],
})
