/** How tokens lie in storage: reversed, between two pieces of the device id. A stored form, no encryption. */

import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const DEVICE_KEY = 'auth_device_id'
const MARK = 'device_'
const EDGE = 8

/** What the device has no room for. */
let unkeptId = ''

export function getDeviceId(): string {
  const knownId = readStorageSafe<unknown>(DEVICE_KEY, unkeptId)
  if (knownId) return String(knownId)
  const id = `${MARK}${Date.now()}_${Math.random().toString(36).slice(2, 11)}`
  if (!writeStorageSafe(DEVICE_KEY, id)) unkeptId = id
  return id
}

const reversed = (text: string) => [...text].reverse().join('')

/** Signed tokens have three parts. */
export const isSignedToken = (text: string) => text.split('.').length === 3

export function scrambleToken(token: string): string {
  if (!token) return ''
  try {
    const device = getDeviceId()
    return encodeURIComponent(device.slice(0, EDGE) + reversed(token) + device.slice(-EDGE))
  } catch {
    return token
  }
}

export function storeScrambled(key: string, token: string): void {
  try {
    uni.setStorageSync(key, scrambleToken(token))
  } catch {
    /* a full storage: the old form stays readable */
  }
}

/** A token that another device id scrambled is stored anew under its key. */
export function unscrambleToken(stored: string, key: string): string {
  if (!stored) return ''
  try {
    const device = getDeviceId()
    const text = decodeURIComponent(stored)
    const token = reversed(text.slice(EDGE, -EDGE))
    if (text.startsWith(device.slice(0, EDGE)) && text.endsWith(device.slice(-EDGE))) return token
    // A long token in the clear has three parts as well, but not this mark.
    if (text.length > 24 && text.startsWith(MARK) && isSignedToken(token)) {
      storeScrambled(key, token)
      return token
    }
  } catch {
    /* not ours */
  }
  return ''
}
