import { defineTexts } from '@/utils/i18n'

/** What the pages behind printed codes say alike. */
defineTexts({
  scanPage: {
    unread: ['这个码读不出来', "This code can't be read"],
    unreadNote: ['走近一点再扫一次，或请店员看看', 'Scan it once more from nearby, or ask the staff'],
    goHome: ['去首页', 'Go to the home page'],
    reload: ['重新加载', 'Load again'],
    badCode: ['参数错误', 'This code is incomplete'],
    loadFailed: ['加载失败', 'Failed to load'],
    networkRetry: ['网络异常，请稍后重试', 'No connection. Please try again later'],
    network: ['网络异常', 'No connection'],
    checkedIn: ['签到成功', "You're checked in"],
    checkInReward: ['获得 {n} 金蛋奖励', 'You get {n} gold {n:egg|eggs}'],
    checkInFailed: ['签到失败', 'Not checked in'],
    checkingIn: ['签到中...', 'Checking in...'],
    checkInLogin: ['请先登录后再签到', 'Please log in to check in'],
    checkInDone: ['今天已经签到过了', "You've checked in today"],
  },
})
