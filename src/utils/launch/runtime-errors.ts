/** Uncaught errors: the last ones stay in storage, and the member is told once. */
import { registerStorageKeys } from '@/utils/diagnostics'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { noticeDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'

const STORE_KEY = 'velquor_runtime_errors'
const MOST_ENTRIES = 10
const DIALOG_DELAY = 400
registerStorageKeys({ keep: [STORE_KEY] })

/** Noise of the hosts themselves. */
const RUNTIME_IGNORE_PATTERNS = [
  /module '.+' is not defined, require args is/i,
  /Component is not found in path/i,
  /wx:\/\/not-found/i,
  /routeDone with a webviewId .* is not found/i,
  /rendererScriptError/i,
  /webviewScriptError/i,
  /reading 'addListener'/i,
  /__subPageFrameEndTime__/i,
  /__wxAppCode__/i,
]

interface RuntimeError {
  t: number
  message: string
  stack: string
}

let wasTold = false

export function handleRuntimeError(message: string, stack = ''): void {
  if (RUNTIME_IGNORE_PATTERNS.some((pattern) => pattern.test(`${message}\n${stack}`))) {
    logger.log('[runtime:ignored]', message)
    return
  }
  const stored = readStorageSafe<unknown>(STORE_KEY, [])
  writeStorageSafe(
    STORE_KEY,
    [{ t: Date.now(), message, stack: stack.slice(0, 1200) }, ...(Array.isArray(stored) ? (stored as RuntimeError[]) : [])].slice(
      0,
      MOST_ENTRIES,
    ),
  )

  if (wasTold) return
  wasTold = true
  setTimeout(() => {
    void noticeDialog({
      title: t('runtimeError.title'),
      note: (message || t('runtimeError.unknown')).slice(0, 480),
      ok: t('runtimeError.gotIt'),
    })
  }, DIALOG_DELAY)
}
