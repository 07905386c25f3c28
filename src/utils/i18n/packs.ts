/** The form of the texts: written as pairs, kept as one pack for each language. */
import { hasOwn, isPlainObject } from '../fields'

/** Words of one key: Chinese first, then English. */
export type TextPair = readonly [zh: string, en: string]
export interface TextBlock {
  [key: string]: TextPair | TextBlock
}

export interface LanguagePack {
  [key: string]: unknown
}

/** A new pack: blocks of the same name grow together, all else is taken from the addition. */
export function mergePacks(pack: LanguagePack, addition: LanguagePack): LanguagePack {
  const merged = { ...pack }
  for (const [key, value] of Object.entries(addition)) {
    const present = hasOwn(pack, key) ? pack[key] : undefined
    merged[key] = isPlainObject(present) && isPlainObject(value) ? mergePacks(present, value) : value
  }
  return merged
}

/** One language of a block of pairs. */
export function packOf(block: TextBlock, language: 0 | 1): LanguagePack {
  return Object.fromEntries(
    Object.entries(block).map(([key, value]) => [
      key,
      Array.isArray(value) ? (value[language] as string) : packOf(value as TextBlock, language),
    ]),
  )
}
