/** The form of the texts: written as pairs, kept as one pack for each language, carried in the build as compressed text. */
import { gunzipSync, strFromU8 } from 'fflate'
import { hasOwn, isPlainObject } from '../records'

/** Words of one key: Chinese first, then English. */
export type TextPair = readonly [zh: string, en: string]
export interface TextBlock { [key: string]: TextPair | TextBlock }

export interface LanguagePack { [key: string]: unknown }

const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/'
const SIXES = new Map([...ALPHABET].map((letter, value) => [letter, value]))

/** A mini program has no `atob`. */
export function base64ToBytes(text: string): Uint8Array {
  const letters = text.replace(/[^A-Z0-9+/=]/gi, '')
  const bytes = new Uint8Array(Math.floor(letters.length * 3 / 4))
  let length = 0
  for (let at = 0; at < letters.length; at += 4) {
    const [first = 0, second = 0, third, fourth] = [0, 1, 2, 3].map((step) => SIXES.get(letters[at + step]!))
    bytes[length++] = first << 2 | second >> 4
    if (third !== undefined)
      bytes[length++] = second << 4 | third >> 2
    if (third !== undefined && fourth !== undefined)
      bytes[length++] = third << 6 | fourth
  }
  return bytes.subarray(0, length)
}

/** Reads what the build packed: base64 text of gzip-compressed JSON. */
export const unpack = (text: string): unknown => JSON.parse(strFromU8(gunzipSync(base64ToBytes(text))))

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
  return Object.fromEntries(Object.entries(block).map(([key, value]) =>
    [key, Array.isArray(value) ? value[language] as string : packOf(value as TextBlock, language)]))
}
