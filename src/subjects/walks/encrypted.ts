/** Old records of the walks name plain addresses of pictures and pages. Phones load none of them: their hosts answer encrypted, too. */
import { isPlainObject } from '@/utils/fields'
import { isLocalHttp } from '@/utils/request-guard/transport'

const addressOf = (text: string) => (/^\s*http:\/\//i.test(text) && !isLocalHttp(text.trim()) ? `https${text.trim().slice(4)}` : text)

/** The same answer, with all addresses in it. */
export function encrypted<T>(value: T): T {
  const given: unknown = value
  if (typeof given === 'string') return addressOf(given) as T
  if (Array.isArray(given)) return given.map(encrypted) as T
  return isPlainObject(given) ? (Object.fromEntries(Object.entries(given).map(([name, inner]) => [name, encrypted(inner)])) as T) : value
}
