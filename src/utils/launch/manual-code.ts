import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'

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
  const { confirm, content = '' } = await callPlatform('showModal', {
    title: title ?? t(MANUAL_INPUT_TITLE),
    editable: true,
    placeholderText: placeholder ?? t('manualCode.placeholder'),
    confirmText: confirmText ?? t('manualCode.confirm'),
    cancelText: cancelText ?? t('manualCode.cancel'),
  }).catch(() => ({ confirm: false, content: '' }))
  if (!confirm) return null
  const code = content.trim()
  if (!code) uni.showToast({ title: t('manualCode.empty'), icon: 'none' })
  return code || null
}
