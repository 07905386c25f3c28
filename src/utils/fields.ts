/**
 * Reads data that came from outside: answers, addresses, what was stored long ago. They may lack a thing, name it in several
 * ways or send it in another type. Names are tried in the order in which they are given.
 */

export type PlainRecord = Record<string, unknown>

export const isPlainObject = (value: unknown): value is PlainRecord => !!value && typeof value === 'object' && !Array.isArray(value)

/** Keys such as "constructor" exist on every object. */
export const hasOwn = (record: object, key: string): boolean => Object.prototype.hasOwnProperty.call(record, key)

/** An object from a text or from itself; anything else gives an empty one. */
export function recordOf(value: unknown): PlainRecord {
  try {
    const read: unknown = typeof value === 'string' ? JSON.parse(value) : value
    return isPlainObject(read) ? read : {}
  } catch {
    return {}
  }
}

/** The records of a list; what is no list has none. */
export const rowsOf = (value: unknown): PlainRecord[] => (Array.isArray(value) ? value.filter(isPlainObject) : [])

const isPresent = (value: unknown) => value !== undefined && value !== null

/** The first value that is there, as a number; an empty text is not there, and what is no number is 0. */
export function numberOf(...values: unknown[]): number {
  const number = Number(values.find((value) => isPresent(value) && value !== ''))
  return Number.isFinite(number) ? number : 0
}

/** The first value that counts something: a 0 leaves the word to the next one. */
export const countOf = (...values: unknown[]): number => values.map((value) => numberOf(value)).find(Boolean) ?? 0

/** The first value that says something, as text without blanks around it: 0 and false say nothing. */
export const textOf = (...values: unknown[]): string =>
  values.map((value) => (value && !isPlainObject(value) ? String(value).trim() : '')).find(Boolean) ?? ''

/** A code or a state, however it is written. */
export const wordOf = (...values: unknown[]): string => textOf(...values).toLowerCase()

/** The first field that is there, also when it is 0 or empty. */
export const presentIn = (record: PlainRecord, ...names: string[]): unknown => names.map((name) => record[name]).find(isPresent)

/** The first field that says something. */
export const filledIn = (record: PlainRecord, ...names: string[]): unknown => names.map((name) => record[name]).find(Boolean)

export const numberIn = (record: PlainRecord, ...names: string[]): number => numberOf(...names.map((name) => record[name]))

export const countIn = (record: PlainRecord, ...names: string[]): number => countOf(...names.map((name) => record[name]))

export const textIn = (record: PlainRecord, ...names: string[]): string => textOf(...names.map((name) => record[name]))

/** What a field, a picker or a slider tells with its event. */
export const valueIn = (event: unknown): string => String((event as { detail: { value: unknown } }).detail.value)
