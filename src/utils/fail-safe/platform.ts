/** Wrappers around the platform's operations, so that a failure nobody asked about ends in the log and not in an error. */
import { logger } from '@/utils/log'
import { failureText } from '@/utils/platform'
import { isRegisteredPage } from '@/utils/route-guard/registered-pages'

interface Options {
  url?: string
  fail?: (error: { errMsg: string }) => void
  [key: string]: unknown
}
type Operation = ((options?: Options) => unknown) & { __failSafePatched?: boolean }
export type Platform = Record<string, Operation | undefined>

const LOGGED_OPERATIONS = [
  'getLocation',
  'chooseLocation',
  'openLocation',
  'chooseImage',
  'chooseMedia',
  'previewImage',
  'saveImageToPhotosAlbum',
  'saveVideoToPhotosAlbum',
  'getSetting',
  'openSetting',
  'authorize',
  'requestSubscribeMessage',
  'showShareMenu',
  'hideShareMenu',
  'setClipboardData',
  'getClipboardData',
  'makePhoneCall',
  'scanCode',
  'startRecord',
  'stopRecord',
]

/** Puts a wrapper in an operation's place, once; what cannot be wrapped stays as it is. */
function wrap(platform: Platform, name: string, tag: string, wrapper: (original: Operation) => Operation): void {
  try {
    const original = platform[name]
    if (typeof original !== 'function' || original.__failSafePatched) return
    const wrapped = wrapper(original.bind(platform) as Operation)
    wrapped.__failSafePatched = true
    platform[name] = wrapped
  } catch {
    logger.log(`[${tag}] fail-safe 注入失败，已跳过`)
  }
}

const asOptions = (options: unknown): Options => (options && typeof options === 'object' ? { ...options } : {})

function installNavigationFailSafe(platform: Platform): void {
  for (const name of ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab']) {
    wrap(platform, name, `nav:${name}`, (original) => (givenOptions) => {
      const options = asOptions(givenOptions)
      const url = String(options.url ?? '').trim()
      options.fail ??= (error) => logger.log(`[nav:${name}:fail]`, url, failureText(error))
      if (!/^\/pages(?:-h5)?\//.test(url) || isRegisteredPage(url)) return original(options)
      logger.log(`[nav:${name}:blocked]`, url)
      try {
        options.fail({ errMsg: `${name}:fail page not registered: ${url}` })
      } catch {
        /* the caller's own trouble */
      }
    })
  }
}

function installFailureLoggers(platform: Platform): void {
  for (const name of LOGGED_OPERATIONS) {
    wrap(platform, name, `api:${name}`, (original) => (givenOptions) => {
      const options = asOptions(givenOptions)
      options.fail ??= (error) => logger.log(`[api:${name}:fail]`, failureText(error))
      return original(options)
    })
  }
}

/** Hosts throw when no overlay is open, which is no trouble at all. WeChat would close a toast as well, unless told not to. */
function installHideLoadingFailSafe(platform: Platform): void {
  wrap(platform, 'hideLoading', 'hideLoading', (original) => (givenOptions) => {
    try {
      return original({ noConflict: true, fail: () => {}, ...asOptions(givenOptions) })
    } catch {
      return undefined
    }
  })
}

/** Mini programs refuse a dialog with more than four Chinese characters on a button: it then gets the host's own words. */
function installDialogFailSafe(platform: Platform): void {
  wrap(platform, 'showModal', 'showModal', (original) => (givenOptions) => {
    const plain = asOptions(givenOptions)
    const { success, fail } = plain
    // Without a callback the caller waits for a promise, which a callback of ours would take away.
    if (!success && !fail) return original(givenOptions)
    delete plain.confirmText
    delete plain.cancelText
    return original({
      ...givenOptions,
      fail: (error) => (/confirmText|cancelText/.test(failureText(error)) ? original(plain) : fail?.(error)),
    })
  })
}

export function installFailSafes(platform = uni as unknown as Platform): void {
  installNavigationFailSafe(platform)
  installFailureLoggers(platform)
  installHideLoadingFailSafe(platform)
  installDialogFailSafe(platform)
  if (typeof wx !== 'undefined' && (wx as unknown) !== platform) installHideLoadingFailSafe(wx as unknown as Platform)
}
