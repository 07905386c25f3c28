/** The rows of a brand's home, read from whatever names the server used. */
import type { BrandActivity, BrandNewsPost } from '@/api/modules/brand'
import type { VendingDeviceRecord } from '@/api/modules/device'
import { flagIn, hasOwn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayAgo } from '@/utils/say-time'

/** The page that each kind of activity has; some kinds have none yet. */
const ACTIVITY_PAGES: Record<string, string> = {
  trial: '/pages/trial/online/detail',
  group_buy: '/pages/marketing/group-buy/detail',
  seckill: '/pages/marketing/seckill/detail',
  flash: '/pages/flash-shop/detail',
  activity: '/pages/activity/detail',
  promotion: '/pages/activity/promotion',
  recycle: '/pages/integral/integral-recycle/detail',
  rental: '/pages/integral/integral-rental/detail',
}

/** Promotions are one page for the whole brand; anything else needs a number of its own. */
export function activityPage(activity: Foreign<BrandActivity>, brandId: number): string {
  const type = textIn(activity, 'type') || 'activity'
  const path = hasOwn(ACTIVITY_PAGES, type) ? ACTIVITY_PAGES[type]! : ''
  if (type === 'promotion') return path + (brandId ? `?brand_id=${brandId}` : '')
  const id = numberIn(activity, 'id')
  return path && id ? `${path}?id=${id}${type === 'trial' ? '&source=brand' : ''}` : ''
}

export const brandDevice = (device: Foreign<VendingDeviceRecord>) => ({
  id: numberIn(device, 'id', 'device_id'),
  name: textIn(device, 'name', 'device_name'),
  address: textIn(device, 'address', 'device_addr', 'location'),
})

export const brandNews = (post: Foreign<BrandNewsPost>) => ({
  id: numberIn(post, 'id'),
  title: textIn(post, 'title') || t('venueBrandPage.untitled'),
  content: textIn(post, 'content'),
  content_text: textIn(post, 'content_text'),
  is_html: flagIn(post, 'is_html'),
  author: textIn(post, 'author'),
  author_avatar: textIn(post, 'author_avatar'),
  time: sayAgo(textIn(post, 'created_at')),
  read: numberIn(post, 'view_count'),
  like_count: numberIn(post, 'like_count'),
  comment_count: numberIn(post, 'comment_count'),
})
