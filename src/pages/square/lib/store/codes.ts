/** The codes that stand in a store and on its tables: "s12" is store 12, "t12_5" its table 5. */
import { numberOf, textOf } from '@/utils/fields'
import { parseQuery } from '@/utils/query'
import type { ScanType } from '@/composables/scan-ticket'

type Query = Record<string, string | undefined>

/** What a page was opened with: plain ids, a code, or both; ids win. */
export function readStoreQuery(query: Query): { storeId: number; tableNo: string; scanType: ScanType } {
  const [, kind, store = '', rest = ''] = /^([st])(\d+)_?(.*)$/.exec(query.scene ?? '') ?? []
  const id = Math.trunc(numberOf(query.id, query.store_id, query.storeId)) || numberOf(store)
  return {
    storeId: Math.max(0, id),
    tableNo: textOf(query.table_no, query.table, query.tableNo) || (rest === store ? '' : rest),
    scanType: kind === 't' ? 'table' : 'store',
  }
}

function isReadable(query: string): boolean {
  try {
    return !!decodeURIComponent(query)
  } catch {
    return false
  }
}

/** The table that a scanned code names, if it names one, and its store, if it says so. */
export function tableIn(scanned: string): { tableNo: string; storeId: number } {
  const query = scanned.includes('?') ? scanned.split('?')[1]! : scanned
  if (!isReadable(query)) return { tableNo: '', storeId: 0 }
  const fields = parseQuery(query)
  const scene = fields.scene ?? ''
  const afterWord = /table[_-]?([a-z0-9]+)/i.exec(scene)?.[1]
  // The digits belong to the store, all of them.
  const [, store, afterStore] = /^t(\d+)(?!\d)_?(.+)$/.exec(scene) ?? []
  return { tableNo: textOf(fields.table_no, fields.table, afterStore, afterWord), storeId: numberOf(fields.store_id, store) }
}
