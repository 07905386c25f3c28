import { defineTexts } from '@/utils/i18n'

/** Dramas that play at their makers'. */
defineTexts({
  dramaChannelPage: {
    badge: ['跳转观看', 'Plays elsewhere'],
    note: [
      '短剧不申请类目：频道页与广告解锁在Velquor小程序内，播放与付费在内容方/联盟侧，点击后跳转。',
      "Choose a drama and open an episode with a video here. Episodes play, and are paid for, on the studio's own site.",
    ],
    none: ['暂无可分发的短剧，待内容方授权后开通', "No dramas yet. They'll come once their studios agree"],
    loadFailed: ['短剧频道加载失败，请稍后重试', 'The channel did not load, please try again later'],
    reload: ['重新加载', 'Load again'],
    shareTitle: ['Velquor短剧频道 · 看广告免费追剧', 'Velquor drama channel · free with a video'],

    hot: ['本周热推', 'This week'],
    drama: ['短剧', 'Short drama'],
    total: ['全{n}集', '{n} {n:episode|episodes}'],
    free: ['前{n}集免费', 'First {n} free'],
    byVideo: ['看广告解锁 {n} 集', '{n} with a video'],
    freeFirst: ['前 {n} 集免费，其余看广告解锁', 'first {n} free, the rest with a video'],
    allByVideo: ['看广告解锁全集', 'all with a video'],

    episode: ['第 {n} 集 · ', 'Episode {n} · '],
    watchToOpen: ['观看激励视频解锁', 'a video opens it'],
    videosInAll: ['（本剧共 {n} 集需广告解锁）', ' ({n} {n:episode needs|episodes need} one)'],
    stepWatch: ['看广告', 'Video'],
    stepWatchNote: ['激励视频', 'To its end'],
    stepTicket: ['得凭证', 'Ticket'],
    stepTicketNote: ['本剧解锁', 'It opens'],
    stepGo: ['去观看', 'Watch'],
    stepGoNote: ['跳转观看', 'Elsewhere'],
    adUnit: ['广告位：{unit}（任务体系真源）', 'Video: {unit}'],
    noAdUnit: ['未配置', 'not set up'],
    busy: ['处理中…', 'One moment…'],
    watch: ['观看广告解锁本集', 'Watch a video to open it'],
    go: ['已解锁 · 前往观看', 'Open · go and watch'],

    failed: ['操作失败', "That didn't work"],
    noDrama: ['剧目信息缺失，请返回重试', 'Something is missing. Please go back and choose it again'],
    notCompleted: ['未完整观看广告，无法解锁本剧', 'Watch the whole video to open it'],
    adNotSetUp: ['广告位未配置，请联系运营', 'There is no video here yet. Please tell us'],
    adUnsupported: ['当前环境不支持激励视频广告', "Videos can't be played here"],
    adBusy: ['广告播放中，请稍候', 'Another video is playing, one moment'],
    adTimeout: ['广告播放超时，请重试', 'The video took too long, please try again'],
    adFailed: ['广告加载失败，请稍后重试', 'The video did not load, please try again later'],
    opened: ['本集已解锁', "It's open"],
    ticketFailed: ['观看凭证签发失败，请稍后重试', 'No ticket this time, please try again later'],

    inBrowser: ['请在浏览器打开', 'Open it in a browser'],
    inBrowserNote: [
      '该目标为 H5 页面，小程序内无法直接打开。复制链接，可在浏览器中继续观看。',
      'It plays on a web page. Copy the link and go on in your browser.',
    ],
    copyLink: ['复制链接', 'Copy'],
    linkCopied: ['链接已复制', 'Link copied'],
    notYet: ['暂不可跳转', 'Not available yet'],
    noAddress: ['该剧目暂未配置跳转地址，请联系运营。', 'There is no link to it yet. Please tell us.'],
    noTarget: ['该剧目暂未配置可跳转的目标（联盟/内容方），请联系运营。', 'There is no link to it yet. Please tell us.'],
    notLeft: ['跳转未完成', "It didn't open"],
    notLeftNote: [
      '未能打开目标小程序（可能被取消或目标未加入跳转白名单）。可在微信中手动搜索进入，或稍后重试。',
      'The other mini program did not open. Look for it in WeChat, or try again later.',
    ],
    copyTarget: ['复制目标', 'Copy'],
  },
})
