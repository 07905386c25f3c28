import { defineTexts } from '@/utils/i18n'

/** A conversation with a member or a brand. */
defineTexts({
  chatPage: {
    brand: ['商家', 'Shop'],
    me: ['我', 'Me'],
    otherParty: ['对方', 'They'],
    yesterdayAt: ['昨天 {time}', 'Yesterday {time}'],
    read: ['已读', 'Read'],
    older: ['看更早的消息', 'Earlier messages'],
    news: ['有新消息', 'New messages'],
    none: ['还没有说过话，打个招呼吧', 'Nothing said yet. Say hello'],
    wordsGone: ['这条消息已随账号删除', 'Gone with the account that wrote it'],
    guestNote: ['登录后就能和大家聊天', 'Log in to chat'],

    paramError: ['不知道要和谁聊，从 TA 的主页点进来试试', 'Nobody to chat with. Open the chat from their page'],
    brandChatClosed: ['这里暂时不能私信', 'No private messages here yet'],
    userPermissionHint: ['现在还不能给 TA 发消息', "You can't write to them yet"],
    follow: ['关注', 'Follow'],
    unblock: ['解除屏蔽', 'Unblock'],
    sendFailed: ['没有发出去，点红色标记再发一次', 'Not sent. Tap the red mark to try again'],
    discard: ['删掉这条没发出去的消息？', 'Delete this unsent message?'],
    discardYes: ['删除', 'Delete'],
    discardNo: ['留着', 'Keep'],

    packetLevel: ['升到{level}就能发金蛋红包', 'Reach {level} to send red packets'],
    packetFor: ['发给{name}', 'For {name}'],
    packetAmount: ['放几枚金蛋', 'How many gold eggs'],
    packetAvailable: ['还能发 {n} 枚', '{n} gold eggs left to give'],
    packetWish: ['祝福', 'Wish'],
    packetReturns: ['{n} 小时没有领取，金蛋会退回给你', 'If nobody opens it within {n} hours, the eggs come back'],
    packetSend: ['塞进红包', 'Send red packet'],
    amountRequired: ['先填放几枚金蛋', 'Enter how many gold eggs'],
    insufficientPoints: ['金蛋不够', 'Not enough gold eggs'],
    claimed: ['领到 {n} 枚金蛋', '{n} gold eggs are yours'],
    statusClaimed: ['已领取', 'Opened'],
    statusExpired: ['已过期', 'Expired'],
    statusAwaitClaim: ['等待领取', 'Waiting'],
    statusClickClaim: ['点开领取', 'Open it'],

    linkTitle: ['发一个链接', 'Send a link'],
    linkAddress: ['网址', 'Address'],
    linkName: ['标题', 'Title'],
    linkNote: ['说明', 'Note'],
    optional: ['可以不填', 'Optional'],
  },
})
