/** What makes a call provable: a keyed digest and a number used once. */
import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
// #ifndef H5
import { strToU8 } from 'fflate'
// #endif

/** Texts become UTF-8 by hand where there is no TextEncoder, as in mini programs. */
function bytesOf(text: string): Uint8Array {
  // #ifndef H5
  if (typeof TextEncoder !== 'function') return strToU8(text)
  // #endif
  return new TextEncoder().encode(text)
}

export const hmacSha256Hex = (key: string, message: string) => bytesToHex(hmac(sha256, bytesOf(key), bytesOf(message)))

export function createNonce(): string {
  const bytes = new Uint8Array(16)
  try {
    crypto.getRandomValues(bytes)
  } catch {
    bytes.forEach((_, index) => void (bytes[index] = Math.floor(256 * Math.random())))
  }
  return bytesToHex(bytes)
}
