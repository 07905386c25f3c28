/** Where a tapped brand or store of the square leads. */
import { bodyOf } from '@/api/helpers'
import type { StoreRecord } from '@/api/modules/brand'
import { communityApi } from '@/api/modules/community'
import type { SquareBrandEntry } from '@/api/modules/square'
import { canOpen, openPage, pageUrl } from '@/utils/navigation'
import { siteRoot } from '@/utils/server-address'

const BRAND = '/pages/venue/brand/index'
const FOOD_SHOP = '/pages/citywalk/food-shop'

/** A brand is known by the number of its page, or else by that of its merchant. */
async function brandPageOf(id: number | string): Promise<string> {
  try {
    const { brand } = bodyOf(await communityApi.getBrandHome(id))
    if (Number(brand?.homepage_id) > 0) return pageUrl(BRAND, { homepage_id: Number(brand?.homepage_id) })
    const ownId = Number(brand?.merchant_id || brand?.id)
    if (ownId > 0) return pageUrl(BRAND, { id: ownId })
  } catch {
    // Its page on the web may still know it.
  }
  return pageUrl('/pages/user/webview/index', { url: `${siteRoot}/square/brand/${id}` })
}

/** Where a brand leads is asked of the server: whoever has tapped something else meanwhile, or has left, stays where they are. */
let taps = 0
async function openBrandPage(id: number | string): Promise<void> {
  const [tap, page] = [taps, getCurrentPages().at(-1)]
  const url = await brandPageOf(id)
  if (tap === taps && page === getCurrentPages().at(-1)) await openPage(url)
}

export async function openSquareBrandEntry(entry?: SquareBrandEntry): Promise<void> {
  if (!entry?.id) return
  taps++
  const { id, source_type, source_id, brand_key, shop_id } = entry
  if (source_type === 'citywalk_spot') await openPage(pageUrl('/pages/citywalk/spot', { id: source_id || id }))
  else if (source_type === 'citywalk_food_brand')
    await openPage(
      brand_key ? pageUrl('/pages/citywalk/food-brand', { brand_key }) : pageUrl(FOOD_SHOP, { id: shop_id || source_id || id }),
    )
  // Without pages of brands, their tasks and goods stand in the task square.
  else await (canOpen(BRAND) ? openBrandPage(id) : openPage(pageUrl('/pages/task/square', { brand_id: id })))
}

export function openSquareStoreEntry(store?: Partial<StoreRecord>): void {
  if (!store?.id) return
  void openPage(pageUrl(store.source === 'citywalk' ? FOOD_SHOP : '/pages/square/store-detail', { id: store.id }))
}
