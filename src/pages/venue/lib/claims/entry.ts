/** Whose eggs the page is for: links and printed codes name the brand, or the table or store where somebody stands. */
import { wholeNumber } from '@/subjects/brands/theme/stored'

type Query = Record<string, string | undefined>

const idOf = (...values: (string | undefined)[]) => Math.max(0, wholeNumber(values.find(Boolean)))

export function readClaimEntry(query: Query) {
  const scene = query.scene ?? ''
  const [, merchant] = /^mc(\d+)/i.exec(scene) ?? /^(?:b|brand)(\d+)/i.exec(scene) ?? /^(\d+)$/.exec(scene) ?? []
  const [, tableStore, table] = /^t(\d+)[_-]([\w-]+)/i.exec(scene) ?? []
  const [, store] = /^s(\d+)$/i.exec(scene) ?? []
  return {
    merchantId: idOf(merchant) || idOf(query.m, query.merchant_id, query.id),
    brandId: idOf(query.brand_id),
    homepageId: idOf(query.homepage_id),
    storeId: idOf(tableStore ?? store) || idOf(query.store_id, query.sid),
    tableNo: table ?? (query.table_no || query.table || '').trim(),
    brandName: (query.brand_name ?? '').trim(),
    src: (query.src ?? '').trim(),
  }
}
export type ClaimEntry = ReturnType<typeof readClaimEntry>

/** The host's numbers for "opened by a scanned code". */
const SCANNED = [1011, 1012, 1013, 1017, 1018, 1019, 1020, 1035, 1047, 1048, 1049, 1058, 1096]

/** Whoever scanned a code has not come from the pages below. */
export function hasWayBack(): boolean {
  try {
    return getCurrentPages().length > 1 && !SCANNED.includes(Number(uni.getLaunchOptionsSync().scene))
  } catch {
    return false
  }
}
