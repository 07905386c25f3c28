import { defineTexts } from '@/utils/i18n'

defineTexts({
  /** Where an order stands, on every page that shows one. */
  orderState: {
    unpaid: ['待付款', 'To pay'],
    paid: ['待发货', 'Being packed'],
    /** Of what no parcel brings. */
    online: ['已付款', 'Paid'],
    toUse: ['待使用', 'To use'],
    toFetch: ['待取货', 'Ready to pick up'],
    shipped: ['待收货', 'Shipped'],
    completed: ['已完成', 'Done'],
    cancelled: ['已取消', 'Cancelled'],
    refunding: ['退款中', 'Refund in progress'],
    refunded: ['已退款', 'Refunded'],
    unknown: ['状态未知', 'Unknown'],
    /** The tab for what is on its way and what waits in a shop. */
    toReceive: ['待收货/使用', 'To receive'],
  },
})
