import { defineTexts } from '@/utils/i18n'

defineTexts({
  welfarePage: {
    chestLogin: ['登录开箱', 'Log in'],
    chestOpenPrompt: ['开宝箱', 'Open'],
    // The seconds stand beside it.
    chestCountdown: ['下一个', 'Next one'],
    chestCooldown: ['再等 {n} 秒就能开', 'Ready in {n} {n:second|seconds}'],
    chestLimit: ['今天开完了', 'All opened today'],

    chestTitle: ['福利宝箱', 'Bonus chest'],
    chestRewardTitle: ['打开得 {n} 金蛋', 'Open it for {n} gold eggs'],
    chestUnlimited: ['今天的第 {n} 个宝箱', 'Chest no. {n} today'],
    chestClaim: ['打开宝箱', 'Open the chest'],
    chestVideoReward: ['看视频，最多 {n} 金蛋', 'Watch for up to {n} gold eggs'],
    processing: ['打开中', 'Opening'],

    chestSuccess: ['宝箱打开了', 'The chest is open'],
    chestNext: ['{n} 秒后能开下一个', 'The next one opens in {n} seconds'],
    chestNextVideo: ['{n} 秒后，看段视频就能开下一个', 'The next one opens in {n} seconds, for a short video'],
    chestOpenFailed: ['没打开，请再试一次', "It didn't open, please try again"],
    chestVideoNotCompleted: ['看完视频才能开箱', 'Watch to the end to open it'],
    chestAdUnavailable: ['现在没有视频，晚点再来', 'No video right now, come back later'],
    chestAdNotConfigured: ['视频还没有准备好', 'The video is not ready yet'],
    chestAdLoadFailed: ['视频没放出来，请重试', 'The video did not play, please try again'],
  },
})
