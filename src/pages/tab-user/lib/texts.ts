import { defineTexts } from '@/utils/i18n'

defineTexts({
  userTab: {
    guest: ['还没有登录', 'Not logged in'],
    guestNote: ['登录后，金蛋都记在你名下', 'Log in to keep your gold eggs'],
    myEggs: ['我的金蛋', 'My gold eggs'],
    logOut: ['退出登录', 'Log out'],
    logOutAsk: ['退出登录？', 'Log out?'],
    logOutNote: ['金蛋和记录都还在，下次登录就能看到。', 'Your gold eggs stay yours and wait for your next visit.'],
    leave: ['退出', 'Log out'],
    stay: ['留下', 'Stay'],
  },
})
