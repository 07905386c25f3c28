/** What the server answers a distributor, in each of its forms. */
import { isRefused } from '@/api/codes'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { isPlainObject, rowsOf, type PlainRecord } from '@/utils/fields'
import { hushFailure } from '@/utils/request/failure-words'

/** A server may say it in words alone, unless they tell of trouble. A status without any says nothing of the member. */
const isNone = (error: unknown) =>
  isRefused(error, DISTRIBUTION_REFUSED.notDistributor) ||
  /^(?!.*(?:失败|异常|繁忙|稍后|重试|冻结|停用|禁用)).*分销员/.test(String((error as Error | null)?.message))

/** Nothing for whoever is no distributor: the page then says how to become one. An empty answer only says that there is nothing yet. */
export async function ifDistributor<Answer extends object>(call: Promise<Answer | null>): Promise<Answer | undefined> {
  try {
    return (await call) ?? ({} as Answer)
  } catch (error) {
    if (!isNone(error)) throw error
    hushFailure()
    return undefined
  }
}

/** The rows of an answer, wrapped once more or not. Without a list there are none; anything else in its place is a failure. */
export function rowsIn<Row = PlainRecord>(answer: unknown): Row[] {
  const { list, data } = (isPlainObject(answer) ? answer : { list: answer }) as PlainRecord
  const found = [...(isPlainObject(data) ? [(data as PlainRecord).list, list] : [list, data])].filter(
    (rows) => (rows ?? undefined) !== undefined,
  )
  const rows = found.find(Array.isArray)
  if (!rows && found.length) throw new Error('An answer without a list')
  return rowsOf(rows) as Row[]
}
