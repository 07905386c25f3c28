/** Where a brand's activity is taken part in. */
import type { BrandActivity } from '@/api/modules/brand'
import { hasOwn, numberIn, textIn, type Foreign } from '@/utils/fields'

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
