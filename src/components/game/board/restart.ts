import type { Ref } from 'vue'
import type { GamePhase } from '@/composables/useGameRound'
import { confirmDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import './texts'

/** Whether a game in which somebody has moved may be given up for a new one. */
export const wantsRestart = () =>
  confirmDialog({ title: t('boardGame.restartTitle'), yes: t('gameKit.restart'), no: t('boardRoom.playOn') })

/** Puts something else in place of the round, after asking whoever has `moved` in it. Meanwhile it may have ended by itself. */
export async function replaceRound(phase: Readonly<Ref<GamePhase>>, moved: unknown, next: () => unknown): Promise<void> {
  const before = phase.value
  const isSure = before !== 'playing' || !moved || (await wantsRestart())
  if (isSure && phase.value === before) void next()
}
