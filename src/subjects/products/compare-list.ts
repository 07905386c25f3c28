/** The products that a member has put side by side. They keep the prices they had when they were added. */
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { COMPARED_PRODUCTS } from '@/subjects/members/member-keys'
import { readStorageSafe } from '@/utils/storage'
import { isPlainObject } from '@/utils/fields'

export const COMPARE_MAX_ITEMS = 4
registerStorageKeys({ keep: [COMPARED_PRODUCTS] })

export interface CompareItem {
  id: number | string
  /** "merchant" where a brand's shop sells it. */
  source?: string
  name: string
  image: string
  points: number
  cash: number
  /** What an egg saves, in words; may be empty. */
  valuePerEgg: string
  /** The same in yuan, by which the best is found. */
  savedPerEgg?: number
  soldCount: number
  /** 0 is sold out. */
  stock: number
}

/** A card of any list of products. */
export interface ComparedProduct extends Partial<CompareItem> {
  title?: string
  cover?: string
  cash_price?: number
  sales_count?: number
}

export interface CompareResult {
  ok: boolean
  msg: 'invalid' | 'exists' | 'full' | 'added'
  count: number
}

/** A brand's shop and the mall may number their products alike. */
export const isSameProduct = (one: ComparedProduct, other: ComparedProduct): boolean =>
  String(one.id) === String(other.id) && (one.source === 'merchant') === (other.source === 'merchant')

export function loadCompareList(): CompareItem[] {
  const stored = readStorageSafe<unknown>(COMPARED_PRODUCTS, [])
  return Array.isArray(stored) && stored.every(isPlainObject) ? (stored as unknown as CompareItem[]) : []
}

export const saveCompareList = (list: CompareItem[]): void => uni.setStorageSync(COMPARED_PRODUCTS, list)

export function addToCompare(product: ComparedProduct): CompareResult {
  const list = loadCompareList()
  const answer = (ok: boolean, msg: CompareResult['msg']) => ({ ok, msg, count: list.length })
  const { id } = product
  if (!id) return answer(false, 'invalid')
  if (list.some((item) => isSameProduct(item, product))) return answer(true, 'exists')
  if (list.length >= COMPARE_MAX_ITEMS) return answer(false, 'full')
  list.push({
    id,
    source: product.source,
    name: product.name || product.title || '',
    image: product.image || product.cover || '',
    points: Number(product.points) || 0,
    cash: Number(product.cash) || Number(product.cash_price) || 0,
    valuePerEgg: product.valuePerEgg || '',
    savedPerEgg: product.savedPerEgg,
    soldCount: Number(product.soldCount) || Number(product.sales_count) || 0,
    stock: Number(product.stock) || 0,
  })
  saveCompareList(list)
  return answer(true, 'added')
}
