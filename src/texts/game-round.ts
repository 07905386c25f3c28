import { defineTexts } from '@/utils/i18n'

/** What every game says around its rounds: why one cannot begin, and what it earned. */
defineTexts({
  gameRound: {
    timeout: ['请求超时，请稍后再试', 'That took too long. Please try again later'],
    noSession: ['缺少服务端对局，请从游戏大厅或任务入口进入', 'The round is not open. Please start it from the game hall or a task'],
    refused: ['这局没有算上', 'This round was not counted'],
    lateEggs: ['之前玩的也到账了：{n} 金蛋', '{n} gold {n:egg|eggs} from earlier rounds'],
    loginFirst: ['请先登录', 'Please log in first'],
    loginNote: ['登录后即可开始游戏', 'Log in to start playing'],
    toLogin: ['去登录', 'Log in'],
    later: ['再逛逛', 'Not now'],
    noLogin: ['登录页打开失败，请稍后重试', 'The login page did not open. Try again later'],
    cannotStart: ['暂无法开始', "Can't start right now"],
    cannotStartNote: ['暂时无法开始游戏，请稍后再试', "The game can't start right now. Please try again later"],
    toLevels: ['去升级', 'Level up'],
    noLevels: ['成长中心暂不可用', 'The growth centre is not available right now'],
    tomorrow: ['明日再来', 'Tomorrow'],
    gotIt: ['知道了', 'Got it'],
    toEggs: ['去赚金蛋', 'Get eggs'],
    noTasks: ['任务频道暂不可用', 'Tasks are not available right now'],
  },
})
