import { REFUSED } from '@/api/codes'
import { cityNamed } from '@/utils/i18n/cities'
import { refuse } from './refusal'

const MAX_TEXT = 5000
const MAX_PAGE = 100
/** A small text holds thousands of entries, and looking into each would hold up everybody. */
const MAX_LIST = 200
/** All of a long text would be tried for seconds. */
const MAX_PATH = 200
/** Blanks, and signs that take no room, are no text. */
const SHOWS = /[^\s\p{Default_Ignorable_Code_Point}]/u
/** Signs that turn the direction in which all after them is written, also what the page says there. */
const TURNS = /\p{Bidi_Control}/gu
/** Not "0x64", nor "1e3". */
const DECIMAL = /^[-+]?(?:\d+(?:\.\d*)?|\.\d+)$/
const OUR_PICTURE = /\/(?:uploads|looks|static\/images)\/[\w/-]+\.(?:png|jpg|gif|webp|heic)$/

export interface PageWish {
  page: number
  size: number
  offset: number
}

/**
 * Reads what a caller sent, whatever carried it: the path, the body or the query, in this order. A value of the wrong
 * type is refused with its name. A field without a fallback must be there.
 */
export class Input {
  constructor(
    private readonly sources: Record<string, unknown>[],
    private readonly isOwnUpload: (path: string) => boolean = () => false,
  ) {}

  /** As it came, undefined when absent, null or empty. */
  raw(name: string): unknown {
    const value = this.sources.find((source) => Object.hasOwn(source, name))?.[name]
    return value === null || value === '' ? undefined : value
  }

  has(name: string): boolean {
    return this.raw(name) !== undefined
  }

  text(name: string, fallback?: string, max = MAX_TEXT): string {
    const value = this.raw(name) ?? fallback ?? missing(name)
    if (typeof value !== 'string' && typeof value !== 'number') return wrong(name)
    const plainText = String(value).replace(TURNS, '')
    const text = SHOWS.test(plainText) ? plainText.trim() : ''
    if (!text && fallback === undefined) return missing(name)
    return [...text].length > max ? refuse(REFUSED.badRequest, `最多 ${max} 个字`) : text
  }

  /** A city is known with and without the word for it, and by its English name. */
  city(name = 'city'): string {
    return cityNamed(this.text(name, '', 30))
  }

  /** Where the caller stands, if the app could tell. */
  place(latitude = 'latitude', longitude = 'longitude'): { latitude: number; longitude: number } | undefined {
    return this.has(latitude) && this.has(longitude) ? { latitude: this.number(latitude), longitude: this.number(longitude) } : undefined
  }

  /** A password, with its blanks. */
  secret(name: string): string {
    const value = this.raw(name)
    return value === undefined ? '' : typeof value === 'string' && value.length <= 100 ? value : wrong(name)
  }

  number(name: string, fallback?: number): number {
    const value = this.raw(name) ?? fallback ?? missing(name)
    const number = typeof value === 'string' && DECIMAL.test(value.trim()) ? Number(value) : value
    return typeof number === 'number' && Number.isFinite(number) ? number : wrong(name)
  }

  /** A whole number between `min` and `max`. */
  integer(name: string, fallback?: number, min = Number.MIN_SAFE_INTEGER, max = Number.MAX_SAFE_INTEGER): number {
    const number = this.number(name, fallback)
    return Number.isInteger(number) && number >= min && number <= max ? number : wrong(name)
  }

  /** An id, as number or digits. */
  id(name = 'id'): number {
    return this.integer(name, undefined, 1)
  }

  flag(name: string, fallback = false): boolean {
    const value = this.raw(name) ?? fallback
    return value === true || value === 1 || value === '1' || value === 'true'
  }

  oneOf<Choice extends string>(name: string, choices: readonly Choice[], fallback?: Choice): Choice {
    const text = this.text(name, fallback)
    return choices.find((choice) => choice === text) ?? wrong(name)
  }

  /** What a table of ours holds under the name that was sent; only its own entries count. */
  pick<Entry>(name: string, table: Record<string, Entry>): Entry | undefined {
    const key = this.text(name, '')
    return Object.hasOwn(table, key) ? table[key] : undefined
  }

  list<Item = unknown>(name: string, fallback?: Item[], most = MAX_LIST): Item[] {
    const value = this.raw(name) ?? fallback ?? missing(name)
    if (!Array.isArray(value)) return wrong(name)
    return value.length > most ? refuse(REFUSED.badRequest, `${name}不能超过${most}项`) : (value as Item[])
  }

  /** Each as `text` takes it, without the empty ones. */
  texts(name: string, max: number): string[] {
    return this.list(name, [])
      .map((text) => new Input([{ [name]: text }]).text(name, '', max))
      .filter(Boolean)
  }

  /** Pictures that the member uploaded, or that come with the app, or were there before. Some forms send the list as its JSON text. */
  pictures(name: string, most: number, before: string[] = []): string[] {
    const sent = this.raw(name)
    return this.paths(typeof sent === 'string' ? listIn(sent, name) : this.list(name, []), most, before)
  }

  /** The same of records that say more about each picture than its `url`; those that were there before may come as text. */
  picturesOf(name: string, most: number, before: string[] = []): string[] {
    return this.paths(
      this.list<string | { url?: unknown } | null>(name, []).map((picture) => (typeof picture === 'string' ? picture : picture?.url)),
      most,
      before,
    )
  }

  private paths(addresses: unknown[], most: number, before: string[] = []): string[] {
    return addresses.length > most
      ? refuse(REFUSED.badRequest, `最多${most}张图片`)
      : addresses.map((address) => before.find((path) => path === address) ?? this.pathOf(address))
  }

  /** One such picture, or empty for none. */
  picture(name: string): string {
    return this.has(name) ? this.pathOf(this.text(name)) : ''
  }

  /** Only the path is kept: another server would learn who looks at its pictures. */
  private pathOf(address: unknown): string {
    const path = OUR_PICTURE.exec(String(address).slice(-MAX_PATH))?.[0]
    return path && (!path.startsWith('/uploads/') || this.isOwnUpload(path)) ? path : refuse(REFUSED.badRequest, '图片需要先上传')
  }

  record(name: string, fallback?: Record<string, unknown>): Record<string, unknown> {
    const value = this.raw(name) ?? fallback ?? missing(name)
    return typeof value === 'object' && !Array.isArray(value) ? (value as Record<string, unknown>) : wrong(name)
  }

  /** Which part of a list is wanted, under the names that the app's lists use for it. */
  page(defaultSize = 10): PageWish {
    const page = this.integer('page', 1, 1)
    const name = ['per_page', 'page_size', 'pageSize', 'limit', 'size'].find((name) => this.has(name)) ?? 'per_page'
    const size = Math.min(this.integer(name, defaultSize, 1), MAX_PAGE)
    return { page, size, offset: (page - 1) * size }
  }
}

function listIn(text: string, name: string): unknown[] {
  try {
    const list: unknown = JSON.parse(text)
    return Array.isArray(list) ? list : wrong(name)
  } catch {
    return wrong(name)
  }
}

const missing = (name: string): never => refuse(REFUSED.badRequest, `缺少参数：${name}`)
const wrong = (name: string): never => refuse(REFUSED.badRequest, `参数不正确：${name}`)
