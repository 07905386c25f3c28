/** Where the bar of the campus channel gets its entries: the brand's own menu, the channel's, or the last one that came. */
import { brandApi } from '@/api/modules/brand'
import type { CampusChannelContext, CampusChannelHome } from '@/api/modules/campus-channel'
import {
  extractCampusNavItems,
  getCampusNavCacheKey,
  resolveCampusChannelCode,
  type CampusNavItem,
  type CampusPlace,
} from '@/subjects/campus/campus-channel'
import { countOf } from '@/utils/fields'
import { hushFailure } from '@/utils/request/failure-words'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

export interface CampusNavWish extends CampusPlace {
  context?: CampusChannelContext | null
  home?: CampusChannelHome | null
  homepageId?: number
}

/** Never rejects: a page without any menu has the bar of `bottom-nav`. */
export async function resolveCampusBottomNav({ context, home, ...givenPlace }: CampusNavWish) {
  const partnerId = countOf(context?.partner?.id, home?.partner?.id, givenPlace.partnerId)
  const schoolId = countOf(context?.school?.school_id, home?.school?.school_id, givenPlace.schoolId)
  const homepageId = countOf(context?.brand_homepage_id, home?.brand_homepage_id, givenPlace.homepageId)
  const brandId = countOf(context?.brand_id, home?.brand_id)
  const channelCode = resolveCampusChannelCode({ channel_code: givenPlace.channelCode })

  const key = getCampusNavCacheKey(partnerId, schoolId)
  const stored = readStorageSafe<unknown>(key, [])
  const cached = Array.isArray(stored) ? (stored as CampusNavItem[]) : []
  let items = extractCampusNavItems(context)
  if (!items.length) items = extractCampusNavItems(home)
  let source: 'brand_config' | 'context' | 'cache' | 'none' = items.length ? 'context' : 'none'

  if (homepageId > 0) {
    const query = {
      ...(brandId && { brand_id: brandId }),
      homepage_id: homepageId,
      ...(schoolId && { school_id: schoolId }),
      ...(channelCode && { channel_code: channelCode }),
    }
    try {
      const ownConfig = await brandApi.getBrandBottomNav(query, true)
      if (ownConfig?.enabled && ownConfig.items?.length) [items, source] = [ownConfig.items, 'brand_config']
    } catch {
      hushFailure()
      if (cached.length) [items, source] = [cached, 'cache']
    }
  }
  if (!items.length && cached.length) [items, source] = [cached, 'cache']
  if (items.length) writeStorageSafe(key, items)
  return { items, partnerId, schoolId, channelCode, brandId, homepageId, source }
}
