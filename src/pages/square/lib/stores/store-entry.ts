/** What the list of stores shows of one, and what its share card says of all. */
import type { StoreRecord } from '@/api/modules/brand'
import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'

type Store = Partial<StoreRecord>

export const storeKey = ({ source, id }: Store): string => `store-${source || 'merchant'}-${id}`
export const nameOf = (store: Store): string => textOf(store.store_name, store.name)
export const coverOf = (store: Store): string => resolveImageUrl(textOf(store.image, store.logo, store.brand_logo))

const LONGEST_NOTE = 12

export function storesCard(stores: Store[], total: number) {
  const first = stores.find(coverOf)
  const name = first ? nameOf(first) : ''
  const owners = stores.map(({ brand_name, zone_name }) => textOf(brand_name, zone_name)).filter(Boolean)
  return {
    type: 'product' as const,
    layout: '',
    title: first ? t('squareStoresPage.shareCardTitle') : '',
    image: first && coverOf(first),
    promo: first && total > 0 ? t('squareStoresPage.shareCardPromo', { n: total }) : '',
    note: name.length > LONGEST_NOTE ? `${name.slice(0, LONGEST_NOTE)}…` : name,
    metas: first ? [...new Set(owners)].slice(0, 2) : [],
  }
}
