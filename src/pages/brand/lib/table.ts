/** What the code on a restaurant's table says: "t12_8" is table 8 of store 12. */
import type { StoreRecord } from '@/api/modules/brand'
import { countIn, recordOf, textIn, type Foreign } from '@/utils/fields'
import { isOpenAt } from '@/subjects/brands/opening-hours'

const whole = (value?: string) => (/^\d+$/.test(value ?? '') ? Number(value) : 0)

export function readTable(query: Record<string, string | undefined>) {
  const [, store, table = ''] = /^t(\d+)_?(.*)$/.exec(query.scene ?? '') ?? []
  return { storeId: whole(query.store_id || query.storeId) || whole(store), tableNo: query.table_no || query.tableNo || table }
}

/** A store as its guests see it; `gift` waits for whoever sits down. */
export function tableStore(record: StoreRecord) {
  const store: Foreign<StoreRecord> = record
  const gift = recordOf(store.table_gift)
  return {
    name: textIn(store, 'short_name', 'store_name', 'name'),
    fullName: textIn(store, 'store_name', 'name'),
    address: textIn(store, 'address'),
    phone: textIn(store, 'phone'),
    latitude: countIn(store, 'lat', 'latitude'),
    longitude: countIn(store, 'lng', 'longitude'),
    brandId: countIn(store, 'merchant_id'),
    homepageId: countIn(store, 'homepage_id'),
    isOpen: isOpenAt(store.business_hours, undefined, true),
    gift: {
      title: textIn(gift, 'title') || textIn(store, 'table_gift_title'),
      desc: textIn(gift, 'desc') || textIn(store, 'table_gift_desc'),
    },
  }
}
export type TableStore = ReturnType<typeof tableStore>
