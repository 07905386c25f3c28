/** What the search finds, in the form in which its lists show it. */
import { hasOwn, isPlainObject, numberIn, rowsOf, textIn, type PlainRecord } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { t } from '@/utils/i18n'
import { canOpen } from '@/utils/navigation'
import { resolveImageUrl } from '@/utils/server-address'

const pictureIn = (record: PlainRecord, ...names: string[]) => resolveImageUrl(textIn(record, ...names))

/** Suggestions name what they lead to; "content" is shown as a topic. */
const TYPES: Record<string, { text: string; count: string }> = {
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
  record: PlainRecord
}

const soldText = (sold: number) => (sold > 0 ? t('exchangeSearchPage.soldCount', { n: formatCount(sold) }) : '')

export function normalizeSearchProduct(record: PlainRecord): SearchResultItem {
  const isBenefit = record.kind === 'benefit'
  return {
    id: record.id as number,
    type: 'product',
    kind: isBenefit ? 'benefit' : 'product',
    kindText: textIn(record, 'kind_text'),
    source: record.source === 'merchant' ? 'merchant' : 'platform',
    typeText: t(isBenefit ? 'exchangeSearchPage.typeBenefit' : 'exchangeSearchPage.typeProduct'),
    name: textIn(record, 'title', 'name'),
    desc: textIn(record, 'brand_name', 'desc'),
    image: pictureIn(record, 'image', 'cover'),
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

export function normalizeSearchTask(record: PlainRecord): SearchResultItem {
  const [eggs, cash] = [numberIn(record, 'reward_integral'), numberIn(record, 'reward_cash')]
  return {
    id: record.id as number,
    type: 'task',
    kindText: '',
    typeText: t('exchangeSearchPage.typeTask'),
    name: textIn(record, 'title', 'name'),
    desc: textIn(record, 'brand', 'desc'),
    image: pictureIn(record, 'image', 'cover'),
    icon: 'star',
    bgGradient: 'linear-gradient(135deg,#EEF2FF,#E0E7FF)',
    points: 0,
    cash: 0,
    salesText: '',
    rewardText:
      eggs > 0
        ? t('exchangeSearchPage.rewardPoints', { n: eggs })
        : cash > 0
          ? t('exchangeSearchPage.rewardCash', { cash: cash.toFixed(2) })
          : t('exchangeSearchPage.doTask'),
    record,
  }
}

/** Two spellings of one name are the same product. */
export const nameKey = (name: string): string => name.toLowerCase().replace(/[\s!-/:-@[-`{-~·，。、！？：；（）【】“”‘’《》—…]/g, '')

/** Fills what the search left open from the mall's own record. Brand shops have their own prices. */
export function enrich(item: SearchResultItem, products: Map<string, PlainRecord>): SearchResultItem {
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

export function normalizeSearchBrand(record: PlainRecord): SearchBrand {
  const name = textIn(record, 'name').trim()
  const [followers, productCount] = [numberIn(record, 'followers'), numberIn(record, 'product_count')]
  return {
    id: numberIn(record, 'id'),
    name,
    initial: Array.from(name)[0] ?? '品',
    keyword: textIn(record, 'keyword') || name,
    logo: pictureIn(record, 'logo'),
    homepageId: numberIn(record, 'homepage_id'),
    desc: textIn(record, 'desc'),
    followers,
    productCount,
    metaText: [
      productCount > 0 && t('exchangeSearchPage.brandProductCount', { n: formatCount(productCount) }),
      followers > 0 && t('exchangeSearchPage.brandFans', { n: formatCount(followers) }),
    ]
      .filter(Boolean)
      .join(' · '),
  }
}

export interface SearchUniversity {
  id: string
  univ_key: string
  type: 'university'
  title: string
  subtitle: string
  image: string
  icon: string
  levelTags: string[]
  zone: { zone_key: string; name: string; city: string; district: string; distance_m: number | null }
  [field: string]: unknown
}

function normalizeSearchUniversity(record: PlainRecord): SearchUniversity[] {
  const key = textIn(record, 'univ_key', 'key', 'school_code', 'school_id', 'id')
  const title = textIn(record, 'school_name', 'name').trim()
  if (!key || !title) return []
  const [city, district, schoolType] = ['city', 'district', 'school_type'].map((name) => textIn(record, name).trim()) as [
    string,
    string,
    string,
  ]
  const next = isPlainObject(record.nearest_zone) ? record.nearest_zone : {}
  return [
    {
      ...record,
      id: key,
      univ_key: key,
      type: 'university',
      title,
      subtitle: [city, district, schoolType].filter(Boolean).join(' · '),
      image: pictureIn(record, 'logo', 'cover_image'),
      icon: 'staff',
      levelTags: String(record.level_tags ?? '')
        .split(/[,，、|/]+/)
        .map((tag) => tag.trim())
        .filter(Boolean),
      zone: {
        zone_key: textIn(next, 'zone_key'),
        name: textIn(next, 'name'),
        city: textIn(next, 'city') || city,
        district: textIn(next, 'district') || district,
        distance_m: String(next.distance_m ?? '') ? numberIn(next, 'distance_m') : null,
      },
    },
  ]
}
/** A university leads to the quarter next to it, or to its city. */
export const universityPlace = ({ zone }: SearchUniversity): PlainRecord => ({ ...zone, type: zone.zone_key ? 'zone' : 'city' })
export const universitiesOf = (rows: unknown) =>
  rowsOf(rows)
    .flatMap(normalizeSearchUniversity)
    .filter((school) => canOpen(citywalkRoute(universityPlace(school))))

const PLACE_KINDS: Record<string, { icon: string; labelKey: string }> = {
  city: { icon: 'building', labelKey: 'citywalkTypeCity' },
  district: { icon: 'map', labelKey: 'citywalkTypeDistrict' },
  mall: { icon: 'shop', labelKey: 'citywalkTypeMall' },
  sight: { icon: 'camera', labelKey: 'citywalkTypeSight' },
  spot: { icon: 'camera', labelKey: 'citywalkTypeSight' },
  hotel: { icon: 'bed', labelKey: 'citywalkTypeHotel' },
  food: { icon: 'bowl', labelKey: 'citywalkTypeFood' },
}
const QUARTER = { icon: 'location', labelKey: 'citywalkTypeZone' }
const kindOf = (type: string) => (hasOwn(PLACE_KINDS, type) ? PLACE_KINDS[type]! : QUARTER)
const kindLabel = (type: string) => t(`exchangeSearchPage.${kindOf(type).labelKey}`)

export interface CitywalkItem {
  type: string
  typeText: string
  icon: string
  image: string
  title?: string
  subtitle?: string
  [field: string]: unknown
}
export interface CitywalkResultGroup {
  key: string
  label: string
  count: number
  items: CitywalkItem[]
}

export function citywalkItem(record: PlainRecord, groupType: string): CitywalkItem {
  const type = textIn(record, 'type') || groupType
  const known = hasOwn(PLACE_KINDS, type) ? type : groupType
  return { ...record, type, typeText: kindLabel(known), icon: kindOf(known).icon, image: pictureIn(record, 'image') }
}

export function normalizeCitywalkGroups(groups: unknown, limit: number): CitywalkResultGroup[] {
  return rowsOf(groups)
    .map((group) => {
      const key = textIn(group, 'key')
      const items = rowsOf(group.items)
        .slice(0, limit)
        .map((item) => citywalkItem(item, key))
        .filter((item) => canOpen(citywalkRoute(item)))
      return { key, label: kindLabel(key), items, count: Number(group.count ?? items.length) || 0 }
    })
    .filter(({ items }) => items.length)
}

/** Where a place leads; nowhere without a type. */
export function citywalkRoute(item: PlainRecord | null | undefined): string {
  if (!item?.type) return ''
  const value = (...names: string[]) => encodeURIComponent(textIn(item, ...names))
  switch (item.type) {
    case 'city':
      return `/pages/citywalk/index?city=${value('city')}`
    case 'district':
      return `/pages/citywalk/index?city=${value('city')}&keyword=${value('district', 'title')}`
    case 'zone':
      return `/pages/citywalk/detail?key=${value('zone_key', 'id')}`
    case 'food':
      return `/pages/citywalk/food-shop?id=${value('id')}`
    default:
      return `/pages/citywalk/spot?id=${value('id')}`
  }
}

export interface HotTask {
  id: number
  title: string
  brand: string
  reward: number
  rewardText: string
  record: PlainRecord
}

export function normalizeHotTask(record: PlainRecord): HotTask {
  const [reward, cash] = [numberIn(record, 'reward_integral'), numberIn(record, 'reward_cash')]
  return {
    id: record.id as number,
    title: textIn(record, 'title') || t('exchangeSearchPage.typeTask'),
    brand: textIn(record, 'brand_name') || t('exchangeSearchPage.platformTask'),
    reward,
    rewardText:
      reward > 0
        ? t('exchangeSearchPage.rewardPointsShort', { n: reward })
        : cash > 0
          ? t('exchangeSearchPage.rewardCashShort', { n: cash.toFixed(2) })
          : t('exchangeSearchPage.doTask'),
    record,
  }
}

export interface HotProduct {
  id: number
  name: string
  image: string
  source: string
  points: number
  cash: number
  sales: number
  record: PlainRecord
}

export const normalizeHotProduct = (record: PlainRecord): HotProduct => ({
  id: record.id as number,
  name: textIn(record, 'name', 'title') || t('exchangeSearchPage.typeProduct'),
  image: pictureIn(record, 'image', 'cover'),
  source: textIn(record, 'source'),
  points: numberIn(record, 'integral', 'integral_price', 'points'),
  cash: numberIn(record, 'cash_price', 'price'),
  sales: numberIn(record, 'sales_count', 'sales'),
  record,
})
