import { defineTexts } from '@/utils/i18n'

/** Titles of the tab pages, which are also the labels of the tab bar, and of the settings pages. */
defineTexts({
  nav: {
    home: ['首页', 'Home'],
    task: ['任务', 'Tasks'],
    exchange: ['兑换', 'Exchange'],
    community: ['社区', 'Community'],
    user: ['我的', 'Me'],
    settings: ['设置', 'Settings'],
    settingsSystem: ['系统设置', 'System settings'],
    personalization: ['个性化', 'Personalization'],
  },
})
