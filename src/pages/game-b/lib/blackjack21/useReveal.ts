/** At the end of a round the dealer lays one card after another. */
import { ref } from 'vue'
import { usePageTimers } from '@/composables/usePageTimers'

const REVEAL_MS = 640

export function useReveal() {
  const timers = usePageTimers()
  /** How many of the cards that the dealer drew lie on the table. */
  const revealed = ref(0)
  const isRevealing = ref(false)
  let callOff = () => {}

  function clear() {
    callOff()
    revealed.value = 0
    isRevealing.value = false
  }

  /** The card that lay face down is seen first. */
  function reveal(draws: number, done: () => void) {
    clear()
    isRevealing.value = true
    const next = () => {
      if (revealed.value < draws) {
        revealed.value++
        callOff = timers.later(REVEAL_MS, next)
        return
      }
      isRevealing.value = false
      done()
    }
    callOff = timers.later(REVEAL_MS, next)
  }

  return { revealed, isRevealing, reveal, clear }
}
