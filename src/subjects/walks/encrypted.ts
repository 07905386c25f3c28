/** Old records of the walks name plain addresses of pictures and pages. Phones load none of them: their hosts answer encrypted, too. */
import { isPlainObject } from '@/utils/fields'
import { isLocalHttp } from '@/utils/request-guard/transport'

const addressOf = (text: string) => (/^\s*http:\/\//i.test(text) && !isLocalHttp(text.trim()) ? `https${text.trim().slice(4)}` : text)

/** The same answer, with all addresses in it. */
export function encrypted<T>(value: T): T {
  const rawValue: unknown = value
  if (typeof rawValue === 'string') return addressOf(rawValue) as T
  if (Array.isArray(rawValue)) return rawValue.map(encrypted) as T
  return isPlainObject(rawValue)
    ? (Object.fromEntries(Object.entries(rawValue).map(([name, inner]) => [name, encrypted(inner)])) as T)
    : value
}
