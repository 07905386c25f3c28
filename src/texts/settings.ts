import { defineTexts } from '@/utils/i18n'

defineTexts({
  settings: {
    account: ['账号', 'Account'],
    editProfile: ['个人资料', 'Profile'],
    changePassword: ['修改密码', 'Change password'],
    myAddress: ['收货地址', 'Shipping Addresses'],
    realnameAuth: ['实名认证', 'Real-name check'],
    authApproved: ['已认证', 'Verified'],
    authPending: ['审核中', 'In review'],
    authNone: ['未认证', 'Not verified'],
    security: ['隐私与语言', 'Privacy and language'],
    privacy: ['隐私设置', 'Privacy'],
    language: ['语言', 'Language'],
    personalization: ['个性化', 'Personalization'],
    personalizationConfig: ['外观与偏好', 'Appearance and preferences'],
    system: ['系统', 'System'],
    clearCache: ['清除缓存', 'Clear cache'],
    cacheClearTitle: ['清除缓存', 'Clear the cache?'],
    cacheClearContent: [
      '将清除 {n} 项缓存，手机里的游戏进度和草稿也会删掉。外观和隐私设置回到默认，不会退出登录',
      '{n} cached entries will be removed, with your progress in games and your drafts. Look and privacy go back to default. You stay logged in.',
    ],
    confirmClear: ['清除', 'Clear'],
    cacheCleared: ['缓存已清除', 'Cache cleared'],
    noCache: ['没有可清除的缓存', 'The cache is empty'],
    clearFailed: ['没能清除，请重试', 'Not cleared, please try again'],
    aboutUs: ['关于我们', 'About us'],
    logout: ['退出登录', 'Log out'],
    logoutConfirm: ['退出后，金蛋和记录都会保留', 'Your gold eggs and records are kept.'],
    loggedOut: ['已退出登录', 'Logged out'],
  },
  settingsSystem: {
    logoutConfirm: ['退出后，金蛋和记录都会保留。要退出吗？', 'Your gold eggs and records are kept. Log out?'],
  },
})
