/** Sizes of clothes, as shops write them: "S-XL", "36码至40码", "M/L/XXL". */

export const SIZE_KEYS = ['尺码', '尺寸', '码数', 'size', 'sizes']
export const SIZE_ORDER = ['XS', 'S', 'M', 'L', 'XL', '2XL', '3XL', '4XL', '5XL', '6XL']
const ONE_SIZE = ['均码', 'F', 'FREE']
const WIDEST_RANGE = 50

export const isSizeKey = (key: unknown) =>
  SIZE_KEYS.includes(
    String(key ?? '')
      .trim()
      .toLowerCase(),
  )

const bare = (text: unknown) =>
  String(text ?? '')
    .replace(/\s/g, '')
    .toUpperCase()
const isNumber = (text: string) => /^\d+$/.test(text)

export function normalizeSizeToken(text: unknown): string {
  const size = bare(text)
  if (size === '均码' || size === '均码装') return '均码'
  const letters = size.replaceAll('码', '')
  return /^X{2,}L$/.test(letters) ? `${letters.length - 1}XL` : letters
}

/** A range gives all its sizes, a single size stays as it was written, anything else gives none. */
export function expandSizeRange(text: unknown): string[] {
  const size = normalizeSizeToken(text)
  const ends = size.split(/[-~至]+/).filter(Boolean)
  if (ends.length !== 2) return SIZE_ORDER.includes(size) || isNumber(size) || ONE_SIZE.includes(size) ? [bare(text)] : []
  const [low, high] = ends.map(normalizeSizeToken) as [string, string]
  const [from, to] = [SIZE_ORDER.indexOf(low), SIZE_ORDER.indexOf(high)]
  if (from >= 0 && to >= from) return SIZE_ORDER.slice(from, to + 1)
  const span = isNumber(low) && isNumber(high) ? Number(high) - Number(low) : -1
  return span >= 0 && span <= WIDEST_RANGE ? Array.from({ length: span + 1 }, (_, step) => String(Number(low) + step)) : []
}

export function addUniqueValues(target: string[], items: unknown[]): string[] {
  for (const item of items) {
    const text = item ? String(item).trim() : ''
    if (text && !target.includes(text)) target.push(text)
  }
  return target
}

export function splitSizeValues(value: unknown): string[] {
  const pieces = Array.isArray(value)
    ? value.flatMap(splitSizeValues)
    : String(value ?? '')
        .trim()
        .split(/[,，、/|;；]+/)
        .flatMap(expandSizeRange)
  return addUniqueValues([], pieces)
}

const TOKEN = String.raw`(?:\d?X{0,4}[SML]|\d{2,3}|均码|F|FREE)`
const LABELLED = new RegExp(String.raw`(?:尺码|尺寸|码数)\s*[：:]\s*(${TOKEN}(?:\s*[-~至]\s*${TOKEN})?)`, 'gi')

/** "颜色：黑色 尺码：S-XL" names four. */
export const sizesInText = (text: unknown) =>
  addUniqueValues(
    [],
    [...String(text ?? '').matchAll(LABELLED)].flatMap(([, size]) => expandSizeRange(size)),
  )
