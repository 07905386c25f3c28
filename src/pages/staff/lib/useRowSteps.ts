/**
 * What staff do with the rows of a list. Each row takes one step at a time, and none keeps another waiting. After each the list
 * is read anew: only the row itself waits for that, for a while. A step that was refused leaves it as it is.
 */
import { ref, watch, type Ref } from 'vue'
import { showToast } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { requestKeys } from '@/utils/request-key'
import { within } from '@/utils/within'

type Once = ReturnType<typeof requestKeys>

/** Once a row was taken care of, here or by a colleague, the next one moves up beneath the finger: a tap was not meant for it. */
const REST_MS = 500
const PATIENCE = 6000

interface Row {
  id: number
  status?: unknown
}

/** The `rows` tell when they have moved, for steps that are taken without a question. */
export function useRowSteps(reload: () => Promise<unknown>, rows: Ref<Row[]> = ref([])) {
  const acting = ref<number[]>([])
  const isActing = (id?: number) => id !== undefined && acting.value.includes(id)
  /** Whoever taps again after a lost answer gets that answer. A guest may be called a second time, with a new key. */
  const keys = new Map<number, Once>()
  let movedAt = 0
  const hasJustMoved = () => Date.now() - movedAt < REST_MS
  watch(rows, (now, before) => {
    if (before.some(({ id, status }, place) => now[place]?.id !== id || now[place].status !== status)) movedAt = Date.now()
  })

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
      void within(PATIENCE, reload()).then(free)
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
