/**
 * What staff do with the rows of a list. Each row takes one step at a time, and none keeps another waiting. After each the list
 * is read anew: only the row itself waits for that, for a while. A step that was refused leaves it as it is.
 */
import { ref } from 'vue'
import { showToast } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { requestKeys } from '@/utils/request-key'
import { within } from '@/utils/within'

type Once = ReturnType<typeof requestKeys>

/** After a step the next row moves up beneath the finger: whoever tapped twice must not take a step for it as well. */
const SECOND_TAP_MS = 500
const PATIENCE = 6000

export function useRowSteps(reload: () => Promise<unknown>) {
  const acting = ref<number[]>([])
  const isActing = (id?: number) => id !== undefined && acting.value.includes(id)
  /** Whoever taps again after a lost answer gets that answer. A guest may be called a second time, with a new key. */
  const keys = new Map<number, Once>()
  let movedAt = 0
  const hasJustMoved = () => Date.now() - movedAt < SECOND_TAP_MS

  /** Tells whether it was done. */
  async function step(id: number, send: (once: Once) => Promise<unknown>, doneKey: TextKey = 'staffFloor.done'): Promise<boolean> {
    if (isActing(id)) return false
    acting.value = [...acting.value, id]
    const free = () => {
      acting.value = acting.value.filter((other) => other !== id)
    }
    try {
      if (!keys.has(id)) keys.set(id, requestKeys())
      await send(keys.get(id)!)
      keys.delete(id)
      movedAt = Date.now()
      showToast(t(doneKey), { done: true })
      void within(PATIENCE, reload()).then(() => {
        movedAt = Date.now()
        free()
      })
      return true
    } catch (failure) {
      // The request client has told of it.
      logger.warn('操作未完成:', failure)
      free()
      return false
    }
  }

  return { isActing, hasJustMoved, step }
}
