/*
 * Registers the words of the step page under `stepSyncPage`, each as a pair of Chinese and
 * English. Loading the module is what does it: nothing is exported, and `useStepSync` gets at the
 * words through `textsOf` with the same name. Names in braces are filled in by the caller, so they
 * have to match what is passed there and be the same in both languages. `notReachedToast`, for
 * one, is given `n`, `target` and `left`.
 */
import { defineTexts } from '@/utils/i18n'

// `{n:step|steps}` picks the word by the number: 1 step, 2 steps. Some texts are pieces of a
// longer line: `readFailed` ends in a colon because the reason is put right behind it, and
// `tryAgain` begins with a small letter because it can be that reason. The marks for synced and
// not synced bring their own leading space in English.
defineTexts({
  stepSyncPage: {
    title: ['微信运动步数同步', 'Sync your WeChat steps'],
    desc: ['授权读取今日微信运动步数，完成「每日万步」等运动任务', "Let us read today's steps to finish tasks such as 10,000 steps a day"],
    stepsUnit: ['步', 'steps'],
    todaySteps: ['今日步数', 'Steps today'],
    syncedMark: ['（已同步）', ' (synced)'],
    notSyncedMark: ['（未同步）', ' (not synced)'],
    goalReached: ['已达标 {target} 步，可返回任务页完成核验', 'You reached {target} steps. Go back to the task to finish it'],
    taskDone: ['今天的步数任务已完成', "Today's step task is done"],
    stepsToGoal: ['距 {target} 步目标还差 {n} 步', '{n} more {n:step|steps} to {target}'],
    authAndSync: ['授权并同步步数', 'Allow and sync'],
    resync: ['重新同步', 'Sync again'],
    goSetting: ['去设置开启授权', 'Allow it in the settings'],
    goSettingShort: ['去设置', 'Settings'],
    helpTitle: ['使用说明', 'How it works'],
    help1: [
      '1. 授权前请确认微信「微信运动」已开启（微信 → 我 → 设置 → 通用 → 辅助功能 → 微信运动）',
      '1. Check that WeRun is on in WeChat: Me → Settings → General → Tools → WeRun',
    ],
    help2: ['2. 点击上方按钮授权读取今日步数', "2. Tap the button above and allow us to read today's steps"],
    help3: [
      '3. 同步成功后返回任务页面，点击「检测」即可自动核验完成任务',
      '3. Then go back to the task and tap "Check": it finishes by itself',
    ],
    help4: [
      '4. 若授权后仍显示 0 步，请先在微信「微信运动」主页刷新步数，再回到本页重新同步',
      '4. Still 0 steps? Open WeRun in WeChat to refresh them, then sync again here',
    ],
    mpOnly: ['请在微信小程序中使用', 'Please use the WeChat mini program'],
    needAuth: ['需要微信运动授权', 'Your steps are closed to us'],
    needAuthContent: ['请在设置中允许「微信运动」授权后重试', 'Allow WeRun in the settings, then try again'],
    notEnabledTitle: ['未开启微信运动', 'WeRun is off'],
    notEnabledContent: [
      '请先在微信中开启「微信运动」：我 → 设置 → 通用 → 辅助功能 → 微信运动',
      'Turn it on in WeChat: Me → Settings → General → Tools → WeRun',
    ],
    networkError: ['网络异常，请重试', 'No connection. Please try again'],
    readFailed: ['读取失败：', "Your steps couldn't be read: "],
    tryAgain: ['请再试一次', 'please try again'],
    syncSuccess: ['同步成功', 'Synced'],
    notReachedToast: [
      '今日 {n} 步，距 {target} 步还差 {left} 步，达标后可返回任务页核验',
      '{n} steps today, {left} more to {target}. Then go back to the task',
    ],
    todayDataTitle: ['今日步数尚未更新', 'No steps for today yet'],
    todayDataPending: [
      '微信运动今日数据尚未更新。请先在微信中打开「微信运动」主页刷新步数，再回到本页点击「授权并同步」。',
      'WeChat has not updated them. Open WeRun in WeChat to refresh your steps, then sync again here.',
    ],
    verifiedDefault: ['步数达标，任务已核验', 'Enough steps: the task is done'],
    notReachedDefault: ['步数暂未达标', 'Not enough steps yet'],
    verifyFailed: ['核验失败，稍后再试', "The task couldn't be checked. Try again later"],
  },
})
