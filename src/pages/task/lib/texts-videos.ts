import { defineTexts } from '@/utils/i18n'

defineTexts({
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
  },
  taskAdWatchPage: {
    progressTip: ['已看 {n}/{target}，再接再厉', '{n} of {target} watched, keep going'],
    floatTip: ['再看 {left} 次就完成', '{left} more to go'],
    shareTitle: ['看视频，拿广告币', 'Watch videos, earn ad coins'],
    sharePromo: ['每天几段小视频，奖励马上到账', 'A few short videos a day, rewarded right away'],
    shareNote: ['完整看完才算数', 'Only videos watched to the end count'],
  },
  walletPage: { adCoinLabel: ['广告币', 'ad coins'] },
})
