/** One step of the staff on the floor: told once it is done, and followed by what the list looks like now. */
import { ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { requestKeys } from '@/utils/request-key'
import { settled } from './settled'

type Once = ReturnType<typeof requestKeys>

/** `reload` reads the list anew; a step that was refused leaves it as it is. */
export function useFloorStep(reload: () => Promise<void>) {
  /** The entry whose buttons wait. */
  const actingOn = ref(0)
  /** Whoever taps again after a lost answer gets that answer. A guest may be called a second time, with a new key. */
  let once = requestKeys()

  const { run: step } = useAction(async <Answer,>(id: number, send: (once: Once) => Promise<Answer>) => {
    actingOn.value = id
    try {
      await send(once)
      once = requestKeys()
      showToast(t('staffFloor.done'), { done: true })
      await reload()
      await settled()
      return true
    } finally {
      actingOn.value = 0
    }
  })

  return { actingOn, step }
}
