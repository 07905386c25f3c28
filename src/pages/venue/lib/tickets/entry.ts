/** What a brand says about handing in tickets, and what one could get there. Its home page, the ticket page and the rules read it. */
import { bodyOf, extractList, readPagination } from '@/api/helpers'
import type { ProductRecord } from '@/api/modules/exchange'
import { ticketApi, type TicketEntry, type TicketRuleGroup } from '@/api/modules/ticket'
import { computeLevelPrice, getMemberLevelContext } from '@/composables/useLevelPrice'
import { countIn, isYes, numberIn, presentIn, rowsOf, textIn, type Foreign } from '@/utils/fields'

/** A group without a title or a row says nothing. */
const readRules = (rules: unknown) =>
  rowsOf(rules)
    .map((group: Foreign<TicketRuleGroup>) => ({
      key: textIn(group, 'key'),
      title: textIn(group, 'title'),
      rows: rowsOf(group.rows).map((row) => ({ k: String(row.k ?? ''), v: String(row.v ?? ''), em: isYes(row.em) })),
    }))
    .filter(({ title, rows }) => title && rows.length)

export function readTicketEntry(answer: TicketEntry | undefined) {
  const fields: Foreign<TicketEntry> = bodyOf<TicketEntry>(answer)
  return {
    enabled: isYes(fields.enabled),
    title: textIn(fields, 'title'),
    desc: textIn(fields, 'desc'),
    descGuest: textIn(fields, 'desc_guest'),
    cta: textIn(fields, 'cta'),
    pill: textIn(fields, 'pill'),
    scanFormats: Array.isArray(fields.scan_formats) ? fields.scan_formats.map(String) : [],
    rules: readRules(fields.rules),
    brandId: numberIn(fields, 'brand_id'),
    merchantId: numberIn(fields, 'merchant_id'),
    storeId: numberIn(fields, 'store_id'),
    storeName: textIn(fields, 'store_name'),
  }
}
export type TicketEntryConfig = ReturnType<typeof readTicketEntry>
export const NO_ENTRY = readTicketEntry(undefined)

function readProduct(product: Foreign<ProductRecord>) {
  const integral = countIn(product, 'integral', 'integral_price')
  const { points, cash } = computeLevelPrice(product, { ...getMemberLevelContext(), points: integral })
  return {
    id: numberIn(product, 'id'),
    name: textIn(product, 'name', 'title'),
    points,
    cash,
    stock: presentIn(product, 'stock') === undefined ? null : numberIn(product, 'stock'),
    image: textIn(product, 'image'),
  }
}
export type TicketProduct = ReturnType<typeof readProduct>

/** Without a count the server did not say how many there are. */
export interface TicketProducts {
  count: number | null
  list: TicketProduct[]
}
export const NO_PRODUCTS: TicketProducts = { count: null, list: [] }

/** Some of the things in stock at a merchant; none where they cannot be loaded. */
export async function loadTicketProducts(merchantId: number, limit: number): Promise<TicketProducts> {
  if (!merchantId) return NO_PRODUCTS
  const answer = await ticketApi.getIntegralProducts({ merchant_id: merchantId, limit, in_stock: 1 }).catch(() => undefined)
  return {
    count: answer && (answer.total ?? answer.pagination) !== undefined ? readPagination(answer).total : null,
    list: extractList(answer).slice(0, limit).map(readProduct),
  }
}
