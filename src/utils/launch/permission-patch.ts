/** Turns refused permissions into clear failures instead of silence. */
import { getPermissionStatus, recordPermissionDenial } from '@/utils/location'
import { failureText } from '@/utils/platform'

interface Options {
  success?: (result: unknown) => void
  fail?: (error: unknown) => void
  complete?: (result: unknown) => void
  [key: string]: unknown
}
type Operation = (options?: Options) => unknown
export type Platform = Record<string, Operation | undefined>

const PATCHED = '__velquorPermGuardPatched'
const REFUSED = { errMsg: 'getLocation:fail auth deny', errCode: 'PERM_DENIED' }

/** What a caller's callback throws is the caller's own trouble. */
function tell(callback: ((value: unknown) => void) | undefined, value: unknown): void {
  try {
    callback?.(value)
  } catch {
    /* see above */
  }
}

function refuse(options: Options, error: unknown): void {
  tell(options.fail, error)
  tell(options.complete, error)
}

function patchLocation(platform: Platform): void {
  const original = platform.getLocation?.bind(platform)
  if (!original) return
  platform.getLocation = (options = {}) => {
    getPermissionStatus()
      .then(
        ({ location }) => location,
        () => 'unknown',
      )
      .then((status) => {
        if (status === 'denied') {
          recordPermissionDenial('location')
          return refuse(options, REFUSED)
        }
        try {
          original(options)
        } catch (error) {
          refuse(options, { errMsg: `getLocation:fail ${error instanceof Error ? error.message : String(error)}` })
        }
      })
  }
}

function patchChoosing(platform: Platform, name: string): void {
  const original = platform[name]?.bind(platform)
  if (!original) return
  platform[name] = (options = {}) => {
    const fail = (error: unknown) => {
      const text = failureText(error).toLowerCase()
      if (/auth|deny|denied|permission|forbidden|scope/.test(text) && !text.includes('cancel')) recordPermissionDenial('album')
      tell(options.fail, error)
    }
    try {
      return original({ ...options, fail })
    } catch (error) {
      fail(error)
    }
  }
}

export function patchPermissionGuard(platform = uni as unknown as Platform): boolean {
  const marks = globalThis as Record<string, unknown>
  if (marks[PATCHED]) return false
  marks[PATCHED] = true
  try {
    patchLocation(platform)
    patchChoosing(platform, 'chooseImage')
    patchChoosing(platform, 'chooseMedia')
    return true
  } catch {
    return false
  }
}
