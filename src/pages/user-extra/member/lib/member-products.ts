/** The member centre's shop: two lists of what only members get. */
import { exchangeApi, type ProductRecord } from '@/api/modules/exchange'
import { openBenefitItem } from '@/api/modules/subscribe'
import { usePagedList } from '@/composables/usePagedList'
import { numberOf, textOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { pageIdOf, productOf } from '@/subjects/products/product'
import { toNumberOr } from './member-level'

export type ShopTab = 'goods' | 'benefits'

/**
 * One shape for goods and benefits, with the server's alternative field names already settled by
 * `readProduct`.
 */
export interface MemberProductItem {
  id: number
  source: string
  action: string
  claimed: boolean
  kind: string
  merchant_id: number
  merchant_product_id: number
  brand_id: number
  name: string
  image: string
  /** What this member pays. */
  points: number
  cash: number
  soldOut: boolean
  soldCount: number
  brand: string
}

export function readProduct(row: Foreign<ProductRecord>): MemberProductItem {
  // `||` and not `??`, so that an id of 0 counts as missing too. The two ids fill in for each
  // other: with `merchant_id` 0 and `brand_id` 12 both end as 12, and with neither both are 0.
  const merchant_id = toNumberOr(row.merchant_id || row.brand_id)
  // Missing stock reads as 1, so only a stock known to be 0 or less is sold out. The brand's
  // fallback text depends on whether a merchant id above 0 was found.
  return {
    id: toNumberOr(row.id),
    source: textOf(row.source, 'integral'),
    action: textOf(row.action, 'exchange'),
    claimed: !!row.claimed,
    kind: textOf(row.kind),
    merchant_id,
    merchant_product_id: toNumberOr(row.merchant_product_id),
    brand_id: toNumberOr(row.brand_id || merchant_id),
    name: textOf(row.name, row.title),
    image: productOf(row).image,
    points: numberOf(row.price_points_payable, row.integral_price, row.integral, row.points),
    cash: numberOf(row.price_cash_payable, row.price, row.cash_price),
    soldOut: toNumberOr(row.stock, 1) <= 0,
    soldCount: productOf(row).sold,
    brand: textOf(row.brand_name, t(merchant_id > 0 ? 'memberPage.brandFallback' : 'memberPage.platformFallback')),
  }
}

const PAGE_SIZE = 6

/** The mall and shops number their products each for themselves. */
export const productKey = ({ source, id }: Pick<ProductRecord, 'id' | 'source'>) => `${source || 'integral'}-${id}`

/**
 * The tab changes only `kind`; the other filters are the same for both lists. Rows are told apart
 * by `productKey`, as "integral-7" and "merchant-7" are different products with the same id.
 */
export const useMemberProducts = (tab: ShopTab) =>
  usePagedList<ProductRecord>(
    (page) =>
      exchangeApi.getProductList({
        kind: tab === 'goods' ? 'product' : 'benefit',
        member_only: 1,
        sort: 'recommend',
        scene: 'member_recommendation',
        stock: 'in_stock',
        page,
        per_page: PAGE_SIZE,
      }),
    { keyOf: productKey },
  )

export async function openMemberProduct(tab: ShopTab, item: MemberProductItem): Promise<void> {
  // Benefits leave here, so what follows deals with goods alone.
  if (tab === 'benefits') return openBenefitItem(item)
  const { brand_id, source } = item
  // The detail page gets `source` for a merchant's product and `brand_id` for any other, never
  // both.
  await openPage(pageUrl('/pages/exchange/detail', { id: pageIdOf(item), ...(source === 'merchant' ? { source } : { brand_id }) }))
}
