import { defineTexts } from '@/utils/i18n'

defineTexts({
  navPages: { pages__venue__brand__products: ['品牌好物', 'Goods'] },
  venueBrandPage: {
    sortComprehensive: ['综合', 'Picks'],
    sortNewest: ['最新', 'New'],
    sortPrice: ['价格', 'Price'],
    badgeHot: ['热门', 'Hot'],
    badgeNew: ['新品', 'New'],
    badgeRecommend: ['推荐', 'Pick'],
    redeemedCount: ['已换 {n} 件', '{n} exchanged'],
  },
  brandProductsPage: {
    totalLabel: ['{n} 件好物', '{n} {n:thing|things} for gold eggs'],
    allLoaded: ['都在这里了', 'That is all'],
    emptyTitle: ['还没有上架好物', 'Nothing to exchange yet'],
    emptyDesc: ['过几天再来看看', 'Come back in a few days'],
    layouts: { grid: ['大图', 'Grid'], list: ['列表', 'List'] },
  },
})
