/** What the search finds, in the form in which its lists show it. */
import type { BrandRecord } from '@/api/modules/brand'
import type { ProductRecord } from '@/api/modules/exchange'
import type { TaskRecord } from '@/api/modules/task'
import '@/components/exchange/texts'
import { hasOwn, isPlainObject, numberIn, textIn, type FieldOf, type Foreign } from '@/utils/fields'
import { brandOf } from '@/subjects/brands/brand'
import { productOf } from '@/subjects/products/product'
import { formatCount } from '@/utils/gold-eggs'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'

const say = textsOf('exchangeSearchPage')

export const pictureIn = <R extends object>(record: R, ...names: FieldOf<R>[]) => resolveImageUrl(textIn(record, ...names))

/** Suggestions name what they lead to; "content" is shown as a topic. */
const TYPES: Record<string, { text: TextKey; count: TextKey }> = {
  product: { text: 'exchangeSearchPage.typeProduct', count: 'exchangeSearchPage.countProduct' },
  benefit: { text: 'exchangeSearchPage.typeBenefit', count: 'exchangeSearchPage.countProduct' },
  task: { text: 'exchangeSearchPage.typeTask', count: 'exchangeSearchPage.countTask' },
  coupon: { text: 'exchangeSearchPage.typeCoupon', count: 'exchangeSearchPage.countCoupon' },
  activity: { text: 'exchangeSearchPage.typeActivity', count: 'exchangeSearchPage.countActivity' },
  topic: { text: 'exchangeSearchPage.typeTopic', count: 'exchangeSearchPage.countTopic' },
  user: { text: 'exchangeSearchPage.typeUser', count: 'exchangeSearchPage.countUser' },
}

export interface SearchSuggestion {
  keyword: string
  type: string
  typeText: string
  count: number
  countText: string
}

export function normalizeSuggestions(rows: unknown): SearchSuggestion[] {
  return (Array.isArray(rows) ? rows : []).flatMap((row: unknown) => {
    const record = isPlainObject(row) ? row : {}
    const keyword = textIn(record, 'keyword', 'name') || (typeof row === 'string' ? row : '')
    const type = record.type === 'content' ? 'topic' : textIn(record, 'type') || 'product'
    if (!keyword || !hasOwn(TYPES, type)) return []
    const count = Math.trunc(numberIn(record, 'count'))
    return [{ keyword, type, typeText: t(TYPES[type]!.text), count, countText: t(TYPES[type]!.count, { n: count }) }]
  })
}

export interface SearchResultItem {
  id: number | string
  type: 'product' | 'task'
  kind?: 'product' | 'benefit'
  kindText: string
  source?: 'platform' | 'merchant'
  merchant_product_id?: number
  typeText: string
  name: string
  desc: string
  image: string
  icon: string
  /** The tint behind a missing picture. */
  bgGradient: string
  points: number
  cash: number
  rating?: number
  reviewCount?: number
  salesText: string
  rewardText?: string
  /** As the server sent it: what the member pays is read from here. */
  record: Foreign<ProductRecord & TaskRecord>
}

const soldText = (sold: number) => (sold > 0 ? say('soldCount', { n: formatCount(sold) }) : '')

export function normalizeSearchProduct(record: Foreign<ProductRecord>): SearchResultItem {
  const isBenefit = record.kind === 'benefit'
  return {
    id: record.id as number,
    type: 'product',
    kind: isBenefit ? 'benefit' : 'product',
    kindText: textIn(record, 'kind_text'),
    source: record.source === 'merchant' ? 'merchant' : 'platform',
    merchant_product_id: numberIn(record, 'merchant_product_id'),
    typeText: say(isBenefit ? 'typeBenefit' : 'typeProduct'),
    name: textIn(record, 'title', 'name'),
    desc: textIn(record, 'brand_name', 'desc'),
    image: resolveImageUrl(productOf(record).image),
    icon: isBenefit ? 'gift' : 'shop',
    bgGradient: isBenefit ? 'linear-gradient(135deg,#F3E8FF,#E9D5FF)' : 'linear-gradient(135deg,#FFF7ED,#FFEDD5)',
    points: numberIn(record, 'integral_price', 'integral', 'points'),
    cash: numberIn(record, 'price', 'cash_price', 'cash'),
    rating: numberIn(record, 'rating'),
    reviewCount: numberIn(record, 'review_count'),
    salesText: soldText(numberIn(record, 'sold_count') || numberIn(record, 'sales_count')),
    record,
  }
}

export function normalizeSearchTask(record: Foreign<TaskRecord>): SearchResultItem {
  const [eggs, cash] = [numberIn(record, 'reward_integral'), numberIn(record, 'reward_cash')]
  return {
    id: record.id as number,
    type: 'task',
    kindText: '',
    typeText: say('typeTask'),
    name: textIn(record, 'title', 'name'),
    desc: textIn(record, 'brand', 'desc'),
    image: pictureIn(record, 'image', 'cover'),
    icon: 'star',
    bgGradient: 'linear-gradient(135deg,#EEF2FF,#E0E7FF)',
    points: 0,
    cash: 0,
    salesText: '',
    rewardText: eggs > 0 ? say('rewardPoints', { n: eggs }) : cash > 0 ? say('rewardCash', { cash: cash.toFixed(2) }) : say('doTask'),
    record,
  }
}

/** Two spellings of one name are the same product. */
export const nameKey = (name: string): string => name.toLowerCase().replace(/[\s!-/:-@[-`{-~·，。、！？：；（）【】“”‘’《》—…]/g, '')

/** Fills what the search left open from the mall's own record. Brand shops have their own prices. */
export function enrich(item: SearchResultItem, products: Map<string, Foreign<ProductRecord>>): SearchResultItem {
  const found = item.type === 'product' && item.source !== 'merchant' ? products.get(nameKey(item.name)) : undefined
  if (!found) return item
  return {
    ...item,
    image: item.image || pictureIn(found, 'image', 'cover', 'image_full'),
    desc: item.desc || textIn(found, 'brand_name'),
    points: item.points || numberIn(found, 'integral_price') || numberIn(found, 'integral'),
    cash: item.cash || numberIn(found, 'price') || numberIn(found, 'cash_price'),
    salesText: item.salesText || soldText(numberIn(found, 'sales_count', 'sold_count')),
  }
}

export interface SearchBrand {
  id: number
  name: string
  initial: string
  keyword: string
  logo: string
  homepageId: number
  desc: string
  followers: number
  productCount: number
  metaText: string
}

export function normalizeSearchBrand(record: Foreign<BrandRecord>): SearchBrand {
  const { id, name, initial, logo, homepageId, description: desc, fans: followers, products: productCount } = brandOf(record)
  return {
    id,
    name,
    initial,
    keyword: textIn(record, 'keyword') || name,
    logo: resolveImageUrl(logo),
    homepageId,
    desc,
    followers,
    productCount,
    metaText: [
      productCount > 0 && say('brandProductCount', { n: formatCount(productCount) }),
      followers > 0 && say('brandFans', { n: formatCount(followers) }),
    ]
      .filter(Boolean)
      .join(' · '),
  }
}
