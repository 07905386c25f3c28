import { defineTexts } from '@/utils/i18n'

defineTexts({
  campusNav: {
    home: ['首页', 'Home'],
    brands: ['品牌', 'Brands'],
    cases: ['案例', 'Cases'],
    benefits: ['权益', 'Benefits'],
    tasks: ['任务', 'Tasks'],
    exchange: ['兑换', 'Exchange'],
    me: ['我的', 'Me'],
    menu: ['菜单', 'Menu'],
  },
})
