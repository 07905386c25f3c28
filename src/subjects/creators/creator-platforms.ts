/** Where creators publish, in the order in which they choose. Each page has words of its own for the labels. */
export const DAREN_CARD_PLATFORMS = [
  { code: 'douyin', label: 'platformDouyin', icon: 'sound' },
  { code: 'xiaohongshu', label: 'platformXiaohongshu', icon: 'images' },
  { code: 'wechat', label: 'platformWechat', icon: 'weixin' },
  { code: 'bilibili', label: 'platformBilibili', icon: 'videocam' },
  { code: 'weibo', label: 'platformWeibo', icon: 'weibo' },
  { code: 'kuaishou', label: 'platformKuaishou', icon: 'videocam-filled' },
  { code: 'dianping', label: 'platformDianping', icon: 'location-filled' },
  { code: 'zhihu', label: 'platformZhihu', icon: 'help-filled' },
  { code: 'other', label: 'platformOther', icon: 'link' },
] as const

/** Old cards name one that has become another. */
export const currentPlatform = (code?: string) => (code === 'tieba' ? 'dianping' : (code ?? ''))
export const platformOf = (code?: string) => DAREN_CARD_PLATFORMS.find((platform) => platform.code === currentPlatform(code))
