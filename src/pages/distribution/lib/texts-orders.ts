import { defineTexts } from '@/utils/i18n'

defineTexts({
  distributionOrdersPage: {
    statusPendingPay: ['待付款', 'To pay'],
    statusPendingShip: ['待发货', 'To send'],
    statusPendingReceive: ['待收货', 'On its way'],
    statusCompleted: ['已完成', 'Completed'],
    statusCancelled: ['已取消', 'Cancelled'],
    pending: ['待结算', 'Pending'],
    settled: ['已结算', 'Settled'],
    expired: ['已失效', 'Lost'],
    buyer: ['{name} 买的', 'Bought by {name}'],
    commission: ['佣金', 'Commission'],
    lost: ['没有佣金', 'No commission'],
    empty: ['还没有推广订单', 'No orders yet'],
    emptyStatus: ['没有这样的订单', 'No such orders'],
    emptyNote: ['朋友买了东西，就会出现在这里', 'What your friends buy shows here'],
    toGoods: ['去推广商品', 'Find goods'],
    shareTitle: ['朋友买东西，我有佣金', 'Friends buy, I earn'],
    sharePromo: ['已有 {n} 笔推广订单', '{n} {n:order|orders} so far'],
    shareNote: ['{n} 笔还在路上', '{n} {n:order|orders} on the way'],
    shareNoteEmpty: ['一起来分享好东西', 'Share good things with friends'],
  },
})
