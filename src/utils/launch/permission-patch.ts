/** Turns refused permissions into clear failures instead of silence, and says on Android what each is for. */
import { allowOnAndroid } from '@/utils/android-permissions'
import { nativeRuntime } from '@/utils/build-env'
import { pickDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { getPermissionStatus, isPlaceBarred, offerSettings, recordPermissionDenial } from '@/utils/location'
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
      .then(async (status) => !isPlaceBarred(status) && (status.location === 'granted' || (await allowOnAndroid('location'))))
      .catch(() => true)
      .then((isAllowed) => {
        if (!isAllowed) {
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
    const choose = (more?: object) => {
      try {
        return original({ ...options, ...more, fail })
      } catch (error) {
        fail(error)
      }
    }
    return nativeRuntime() ? void chooseSource(options.sourceType).then(choose, fail) : choose()
  }
}

/** The phone tells of it neither to who takes a picture nor to who scans: there it is a cancel. */
export const isCameraClosed = async () => !(await allowOnAndroid('camera')) || (await getPermissionStatus()).camera === 'denied'

/** Android's picker would ask a second time at once, and after another no never more. An iPhone's shows the way by itself. */
const isAlbumClosed = async () => !(await allowOnAndroid('album')) && (await getPermissionStatus()).album !== 'granted'

/** Camera and album are allowed one by one, so the member says here which it shall be. Of none an iPhone's own list tells as of a failure. */
async function chooseSource(offered: unknown): Promise<{ sourceType: string[] }> {
  const sources = ['camera', 'album'] as const
  const choices = sources.filter((source) => !Array.isArray(offered) || offered.includes(source))
  const picked = choices.length > 1 ? await pickDialog(choices.map((source) => t(`permissions.${source}From`))) : 0
  const source = picked !== undefined && choices[picked]
  if (!source) throw { errMsg: 'chooseImage:fail cancel' }
  if (await (source === 'camera' ? isCameraClosed() : isAlbumClosed())) {
    recordPermissionDenial(source)
    await offerSettings(source)
    throw { errMsg: 'chooseImage:fail cancel' }
  }
  return { sourceType: [source] }
}

export function patchPermissionGuard(platform = uni as unknown as Platform): boolean {
  const marks = globalThis as Record<string, unknown>
  if (marks[PATCHED]) return false
  marks[PATCHED] = true
  try {
    patchLocation(platform)
    patchChoosing(platform, 'chooseImage')
    patchChoosing(platform, 'chooseMedia')
    patchChoosing(platform, 'chooseVideo')
    return true
  } catch {
    return false
  }
}
