import { defineTexts } from '@/utils/i18n'

defineTexts({
  brandOrdersPage: {
    brand: ['品牌订单', 'Brand orders'],
    sub: ['我在这里的订单', 'My orders here'],
    needLogin: ['登录后看你在这里的订单', 'Log in to see your orders here'],
    empty: ['这里还没有订单', 'No orders here'],
  },
  brandIntegralPage: {
    balance: ['我的金蛋', 'My gold eggs'],
    brandLine: ['品牌：{name}', 'Brand: {name}'],
    other: ['其他', 'Other'],
    balanceAfter: ['余 {n}', '{n} left'],
    needLogin: ['登录后看你和这个品牌的金蛋往来', 'Log in to see the eggs you got and spent here'],
    empty: ['和这个品牌还没有金蛋往来', 'No eggs came or went here yet'],
    emptyNote: ['做任务、兑换好物都会记在这里', 'Tasks and exchanges are noted here'],
    shareTitle: ['品牌金蛋明细', 'Eggs at this brand'],
  },
})
