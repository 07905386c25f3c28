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
  adSandbox: {
    title: ['示例视频', 'Sample video'],
    note: ['只在开发时出现，代替宿主的激励视频', "Stands in for the host's reward video during development"],
    left: ['{n} 秒后得奖励', 'Reward in {n} s'],
    done: ['已看完，可以关闭', 'Watched to the end, you can close it'],
  },
})
