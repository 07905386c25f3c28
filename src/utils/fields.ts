/**
 * Reads data that came from outside: answers, addresses, what was stored long ago. They may lack a thing, name it in several
 * ways or send it in another type. Names are tried in the order in which they are given.
 */

export type PlainRecord = Record<string, unknown>

/** Names of a record's fields, so that a field which the server renames is found in every place that reads it. */
export type FieldOf<R> = R extends unknown ? string & keyof R : never

/** What is known of a value stays known; where nothing is, any field may be asked for. */
type Known<R> = [FieldOf<R>] extends [never] ? PlainRecord : R
type RecordIn<T> = Known<Exclude<Extract<T, object>, readonly unknown[]>>
type RowIn<T> = Known<T extends readonly (infer Row)[] ? Extract<Row, object> : never>

/**
 * A record as it comes from outside: its fields, and those of the records inside it, have the names of its type, but
 * nobody knows yet what they hold.
 */
export type Foreign<R> = { [Name in keyof R]?: ForeignValue<R[Name]> }
type ForeignValue<T> = [FieldOf<T extends readonly (infer Row)[] ? Extract<Row, object> : Extract<T, object>>] extends [never]
  ? unknown
  : T extends readonly (infer Row)[]
    ? Foreign<Row>[]
    : T extends object
      ? Foreign<T>
      : T

export const isPlainObject = <T,>(value: T): value is T & ([FieldOf<Extract<T, object>>] extends [never] ? PlainRecord : object) =>
  !!value && typeof value === 'object' && !Array.isArray(value)

/** Keys such as "constructor" exist on every object. */
export const hasOwn = (record: object, key: string): boolean => Object.prototype.hasOwnProperty.call(record, key)

/** An object from a text or from itself; anything else gives an empty one. */
export function recordOf<T>(value: T): Partial<RecordIn<T>> {
  try {
    const read: unknown = typeof value === 'string' ? JSON.parse(value) : value
    return (isPlainObject(read) ? read : {}) as Partial<RecordIn<T>>
  } catch {
    return {} as Partial<RecordIn<T>>
  }
}

/** The records of a list; what is no list has none. */
export const rowsOf = <T,>(value: T): RowIn<T>[] => (Array.isArray(value) ? value.filter(isPlainObject) : []) as RowIn<T>[]

const isPresent = (value: unknown) => value !== undefined && value !== null

/** Also of "1,500.00"; NaN for what is none. */
export const parseNumber = (value: unknown): number => Number(typeof value === 'string' ? value.replace(/,(?=\d{3}(?:\D|$))/g, '') : value)

/** The first value that is there, as a number; an empty text is not there, and what is no number is 0. */
export function numberOf(...values: unknown[]): number {
  const number = parseNumber(values.find((value) => isPresent(value) && value !== ''))
  return Number.isFinite(number) ? number : 0
}

/** The first value that counts something: a 0 leaves the word to the next one. */
export const countOf = (...values: unknown[]): number => values.map((value) => numberOf(value)).find(Boolean) ?? 0

/** The first value that says something, as text without blanks around it: 0 and false say nothing. */
export const textOf = (...values: unknown[]): string =>
  values.map((value) => (value && !isPlainObject(value) ? String(value).trim() : '')).find(Boolean) ?? ''

/** An id as it came: one that is no number, or too long for one, stays text. Without any it is 0. */
export function idOf(...values: unknown[]): number | string {
  const text = textOf(...values)
  return String(Number(text)) === text ? Number(text) : text || 0
}

/** A code or a state, however it is written. */
export const wordOf = (...values: unknown[]): string => textOf(...values).toLowerCase()

const valuesIn = <R extends object>(record: R | null | undefined, names: FieldOf<R>[]): unknown[] =>
  names.map((name) => (record as PlainRecord | null | undefined)?.[name])

/** The first field that is there, also when it is 0 or empty. */
export const presentIn = <R extends object>(record: R | null | undefined, ...names: FieldOf<R>[]): unknown =>
  valuesIn(record, names).find(isPresent)

/** The first field that says something. */
export const filledIn = <R extends object>(record: R | null | undefined, ...names: FieldOf<R>[]): unknown =>
  valuesIn(record, names).find(Boolean)

export const numberIn = <R extends object>(record: R | null | undefined, ...names: FieldOf<R>[]): number =>
  numberOf(...valuesIn(record, names))

export const countIn = <R extends object>(record: R | null | undefined, ...names: FieldOf<R>[]): number =>
  countOf(...valuesIn(record, names))

/** The same, but undefined where the record names no figure at all: nobody knows then that it is 0. */
export const figureIn = <R extends object>(record: R | null | undefined, ...names: FieldOf<R>[]): number | undefined =>
  valuesIn(record, names).some((value) => isPresent(value) && value !== '') ? countIn(record, ...names) : undefined

/** The same of the first name that is told, also when it is 0: the names behind it may count more than it does. */
export const toldIn = <R extends object>(record: R | null | undefined, ...names: FieldOf<R>[]): number | undefined =>
  figureIn(record, ...names) === undefined ? undefined : numberIn(record, ...names)

export const textIn = <R extends object>(record: R | null | undefined, ...names: FieldOf<R>[]): string => textOf(...valuesIn(record, names))

/** Whether one of the fields says yes. Some answers write yes and no as "1" and "0". */
export const flagIn = <R extends object>(record: R | null | undefined, ...names: FieldOf<R>[]): boolean =>
  valuesIn(record, names).some((value) => !!value && value !== '0' && value !== 'false')

/** Whether a value says yes: as true, 1 or "1". Another number, such as a status, is no yes. */
export const isYes = (value: unknown): boolean => Number(value) === 1

/** Whether a value says no; what is missing says nothing. */
export const isNo = (value: unknown): boolean => value === false || value === 0

/** What a field, a picker or a slider tells with its event. */
export const valueIn = (event: unknown): string => String((event as { detail: { value: unknown } }).detail.value)

/** A record that has no fields, or none that says anything. */
export const isBlank = (record: object): boolean => !Object.values(record).some(isPresent)

/** A record without the fields that say nothing: a default then counts for them too. */
export const withoutNulls = <R extends object>(record: R): R =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => isPresent(value))) as R
