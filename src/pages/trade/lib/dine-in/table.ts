/** Which table of which store a guest sits at: as the query says it, or the code on the table ("t12_A3"). */
import { textIn } from '@/utils/fields'
import { parseQuery } from '@/utils/query'

export interface Table {
  storeId: number
  tableNo: string
}

const CODE = /^t(\d+)_?(.*)$/i

/** What is named by itself comes before the code. */
export function tableIn(query: Record<string, string | undefined>): Table {
  const [, store = '', table = ''] = CODE.exec(query.scene?.trim() ?? '') ?? []
  return {
    storeId: Number(textIn(query, 'store_id', 'storeId')) || Number(store),
    tableNo: textIn(query, 'table_no', 'tableNo', 'table') || table.trim(),
  }
}

/** A code holds the scene alone, or an address with it. */
export function tableOfCode(scanned: string): Table {
  const text = scanned.trim()
  return tableIn(CODE.test(text) ? { scene: text } : parseQuery(text.split('?').at(-1)!))
}
