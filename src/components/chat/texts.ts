import { defineTexts } from '@/utils/i18n'

/** Bubbles, cards and red packets, wherever people write to each other. */
defineTexts({
  chatPage: {
    typeRedPacket: ['金蛋红包', 'Red packet'],
    typeCoupon: ['优惠券', 'Coupon'],
    typeTrial: ['试用', 'Trial'],
    typeGoods: ['商品', 'Product'],
    typeExchange: ['兑换', 'Exchange'],
    typeActivity: ['活动', 'Activity'],
    typeTask: ['任务', 'Task'],
    typeLink: ['链接', 'Link'],

    inputPlaceholder: ['说点什么', 'Say something'],
    send: ['发送', 'Send'],
    emoji: ['表情', 'Emoji'],
    more: ['更多', 'More'],
    emptyShare: ['这里还没有可以发的', 'Nothing to send here yet'],
    percentOff: ['打 {n} 折', '{p}% off'],
    freeThing: ['免费券', 'One for free'],
    trial_pending: ['待审核', 'Waiting for review'],
    trial_approved: ['已批准', 'Approved'],
    trial_rejected: ['已拒绝', 'Rejected'],
    trial_completed: ['已完成', 'Completed'],
    trial_reviewed: ['已评价', 'Reviewed'],
    cardGone: ['已经不在了', 'No longer here'],
    sendAgain: ['没有发出去，点这里再发一次', 'Not sent. Tap to send it again'],
    isCreator: ['达人', 'Creator'],
    rpGreeting: ['恭喜发财，大吉大利', 'Good luck and good fortune'],
  },
})
