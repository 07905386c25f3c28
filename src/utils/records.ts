/** Careful looks at data that came from outside. */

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
