/** A tip that is asked about once more: eggs that were given do not come back. */
import type { Tip } from '@/api/modules/donate'
import { confirmDialog, showToast, type Question } from '@/utils/dialog'
import { logger } from '@/utils/log'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import type { TipForm } from './useTip'

interface Wishes {
  ask: () => Question
  /** What it is for: the same for something else is another tip. */
  about?: () => Partial<Tip>
  give: (body: Tip) => Promise<{ balance: number } | null>
  thanks: () => string
  failed: () => string
  log: string
}

export function useConfirmedTip(
  { receiverId, amount, message, mayTip, busy, send }: TipForm,
  { ask, about, give, thanks, failed, log }: Wishes,
) {
  return async (): Promise<void> => {
    if (!mayTip.value || busy.value || !(await confirmDialog(ask()))) return
    await send(async (once) => {
      try {
        return await give({
          ...once({ target_user_id: receiverId.value, amount: amount.value, ...about?.() }),
          message: message.value.trim(),
        })
      } catch (error) {
        logger.warn(log, error)
        if (!isAlreadyTold(error)) showToast(reasonOr(error, failed()))
        throw error
      }
    }, thanks())
  }
}
