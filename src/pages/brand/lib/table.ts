/** What the code on a restaurant's table says: "t12_8" is table 8 of store 12. */
import type { StoreRecord } from '@/api/modules/brand'
import { kitchenClosed } from '@/subjects/brands/kitchen'
import { isOpenAt } from '@/subjects/brands/opening-hours'
import { storeOf } from '@/subjects/brands/store'
import type { Foreign } from '@/utils/fields'

const whole = (value?: string) => (/^\d+$/.test(value ?? '') ? Number(value) : 0)

export function readTable(query: Record<string, string | undefined>) {
  const [, store, table = ''] = /^t(\d+)_?(.*)$/.exec(query.scene ?? '') ?? []
  return { storeId: whole(query.store_id || query.storeId) || whole(store), tableNo: query.table_no || query.tableNo || table }
}

/** A store as its guests see it; `gift` waits for whoever sits down. */
export function tableStore(record: Foreign<StoreRecord>, now?: number) {
  const store = storeOf(record)
  return { ...store, name: store.shortName, isOpen: isOpenAt(store.hours, now, true), kitchenClosed: kitchenClosed(store.hours, now) }
}
export type TableStore = ReturnType<typeof tableStore>
