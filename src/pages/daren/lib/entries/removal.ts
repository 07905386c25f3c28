/*
 * Asks before something is deleted, with the caller's words and the same two buttons.
 */
import { confirmDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'

export interface Removal {
  title: string
  note: string
}

export const confirmRemoval = (removal: Removal) =>
  confirmDialog({ ...removal, yes: t('common.delete'), no: t('common.cancel'), danger: true })
