import { defineTexts } from '@/utils/i18n'

defineTexts({
  distributionProductsPage: {
    searchPlaceholder: ['搜索商品', 'Search goods'],
    catAll: ['全部', 'All'],
    catBeauty: ['美妆', 'Beauty'],
    catDigital: ['数码', 'Electronics'],
    catFood: ['美食', 'Food'],
    catHome: ['家居', 'Home'],
    catClothing: ['服饰', 'Clothing'],
    catBaby: ['母婴', 'Children'],
    catSports: ['运动', 'Sports'],
    sortDefault: ['综合', 'Best match'],
    sortSales: ['销量', 'Sales'],
    commission: ['佣金', 'Commission'],
    sortPrice: ['价格', 'Price'],
    promoted: ['推广中', 'Promoted'],
    promoteNow: ['去推广', 'Promote'],
    notNow: ['先不推', 'Not now'],
    promoteConfirmTitle: ['推广这件商品？', 'Promote this?'],
    promoteConfirmContent: [
      '把「{name}」分享给朋友。你邀请来的朋友买了，你就有佣金。',
      'Share "{name}" with friends. You earn when friends you invited buy it.',
    ],
    promoteSuccess: ['已加入推广', 'Promoted'],
    emptyNoProducts: ['没有找到商品', 'No goods found'],
    emptySwitchCategory: ['换个分类看看', 'Try another category'],
    shareCardTitle: ['好东西，分享给你', 'Good things to share'],
    shareCardPromo: ['{n} 件好物', '{n} good {n:thing|things}'],
    shareCardNote: ['我推荐了 {n} 件', 'I recommend {n}'],
  },
})
