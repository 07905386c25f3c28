/** Where creators publish, as they are asked for it. */
import { hasOwn } from '@/utils/fields'
import { CHINESE, getLocale, t, type TextKeys } from '@/utils/i18n'

export const PLATFORMS: Record<string, TextKeys['announcementApplyPage']> = {
  douyin: 'platDouyin',
  xiaohongshu: 'platXiaohongshu',
  wechat: 'platWechat',
  bilibili: 'platBilibili',
  weibo: 'platWeibo',
  kuaishou: 'platKuaishou',
  dianping: 'platDianping',
  other: 'platOther',
}

/** Cards keep the name in Chinese; one of the member's own stays as it is. */
export function platformName(code = '', name = ''): string {
  const isKnown = code !== 'other' && hasOwn(PLATFORMS, code)
  return isKnown && (!name || getLocale() !== CHINESE) ? t(`announcementApplyPage.${PLATFORMS[code]!}`) : name || code
}
