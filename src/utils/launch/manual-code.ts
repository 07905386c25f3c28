import { showToast, writeDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { withoutGroups } from '@/utils/scan-code'

/** Key of the words that stand on the dialog, and on every button that leads to it. */
export const MANUAL_INPUT_TITLE = 'manualCode.title'

export interface ManualCodeOptions {
  title?: string
  placeholder?: string
  confirmText?: string
  cancelText?: string
}

/** Asks for a code that the camera cannot read; null when nothing was entered. */
export async function promptManualCode({ title, placeholder, confirmText, cancelText }: ManualCodeOptions = {}): Promise<string | null> {
  const typed = await writeDialog({
    title: title ?? t(MANUAL_INPUT_TITLE),
    hint: placeholder ?? t('manualCode.placeholder'),
    yes: confirmText ?? t('manualCode.confirm'),
    no: cancelText ?? t('manualCode.cancel'),
  })
  const code = withoutGroups(typed ?? '')
  if (!code && typed !== undefined) showToast(t('manualCode.empty'))
  return code || null
}
