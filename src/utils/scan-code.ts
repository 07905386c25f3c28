/** Codes that the camera reads. Where it can't, they are typed, and the kind tells what to type. */
import { callPlatform } from './platform'

export type CodeKind = 'table' | 'goods' | 'guest' | 'voucher' | 'ticket' | 'treasure' | 'scene'

export const scanCode = (kind: CodeKind, options: { scanType?: string[]; onlyFromCamera?: boolean } = {}) =>
  callPlatform('scanCode', { ...options, kind } as object) as Promise<{ result?: string; path?: string }>

/** A table's own number or name, "A3" or "院子 9", which is enough where the shop is known. Codes such as "t12" name a shop. */
export const tableNumberIn = (typed = ''): string =>
  /^(?![st]\d+$)(?=.*\d)[\da-zA-Z\u00C0-\u024F\u3007\u3400-\u9FFF -]{1,8}$/.exec(typed.trim())?.[0] ?? ''

/** Long numbers are shown in groups, and typed or copied so. */
export const withoutGroups = (code: string): string => (/^[\d\s]+$/.test(code) ? code.replace(/\s+/g, '') : code.trim())

/** The code that a scanned address carries as its parameter "code", else the whole text. */
export function codeIn(scanned: unknown): string {
  const text = String(scanned ?? '').trim()
  const found = /(?:^|[?&])code=([^&]*)/.exec(text)?.[1]
  if (found === undefined) return text
  try {
    return decodeURIComponent(found)
  } catch {
    return found
  }
}
