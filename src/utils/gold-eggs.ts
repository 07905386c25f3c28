/** How amounts of gold eggs are written and read. */

export type EggSegment = { kind: 'text'; value: string } | { kind: 'egg' }

const UNIT = '(?:gold eggs?|金蛋|鸭蛋)'
const NUMBER = '\\d[\\d,.]*'
const AMOUNT = new RegExp(
  [`([+-]?)(${NUMBER})\\s*${UNIT}`, `${UNIT}\\s*[×x]\\s*([+-]?${NUMBER})`, `${UNIT}\\s*[:：]?\\s*([+-]?${NUMBER})`].join('|'),
  'gi',
)

/** Cuts a text at its amounts of gold eggs; the symbol takes the place of the words. */
export function splitEggText(text: string | number | null | undefined): EggSegment[] {
  const source = String(text ?? '')
  const segments: EggSegment[] = []
  const add = (value: string) => value && segments.push({ kind: 'text', value })
  let end = 0
  for (const match of source.matchAll(AMOUNT)) {
    const [all, sign = '', before, times, after] = match
    add(source.slice(end, match.index))
    add(sign)
    segments.push({ kind: 'egg' })
    add(before ?? (times === undefined ? (after ?? '') : `×${times}`))
    end = match.index + all.length
  }
  add(source.slice(end))
  return segments
}

/** A price as a number, whether it came as 1500, "1,500" or "1.2万"; what is no number is 0. */
export function parseAmount(value: unknown): number {
  if (typeof value === 'number') return Number.isFinite(value) ? value : 0
  const text = String(value ?? '')
    .replaceAll(',', '')
    .trim()
  const number = text.endsWith('万') ? Number(text.slice(0, -1)) * 10_000 : Number(text.replace(/[^\d.-]/g, ''))
  return Number.isFinite(number) ? number : 0
}

/** 1286 → "1,286" */
export const formatCount = (value: unknown): string => String(Math.trunc(parseAmount(value))).replace(/\B(?=(\d{3})+$)/g, ',')
