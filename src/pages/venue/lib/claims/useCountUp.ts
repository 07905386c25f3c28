/** Eggs that have just come, counted before the member's eyes. */
import { ref } from 'vue'
import { usePageTimers } from '@/composables/usePageTimers'

const STEP = 40
const LASTS = 1100
const STAYS = 2600

export function useCountUp() {
  const { every, later } = usePageTimers()
  const isShown = ref(false)
  const shown = ref(0)
  let stop = () => {}

  function play(target: number): void {
    stop()
    if (!(target > 0)) return
    const start = Date.now()
    isShown.value = true
    shown.value = 0
    const end = every(STEP, () => {
      const share = Math.min(1, (Date.now() - start) / LASTS)
      shown.value = Math.round(target * (1 - (1 - share) ** 3))
      if (share < 1) return
      end()
      stop = later(STAYS, () => {
        isShown.value = false
      })
    })
    stop = end
  }

  return { isShown, shown, play }
}
