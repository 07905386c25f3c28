/** What API objects and pages share to read the server's answers. */
import { isNotThere } from '@/api/codes'
import { flagIn, isBlank, isPlainObject, withoutNulls, type PlainRecord } from '@/utils/fields'
import { askedSizeOf } from '@/utils/request/asked-size'
import { isPassing, isRefusal, type ApiRequestError } from '@/utils/request/errors'
import { hushFailure } from '@/utils/request/failure-words'
import type { VenueCallResult, Pagination } from './types'

/** The record inside an answer, wrapped once more or not. */
export function bodyOf<T extends object>(answer: T | { data?: T } | null | undefined): Partial<T> {
  const rawAnswer: unknown = answer
  const body = isPlainObject(rawAnswer) && isPlainObject(rawAnswer.data) ? rawAnswer.data : rawAnswer
  return (isPlainObject(body) ? body : {}) as Partial<T>
}

/** For a page that has but one thing to show: whatever the server refuses it isn't there. A busy one has not answered yet. */
export const orRefused = <T,>(answer: Promise<T>): Promise<T | undefined> =>
  answer.catch((error: unknown) => {
    if (!isRefusal(error) || isPassing(error)) throw error
    hushFailure()
    return undefined
  })

/** For a page about one thing: an answer that says nothing is a failure, not a word that it is gone. */
export const orFailed = <T,>(call: Promise<T>): Promise<T> =>
  call.then((answer) => {
    if (!answer || (isPlainObject(answer) && isBlank(answer))) throw new Error('An answer that says nothing')
    return answer
  })

/** What a result inside the envelope brings. A refusal there is a failure of which the client has not told. */
export function dataOfResult<Data>(result: VenueCallResult<Data> | null | undefined): Data {
  const { code, data, message, msg } = result ?? ({} as Partial<VenueCallResult<Data>>)
  if (String(code) === '0') return data as Data
  throw Object.assign(new Error(message || msg || ''), { code, isResult: !!result })
}

/** The server has said no, also in such a result: whichever number that has, or none. */
export const wasRefused = (error: unknown): boolean => isRefusal(error) || !!(error as { isResult?: boolean } | null)?.isResult

/** For what may fail alone: nothing where no answer came. A server without such a thing has answered, a busy one hasn't. */
export const answered = <T extends object>(call: Promise<T | null | undefined>): Promise<Partial<T> | undefined> =>
  call.then(
    (answer) => answer ?? {},
    (error: unknown) => (isRefusal(error) && !isPassing(error) ? {} : undefined),
  )

/** How a server with numbers of its own says that there is no such thing, or nothing to read there: by a status alone, or in words. */
const GONE = [400, 405, 409, 410, 422]
const GONE_WORDS = /不存在|已删除|已下架|not found|(?:doesn't|does not) exist/i
function isGone(error: unknown): boolean {
  const { bizCode, statusCode, message = '' } = (error ?? {}) as Partial<ApiRequestError>
  return (bizCode ?? '') === '' ? GONE.includes(Number(statusCode)) : isRefusal(error) && GONE_WORDS.test(message)
}

/** What the server does not know is no failure for a page that can say so. */
export const orMissing = <T,>(answer: Promise<T>, ...reasons: number[]): Promise<T | undefined> =>
  answer.catch((error: unknown) => {
    if (!isNotThere(error, ...reasons) && !isGone(error)) throw error
    hushFailure()
    return undefined
  })

/** For a page that can do without the record: a status alone may also mean that this server never tells of it, and is a failure. */
export const orSaidMissing = <T,>(answer: Promise<T>, ...reasons: number[]): Promise<T | undefined> =>
  answer.catch((error: ApiRequestError) => ((error.bizCode ?? '') === '' ? answer : orMissing(answer, ...reasons)))

/** One of them tells that there is a store: not every server sends its number with it, as the page knows that already. */
const STORE_FIELDS = ['id', 'store_id', 'store_name', 'name', 'short_name', 'merchant_id', 'phone', 'phone_hotline']
/** The record of a store: in the answer itself, under `store`, or either of them under `data`. */
export function storeIn<T extends { id?: unknown; store_name?: unknown }>(answer: unknown): T | undefined {
  const { store, data } = (answer ?? {}) as { store?: unknown; data?: { store?: unknown } }
  const found = [store, data?.store, data, answer].find(isPlainObject)
  return STORE_FIELDS.some((name) => found?.[name]) ? (found as T) : undefined
}

type Listed<A> = A extends readonly (infer Row)[] | { list?: readonly (infer Row)[] } | { items?: readonly (infer Row)[] } ? Row : never
type RowOf<A> = unknown extends A ? PlainRecord : [Listed<A>] extends [never] ? PlainRecord : Listed<A>

/** The list inside a list answer, whatever it is wrapped in. */
export function extractList<T = never, A = unknown>(answer: A): ([T] extends [never] ? RowOf<A> : T)[] {
  type Row = [T] extends [never] ? RowOf<A> : T
  const rawAnswer: unknown = answer
  if (Array.isArray(rawAnswer)) return rawAnswer as Row[]
  if (!isPlainObject(rawAnswer)) return []
  const data = isPlainObject(rawAnswer.data) ? rawAnswer.data : {}
  const list = [rawAnswer.list, rawAnswer.items, rawAnswer.records, rawAnswer.data, data.list, data.items, data.data].find(Array.isArray)
  return (list ?? []) as Row[]
}

const COUNTS = ['total', 'last_page', 'total_pages', 'has_more']
const FIGURES = ['pagination', 'meta', ...COUNTS]
const tells = (record: PlainRecord, names: string[]) => names.some((name) => (record[name] ?? undefined) !== undefined)

/** Where an answer numbers its pages: in a record of their own, beside the list, or either of them under `data`. */
function pagingIn(answer: unknown): { source: PlainRecord; isTold: boolean } {
  const holders = [answer, isPlainObject(answer) && answer.data].filter(isPlainObject) as PlainRecord[]
  const holder = holders.find((record) => tells(record, FIGURES))
  const source: PlainRecord = { ...holder, ...withoutNulls((holder?.pagination ?? holder?.meta ?? {}) as PlainRecord) }
  // Which page it is says nothing of the next one.
  return { source, isTold: tells(source, COUNTS) }
}

export function readPagination(answer: unknown): Pagination {
  const { source } = pagingIn(answer)
  const total = Number(source.total ?? 0)
  const per_page = Number(source.per_page ?? source.page_size ?? askedSizeOf(answer) ?? 10)
  const last_page = Number(source.last_page ?? source.total_pages ?? Math.max(1, Math.ceil(total / Math.max(1, per_page))))
  return { current_page: Number(source.current_page ?? source.page ?? 1), per_page, total, last_page }
}

/** Without any figures a full page means that there may be more. */
export function hasMorePages(answer: unknown, page: number): boolean {
  if (!answer) return false
  const { source, isTold } = pagingIn(answer)
  const isToldMore = flagIn(source, 'has_more')
  if (tells(source, ['has_more']) && !isToldMore) return false
  const { last_page, per_page, total } = readPagination(answer)
  if (last_page > 1) return page < last_page
  const { length } = extractList(answer)
  // A total alone that is smaller than what came counts something else.
  const isSum = source.total !== undefined && (source.last_page ?? source.total_pages ?? source.has_more) === undefined && total < length
  if (!isTold || isSum) return length >= (askedSizeOf(answer) ?? Infinity)
  return isToldMore || (length >= Math.max(1, per_page) && total > length)
}

/** For a list whose answers don't number their pages: behind a full one there may be another. */
export const isFullPage = (size: number) => (answer: unknown) => extractList(answer).length >= size

/** The brands of all districts in one list, each with its district's category. */
export function flattenDistrictBrands<T = PlainRecord>(answer: unknown): (T & { category: string })[] {
  if (Array.isArray(answer)) return answer as (T & { category: string })[]
  const body = isPlainObject(answer) ? answer : {}
  const districts = body.districts ?? (body.data as PlainRecord | undefined)?.districts
  if (!Array.isArray(districts)) return []
  return districts.flatMap((district: PlainRecord | null) =>
    (Array.isArray(district?.brands) ? district.brands : [])
      .filter(Boolean)
      .map((brand: PlainRecord) => ({ ...brand, category: brand.category || district?.category || '' }) as T & { category: string }),
  )
}
