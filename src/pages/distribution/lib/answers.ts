import { isPlainObject, type PlainRecord } from '@/utils/fields'

/** The rows of an answer, wrapped once more or not. Whoever is no distributor gets none; any other answer without a list is a failure. */
export function rowsIn<Row = PlainRecord>(answer: unknown): Row[] {
  if (answer === undefined) return []
  const { list, data } = isPlainObject(answer) ? (answer as PlainRecord) : {}
  const rows = [isPlainObject(data) && (data as PlainRecord).list, list, data].find(Array.isArray)
  if (!rows) throw new Error('An answer without a list')
  return (rows as unknown[]).filter(isPlainObject) as Row[]
}
