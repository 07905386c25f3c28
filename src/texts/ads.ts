import { defineTexts } from '@/utils/i18n'

/** Why no rewarded video was shown; the keys in capitals are error codes. */
defineTexts({
  rewardedAd: {
    AD_NOT_CONFIGURED: ['当前版本广告暂不可用，请稍后再试', 'No video right now, please try again later'],
    AD_VERSION_UNSUPPORTED: ['当前版本暂不支持观看视频，请稍后再试', 'This version cannot play videos yet'],
    AD_ENV_UNSUPPORTED: ['当前环境不支持激励视频广告', "Reward videos can't be played here"],
    AD_BUSY: ['广告播放中，请稍候', 'A video is already playing'],
    AD_TIMEOUT: ['广告播放超时', 'The video took too long'],
    AD_LOAD_FAIL: ['广告加载失败', 'The video did not load'],
    notCreated: ['创建激励视频广告失败', 'The video could not be prepared'],
    showFailed: ['广告展示失败', 'The video did not start'],
    failed: ['激励视频广告出错', 'Something went wrong with the video'],
  },
  /** Pages around one video, of a task or of an episode. */
  advertisementUnlockPage: {
    adUnlock: ['广告解锁', 'Ad unlock'],
    paramMissing: ['参数缺失，请从内容页重新进入', 'Missing parameters, please re-enter from the content page'],
    adLoadFailed: ['广告加载失败，请重试', 'Failed to load ad, please retry'],
    watchFullFirst: ['完整观看广告才能领取奖励', 'Watch the full ad to claim the reward'],
    claimSuccessPoints: ['领取成功，+{points}广告币', 'Claimed! +{points} Ad Coins'],
    claimSuccess: ['领取成功', 'Reward claimed successfully'],
    claimFailed: ['领取失败，请重试', 'Claim failed, please try again'],
    adNotConfigured: ['广告暂未配置', 'Ad is not configured yet'],
    rewardTip: ['完整观看广告即可领取奖励', 'Watch the full ad to claim the reward'],
    watchToUnlock: ['看广告解锁', 'Watch ad to unlock'],
    adUnavailableTip: ['这里现在放不了视频，换个时间再来看看', "Videos aren't available right now, please come back later"],
    alreadyUnlocked: ['该内容已解锁', 'Content is already unlocked'],
    notAdLocked: ['当前内容无需广告解锁', 'This content does not require ad unlock'],
    configLoadFailed: ['广告配置加载失败，请重试', 'Failed to load ad config, please retry'],
    reloadConfig: ['重新加载', 'Reload'],
    guestNote: ['登录后看一段视频，内容就一直打开', 'Log in, watch a video, and it stays open'],
    shareCardTitle: ['看一段视频，打开新的一集', 'Watch a video, open the next episode'],
    shareCardPromo: ['看完得 {points} 广告币', '{points} ad coins for watching'],
    shareCardNote: ['打开以后一直能看', 'It stays open'],
  },
  adSandbox: {
    title: ['示例视频', 'Sample video'],
    note: ['这是一段示例，代替真正的激励视频', 'A sample in place of a real reward video'],
    left: ['{n} 秒后得奖励', 'Reward in {n} s'],
    done: ['已看完，可以关闭', 'Watched to the end, you can close it'],
  },
})
