/** Where creators publish, as they are asked for it. */
import { hasOwn } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'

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

/** Creators' cards know one more. */
const NAMES: typeof PLATFORMS = { ...PLATFORMS, zhihu: 'platZhihu' }

/** Cards keep the name in the language in which they were saved. One of the member's own stays as it is. */
export function platformName(code = '', name = ''): string {
  const isKnown = code !== 'other' && hasOwn(NAMES, code)
  return isKnown ? t(`announcementApplyPage.${NAMES[code]!}`) : name || code
}
