import { defineTexts } from '@/utils/i18n'

defineTexts({
  staffShared: {
    loading: ['正在加载…', 'Loading…'],
    pageFailed: ['页面打开失败', "The page didn't open"],
    allStores: ['全部门店', 'All stores'],
    chooseStore: ['选择门店', 'Choose a store'],
    storeNumber: ['门店#{id}', 'Store #{id}'],
    barred: ['这里归别的同事管', 'Others look after this'],
    barredNote: ['岗位在店铺的后台设置，后台不在这个应用里', "Jobs are set in the shop's back office, which isn't part of this app"],
    roleOwner: ['品牌老板', 'Owner'],
    roleAdmin: ['品牌管理员', 'Administrator'],
    roleManager: ['店长', 'Store manager'],
    roleStaff: ['店员', 'Staff'],
    roleAnalyst: ['数据分析员', 'Analyst'],
    roleOther: ['品牌成员', 'Team member'],
  },
})
