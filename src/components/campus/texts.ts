/*
 * Registers the words of the campus bar and cards as Chinese and English pairs. The bar looks its
 * names up by page key, so a key renamed here must change there too.
 */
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
  campusParts: {
    activities: ['校园活动', 'On campus'],
    tasks: ['品牌任务', 'Brand tasks'],
    benefits: ['品牌权益', 'Benefits'],
    left: ['还剩 {n} 份', '{n} left'],
    gone: ['已领完', 'All gone'],
    soon: ['{day} 开始', 'From {day}'],
    waiting: ['等你去取', 'Pick it up'],
    claimed: ['已领取', 'Collected'],
    todo: ['去完成 ↗', 'Do it ↗'],
    claim: ['立即领取 ↗', 'Collect ↗'],
  },
})
