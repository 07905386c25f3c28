import { defineTexts } from '@/utils/i18n'

/** Opening an episode or a chapter with a video. */
defineTexts({
  adUnlock: {
    busy: ['正在处理中，请稍候', 'One moment please'],
    noConfig: ['广告配置获取失败，请稍后重试', "The video isn't ready, please try again later"],
    noVideosHere: [
      '当前环境不支持激励视频，请在微信小程序内观看广告解锁',
      "Videos can't be played here. Open it in the mini program to watch one",
    ],
    notCompleted: {
      episode: ['未完整观看广告，本集未解锁', 'Watch the whole video to open the episode'],
      chapter: ['未完整观看广告，本章未解锁', 'Watch the whole video to open the chapter'],
    },
    loadFailed: ['广告加载失败，请稍后重试', 'The video did not load, please try again later'],
    failed: ['解锁失败，请稍后重试', 'Not opened, please try again later'],
    demoOver: ['广告会话已失效，请重新观看', 'That video no longer counts. Please watch it again'],

    demoBadge: ['广告演示', 'Ad demo'],
    demoRemain: ['广告播放中，剩余 {n} 秒', 'Playing ad, {n}s left'],
    demoTitle: ['品牌好物 · 城市商圈', 'Brand picks · City guide'],
    demoDesc: [
      '预览环境使用广告演示位；微信小程序内为真实激励视频，完播后自动解锁。',
      'Preview uses a demo ad slot; in the WeChat mini program this is a real rewarded video.',
    ],
    demoWatching: ['广告播放中', 'Ad playing'],
    demoClaim: ['领取并继续观看', 'Claim and continue'],
    demoClaimed: ['已解锁，正在打开内容', 'Unlocked, opening'],
  },
})
