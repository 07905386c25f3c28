import { defineEntries } from '@/utils/entries'

export default defineEntries({
  menu: [{ key: 'gifts', icon: 'gift', title: ['我的礼物', 'My gifts'], link: '/pages/exchange/gift/list', group: 'mine', tile: 60 }],
  push: {
    '/pages/exchange/coupon/my-coupons': 'coupon_',
  },
})
