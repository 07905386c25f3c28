import { defineTexts } from '@/utils/i18n'

/** What each search offers before anything is typed. */
defineTexts({
  exchangeSearchPage: {
    hotSearchTitle: ['热门搜索', 'Hot Searches'],
    hotTasksTitle: ['热门任务', 'Hot Tasks'],
    hotProductsTitle: ['热门兑换', 'Hot Exchanges'],
    typeTask: ['任务', 'Task'],
    typeProduct: ['商品', 'Product'],
    platformTask: ['平台任务', 'Platform Task'],
    doTask: ['去做任务', 'Go do task'],
    soldCount: ['已兑换 {n} 件', '{n} exchanged'],
    rewardPointsShort: ['{n} 金蛋', '{n} Gold Egg'],
    rewardCashShort: ['¥{n}', '¥{n}'],
  },
})
