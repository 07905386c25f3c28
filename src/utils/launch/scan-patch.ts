/** Offers typing a code wherever the camera cannot read it: no permission, no module, no camera at all. */
import { nativeRuntime } from '@/utils/build-env'
import { choiceDialog } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { openPermissionSettings } from '@/utils/location'
import type { CodeKind } from '@/utils/scan-code'
import { MANUAL_INPUT_TITLE, promptManualCode } from './manual-code'
import { isCameraClosed } from './permission-patch'

const say = textsOf('scanHelp')

interface ScanOptions {
  kind?: CodeKind
  success?: (result: unknown) => void
  fail?: (error: unknown) => void
  complete?: (result: unknown) => void
  [key: string]: unknown
}
type Scan = (options?: ScanOptions) => unknown

const PATCHED = '__velquorAppScanPatched'

function tell(callback: ((value: unknown) => void) | undefined, value: unknown): void {
  try {
    callback?.(value)
  } catch {
    /* what a caller's callback throws is the caller's own trouble */
  }
}

async function typeInstead(options: ScanOptions): Promise<void> {
  const code = await promptManualCode(options.kind && { placeholder: t(`manualCode.kinds.${options.kind}`) })
  if (code) tell(options.success, { result: code, scanType: '', charSet: 'utf-8' })
  else tell(options.fail, { errMsg: 'scanCode:fail cancel' })
}

type FailureKind = 'cancel' | 'permission' | 'module'

/** A text with both a cancel and a permission word is a cancel. */
function kindOf(error: unknown): FailureKind {
  const { errMsg, message } = (error ?? {}) as { errMsg?: string; message?: string }
  const text = String(errMsg ?? message ?? error).toLowerCase()
  if (text.includes('cancel')) return 'cancel'
  return /permission|denied|auth|权限/.test(text) ? 'permission' : 'module'
}

async function explain(error: unknown, options: ScanOptions): Promise<void> {
  const kind = kindOf(error)
  if (kind === 'cancel') return tell(options.fail, error)
  const choice = await choiceDialog(
    kind === 'permission'
      ? {
          title: say('noPermissionTitle'),
          note: say('noPermissionText'),
          yes: say('settings'),
          no: t(MANUAL_INPUT_TITLE),
        }
      : {
          title: say('noScannerTitle'),
          note: say('noScannerText'),
          yes: t(MANUAL_INPUT_TITLE),
          no: say('cancel'),
        },
  )
  if (choice === (kind === 'module')) return typeInstead(options)
  if (choice) openPermissionSettings('camera').catch(() => {})
  tell(options.fail, error)
}

export function patchScanCode(platform = uni as unknown as { scanCode?: Scan }): boolean {
  const marks = globalThis as Record<string, unknown>
  if (marks[PATCHED]) return false
  try {
    const original = platform.scanCode?.bind(platform)
    platform.scanCode = original
      ? (options = {}) => {
          const fail = (error: unknown) => void explain(error, options)
          const scan = () => {
            try {
              return original({ ...options, fail })
            } catch (error) {
              fail(error)
            }
          }
          // The member has read why, so for the page it is a cancel.
          const cancel = () => tell(options.fail, { errMsg: 'scanCode:fail cancel' })
          const begin = (isClosed: boolean) => (isClosed ? void explain('permission', { ...options, fail: cancel }) : scan())
          return nativeRuntime() ? void isCameraClosed().then(begin, scan) : scan()
        }
      : (options = {}) => void typeInstead(options)
    marks[PATCHED] = true
    return true
  } catch {
    return false
  }
}
