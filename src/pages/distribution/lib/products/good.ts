/** Goods that a distributor can recommend, whatever names the server used. */
import type { ProductRecord } from '@/api/modules/exchange'
import { filledIn, flagIn, numberIn, numberOf, textIn, type Foreign } from '@/utils/fields'
import { pageUrl } from '@/utils/navigation'
import { pageIdOf, productOf } from '@/subjects/products/product'

/** In the order of the tabs; one without goods stays out. */
export const CATEGORIES = ['beauty', 'digital', 'food', 'home', 'clothing', 'baby', 'sports']

export const SORTS = ['default', 'sales', 'commission', 'price'] as const
export type Sort = (typeof SORTS)[number]

const TAG_TONES: Record<string, string> = { hot: 'is-warn', new: 'is-info' }

export function promotedGood(record: Foreign<ProductRecord>) {
  const id = numberIn(record, 'id', 'product_id')
  const source = textIn(record, 'source')
  return {
    id,
    /** Brands' shops and the mall count their products apart. */
    key: `${source || 'integral'}-${id}`,
    name: textIn(record, 'name', 'product_name', 'title'),
    image: productOf(record).image,
    // What a friend pays who is new here: the commission is a share of it.
    points: productOf(record).points,
    price: textIn(record, 'price', 'sales_price', 'cash_price'),
    /** Not every server says what a product brings. */
    commission: filledIn(record, 'commission', 'commission_amount'),
    rate: textIn(record, 'commission_rate'),
    category: textIn(record, 'category', 'category_id') || 'all',
    sales: numberIn(record, 'sales', 'sales_count'),
    isPromoted: flagIn(record, 'is_promoted'),
    tag: textIn(record, 'tag'),
    tone: TAG_TONES[textIn(record, 'tag_type')] ?? '',
    path: pageUrl('/pages/exchange/detail', { id: pageIdOf({ ...record, id }), source: source === 'merchant' && source }),
  }
}
export type PromotedGood = ReturnType<typeof promotedGood>

/** Also of "3.00-5.00". */
const lowest = (amount: unknown) => numberOf(String(amount).split(/[-–~]/)[0])
const VALUES: Record<Exclude<Sort, 'default'>, (good: PromotedGood) => number> = {
  sales: ({ sales }) => sales,
  commission: ({ commission }) => lowest(commission),
  price: ({ price }) => lowest(price),
}

/** Those of a category in the wished order; equal ones stay as they came. */
export function arranged(goods: PromotedGood[], category: string, sort: Sort, isRising: boolean): PromotedGood[] {
  const found = goods.filter((good) => category === 'all' || good.category === category)
  if (sort === 'default') return found
  const value = VALUES[sort]
  return found.sort((a, b) => (value(a) - value(b)) * (sort === 'price' && isRising ? 1 : -1))
}
