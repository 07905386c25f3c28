import { defineTexts } from '@/utils/i18n'

defineTexts({
  aiCustomerServicePage: {
    brandFallbackName: ['品牌客服', 'Customer service'],
    withPeople: ['马上回答，答不上的转给店里的人', 'Answers at once, or asks the shop'],
    deskOnly: ['自动回答', 'Answers by itself'],
    human: ['人工客服', 'Talk to a person'],
    humanLinkCopied: ['人工客服的联系方式已复制', 'Copied. This way you reach a person'],

    welcomeTitle: ['你好，想问点什么？', 'Hello! What would you like to know?'],
    welcomeDesc: ['营业时间、价格、库存和你的订单，都可以直接问。', 'Ask about hours, prices, stock or your orders.'],
    campusTitle: ['你好，我是Tessmoor的金牌智能客服', "Hello! I'm the service assistant of Tessmoor"],
    campusDesc: [
      'Tessmoor专注高校学生群体的品牌营销方案，这里您可以了解到我们做过的往期品牌校园活动，也可咨询校园营销活动的相关问题，都可以问我哦～',
      'Tessmoor brings brands to students. Ask me about our campus events so far, or about one of your own.',
    ],
    loginTitle: ['登录后就能和客服对话', 'Log in to talk to the shop'],
    loginDesc: ['问过的和答过的都会留着。', 'What was asked and answered stays here.'],
    login: ['登录', 'Log in'],
    loginFirst: ['请先登录', 'Log in first'],
    loginNeeded: ['与品牌客服对话需要登录后才能使用', 'You need to be logged in to talk to the shop'],
    toLogin: ['去登录', 'Log in'],
    notNow: ['再逛逛', 'Not now'],
    loginFailed: ['登录页打开失败，请稍后重试', "The login page didn't open. Try again later"],

    loadFailed: ['没有连上，连上后会自动继续', "No connection. This goes on once it's back"],
    inputHint: ['问问客服', 'Ask the shop'],
    pendingReply: ['店里的人看到后会回复你，回复会留在这里。', 'The shop will answer when they see this. You will find it here.'],
    processingReply: ['收到了，正在处理。', 'Got it. This is being looked at.'],
    errorReply: ['没有发出去，点红色标记再发一次', 'Not sent. Tap the red mark to try again'],

    plusPanel: ['更多', 'More'],
    sendTicket: ['发优惠券', 'Coupon'],
    sendActivity: ['发活动', 'Activity'],
    sendTrial: ['发试用', 'Trial'],
    sendTask: ['发任务', 'Task'],
    sendExchange: ['发订单', 'Order'],

    cardProduct: ['商品', 'Product'],
    cardTypeProduct: ['商品', 'Product'],
    cardTypeCoupon: ['优惠券', 'Coupon'],
    cardTypeActivity: ['活动', 'Activity'],
    cardTypeTrial: ['试用', 'Trial'],
    cardTypeTask: ['任务', 'Task'],
    cardTypeExchange: ['兑换订单', 'Order'],
    cardTypeOther: ['链接', 'Link'],
    yuan: ['{n} 元', '¥{n}'],
    metres: ['直线距离约 {n} 米', 'About {n} m away'],
    kilometres: ['直线距离约 {n} 公里', 'About {n} km away'],
    rpOpened: ['已领取', 'Opened'],
    rpExpired: ['已过期', 'Expired'],
    rpClaim: ['点开领取', 'Open it'],

    shareCardTitle: ['有问题，直接问店家', 'Ask the shop itself'],
    shareCardPromo: ['价格、库存、几点开门', 'Prices, stock, opening hours'],
    shareCardNote: ['有什么想问的，说一声就好', 'Whatever you would like to know'],
  },
})
