import { confirmDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import './texts'

/** Whether a game in which somebody has moved may be given up for a new one. */
export const wantsRestart = () =>
  confirmDialog({ title: t('boardGame.restartTitle'), yes: t('gameKit.restart'), no: t('boardRoom.playOn') })
