/**
 * What the records of all server families are made of. The records stand beside their operations in `modules/`, with the
 * server's names. Where one value travels under several names, all are listed: the normaliser that reads it decides.
 */

/** An id as pages hold it: a number from a record, or text from an address. */
export type Id = number | string
/** Yes or no as the server stores it. */
export type Flag = boolean | number

export interface Pagination {
  total: number
  current_page: number
  per_page: number
  last_page: number
  has_more?: boolean
}

export interface PagedList<Item> {
  list: Item[]
  total?: number
  has_more?: boolean
  pagination?: Pagination
}

export interface PageQuery {
  page?: number
  per_page?: number
  limit?: number
}

/** A result inside the envelope: code 0 brings `data`, any other one the words of a refusal. `dataOfResult` reads it. */
export interface VenueCallResult<Data> {
  code: number
  data?: Data
  message?: string
  msg?: string
}

/** The answer of a call that only does something: no page reads it. */
export type Done = unknown

/** A row of any ranking: what counts stands in a field of the ranking's own. */
export interface RankRow {
  user_id: number
  nickname: string
  avatar?: string
  rank: number
}
