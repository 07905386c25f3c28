/** The query a page was opened with, as the same text on every platform. */
import { decoded, parseQuery } from './query'

type Query = Record<string, string>

/** A mini program hands the values over as they stand in the address. */
export const decodeValues = (query: object): Query =>
  Object.fromEntries(Object.entries(query).map(([name, value]) => [name, decoded(String(value ?? ''))]))

/** The web always decodes twice: right for addresses the app made, which it encodes twice, wrong for a link from outside. */
function readAddress(givenQuery: Query): Query {
  const page = getCurrentPages().at(-1) as { $page?: { fullPath?: string } } | undefined
  const raw = page?.$page?.fullPath?.split('?')[1]?.split('#')[0]
  if (!raw) return givenQuery
  const isEncodedTwice = !/%(?!25)/.test(raw)
  return isEncodedTwice ? decodeValues(parseQuery(raw)) : parseQuery(raw)
}

/** Call it in `onLoad` with what the hook gets. */
export function pageQuery(query: object = {}): Query {
  let read = readAddress
  // #ifdef MP
  read = decodeValues
  // #endif
  return read(Object.fromEntries(Object.entries(query).map(([name, value]) => [name, String(value ?? '')])))
}
