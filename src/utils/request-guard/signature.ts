/** What makes a call provable: a keyed digest and a number used once. */
import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { strToU8 } from 'fflate'

/** Texts become UTF-8 by hand, since mini programs have no TextEncoder. */
export const hmacSha256Hex = (key: string, message: string) => bytesToHex(hmac(sha256, strToU8(key), strToU8(message)))

export function createNonce(): string {
  const bytes = new Uint8Array(16)
  try {
    crypto.getRandomValues(bytes)
  } catch {
    bytes.forEach((_, index) => void (bytes[index] = Math.floor(256 * Math.random())))
  }
  return bytesToHex(bytes)
}
