import { defineTexts } from '@/utils/i18n'

/** The page that shows how a chat about a trial looks. */
defineTexts({
  chatDialogPage: {
    example: ['这是一个例子，你写的话不会发出去', 'This is an example. What you write is not sent'],
    online: ['在线', 'Online'],
    offline: ['离线', 'Offline'],
    close: ['关闭', 'Close'],
    me: ['我', 'Me'],
    inputPlaceholder: ['说点什么', 'Say something'],
    send: ['发送', 'Send'],
    shareTitle: ['试用前先聊聊', 'Ask before you try'],
    sharePromo: ['好物免费试，有问题随时问', 'Try things for free, and ask whatever you like'],
    shareNote: ['Pembrik 试用', 'Pembrik trials'],
  },
})
