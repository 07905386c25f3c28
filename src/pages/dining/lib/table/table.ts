/** What the code on a table or counter says, and what its guests can have there. */
import type { BrandBenefit, StoreRecord } from '@/api/modules/brand'
import { countIn, flagIn, isNo, numberIn, recordOf, rowsOf, textIn, textOf, type Foreign } from '@/utils/fields'
import { kitchenClosed } from '@/subjects/brands/kitchen'
import { productOf } from '@/subjects/products/product'
import { benefitKindOf } from '@/subjects/sales/benefit-kind'
import { t } from '@/utils/i18n'

const whole = (value?: string) => Math.max(0, parseInt(value ?? '', 10) || 0)
const CODES = [/^t(\d+)_?(.*)$/i, /store[_-]?(\d+)[_-]?table[_-]?([a-z\d]+)/i]

/** "t12_A3" is table A3 of store 12, and so is "store12-table-A3". What the address says itself goes first. */
export function readPlace(query: Record<string, string | undefined>) {
  const [, store, table = ''] = CODES.map((code) => code.exec(query.scene ?? '')).find(Boolean) ?? []
  return {
    brandId: whole(query.brand_id || query.brandId),
    homepageId: whole(query.homepage_id || query.homepageId),
    storeId: whole(query.store_id || query.storeId) || whole(store),
    tableNo: query.table_no || query.tableNo || table,
  }
}

const KIND_OF_TAG: Record<string, string> = { 优惠券: 'coupon', Coupon: 'coupon' }

export function tableBenefit(entry: Foreign<BrandBenefit>) {
  const namedKind = benefitKindOf(entry) || KIND_OF_TAG[textIn(entry, 'kind_tag')] || ''
  const kind = ['coupon', 'digital'].includes(namedKind) && entry.action !== 'exchange' ? namedKind : 'exchange'
  const id = numberIn(entry, 'id')
  return {
    // A coupon and a product may have the same number.
    key: `${kind}-${id || textIn(entry, 'title', 'name')}`,
    id,
    kind,
    source: textIn(entry, 'source'),
    value: textIn(entry, 'value', 'price_text', 'priceText', 'egg_value'),
    /** What an exchange takes. */
    points: numberIn(entry, 'points'),
    cash: numberIn(entry, 'cash'),
    icon: kind === 'coupon' ? 'wallet' : 'gift',
    image: productOf(entry as object).image,
    name: textIn(entry, 'title', 'name'),
    /** From which sum on it counts, and what for. */
    cond: [textIn(entry, 'condition'), textIn(entry, 'description', 'desc')].filter(Boolean).join(' · '),
    claimed: flagIn(entry, 'claimed'),
  }
}
export type TableBenefit = ReturnType<typeof tableBenefit>

/** Where nothing can be claimed, the store may still have something for whoever sits down. */
export function benefitsAt(store: Foreign<StoreRecord> | undefined, entries: unknown, usualTerms: string): TableBenefit[] {
  const benefits = rowsOf(entries).map(tableBenefit)
  const gift = recordOf(store?.table_gift)
  const name = textIn(gift, 'title')
  if (benefits.length || !name || isNo(gift.enabled)) return benefits
  return [{ ...tableBenefit({}), key: 'tableGift', kind: '', name, cond: textIn(gift, 'desc') || usualTerms }]
}

export function actOn({ kind, claimed }: TableBenefit): string {
  if (claimed) return t('tableLanding.claimed')
  return t(kind === 'exchange' ? 'tableLanding.exchange' : 'tableLanding.claim')
}

export const isClaimable = ({ id, kind, claimed }: TableBenefit) => !claimed && id > 0 && kind !== 'exchange'

export function tableStore(store: Foreign<StoreRecord> = {}, now?: number) {
  const name = textIn(store, 'short_name', 'store_name', 'name')
  const logo = textIn(store, 'brand_logo', 'logo')
  return {
    name,
    fullName: textIn(store, 'store_name') || name,
    brandName: textIn(store, 'brand_name', 'name') || name,
    logo,
    cover: textOf(store.banner, store.cover_image, store.cover, [store.photos].flat()[0], logo),
    phone: textIn(store, 'phone_hotline', 'phone'),
    closed: kitchenClosed(textIn(store, 'business_hours', 'businessHours'), now),
    /** Where nothing is known of the store, its guests may order here. */
    hasMenu: !textIn(store, 'id') || flagIn(store, 'has_menu'),
    isOwn: flagIn(store, 'is_own'),
    merchantId: countIn(store, 'merchant_id'),
    homepageId: countIn(store, 'homepage_id'),
  }
}
