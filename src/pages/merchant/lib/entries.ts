import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [
    {
      key: 'merchant',
      icon: 'briefcase',
      title: ['商家工作台', 'Merchant workbench'],
      link: '/pages/merchant/index',
      row: 10,
      only: 'merchant',
    },
  ],
})
