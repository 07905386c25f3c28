/** What a store offers to whoever comes in. An offer stands only where the store has it, with what there is, and leads there. */
import type { StoreRecord } from '@/api/modules/brand'
import { flagIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { canOpen, pageUrl } from '@/utils/navigation'

/**
 * Offers appear in the order of this list, whatever the order in which `offersOf` finds them.
 */
export const STORE_OFFER_ENTRIES = [
  { key: 'coupon', icon: 'gift', colour: '#FF6B35', labelKey: 'squareStoreDetailPage.actCoupon' },
  { key: 'dish', icon: 'shop', colour: '#4B3FE3', labelKey: 'squareStoreDetailPage.actDish' },
  { key: 'drink', icon: 'cart', colour: '#0AA869', labelKey: 'squareStoreDetailPage.actDrink' },
  { key: 'group', icon: 'chat', colour: '#FF9500', labelKey: 'squareStoreDetailPage.actGroup' },
  { key: 'review', icon: 'star', colour: '#F5A623', labelKey: 'squareStoreDetailPage.actReview' },
] as const

/**
 * Taken from the list, so an offer under a key without an entry does not compile.
 */
type Key = (typeof STORE_OFFER_ENTRIES)[number]['key']

/** `tableNo` and its store are where the member sits, if that is known. */
export function offersOf(
  { id, merchant_id: brand_id, benefits, member_dishes, table_gift, is_own }: Partial<StoreRecord>,
  tableNo = '',
  tableStoreId = id,
) {
  const list = (names: string[] = []) => names.join(t('squareStoreDetailPage.and'))
  // A condition that fails spreads 0, false or undefined, which adds no key. The drink leads to
  // the store of the table, which may be another than the one shown; the review always concerns
  // the store shown, and is left out for one's own.
  const found: Partial<Record<Key, { note: string; url: string }>> = {
    ...(benefits?.length && { coupon: { note: list(benefits), url: pageUrl('/pages/venue/brand/benefit', { brand_id }) } }),
    ...(member_dishes?.length && { dish: { note: list(member_dishes), url: pageUrl('/pages/venue/brand/member-dishes', { brand_id }) } }),
    ...(table_gift &&
      flagIn(table_gift, 'enabled') && {
        drink: { note: table_gift.title, url: pageUrl('/pages/brand/table/index', { store_id: tableStoreId, table_no: tableNo }) },
      }),
    ...(!is_own && {
      review: { note: t('squareStoreDetailPage.reviewNote'), url: pageUrl('/pages/task/review-form', { store_id: id, brand_id }) },
    }),
  }
  // An entry without an offer, or with a url that `canOpen` refuses, gives an empty list and so
  // disappears. The others gain the note and url of their offer.
  return STORE_OFFER_ENTRIES.flatMap((entry) => {
    const offer = found[entry.key]
    return offer && canOpen(offer.url) ? [{ ...entry, ...offer }] : []
  })
}
