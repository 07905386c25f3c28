/** The form of the texts: written as pairs, kept as one pack for each language, carried in the build as compressed text. */
import { gunzipSync, strFromU8 } from 'fflate'
import { hasOwn, isPlainObject } from '../fields'

/** Words of one key: Chinese first, then English. */
export type TextPair = readonly [zh: string, en: string]
export interface TextBlock {
  [key: string]: TextPair | TextBlock
}

export interface LanguagePack {
  [key: string]: unknown
}

const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/'
/** By character code: thousands of letters are read at each start, before anything can be seen. */
const SIXES = new Uint8Array(128)
for (let value = 0; value < ALPHABET.length; value++) SIXES[ALPHABET.charCodeAt(value)] = value
const sixAt = (letters: string, at: number) => SIXES[letters.charCodeAt(at)] ?? 0

/** A mini program has no `atob`. */
export function base64ToBytes(text: string): Uint8Array {
  const letters = text.replace(/[^A-Z0-9+/=]/gi, '')
  const bytes = new Uint8Array(Math.floor((letters.length * 3) / 4))
  // Beyond the end there is no code, which is not above 0 either.
  const isPresent = (at: number) => letters.charCodeAt(at) > 0 && letters[at] !== '='
  let length = 0
  for (let at = 0; at < letters.length; at += 4) {
    const bits = (sixAt(letters, at) << 18) | (sixAt(letters, at + 1) << 12) | (sixAt(letters, at + 2) << 6) | sixAt(letters, at + 3)
    bytes[length++] = bits >> 16
    if (isPresent(at + 2)) bytes[length++] = bits >> 8
    if (isPresent(at + 2) && isPresent(at + 3)) bytes[length++] = bits
  }
  return bytes.subarray(0, length)
}

/** Reads what the build packed: JSON, compressed and written as base64 everywhere but in the web app. */
export const unpack = (text: string): unknown => JSON.parse(/^[[{]/.test(text) ? text : strFromU8(gunzipSync(base64ToBytes(text))))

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
