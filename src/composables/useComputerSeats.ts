/**
 * Seats that play by themselves, one step at a time:
 *   useComputerSeats({ due: () => (phase.value === 'playing' && run.value.turn > 0 ? run.value : undefined), wait: () => 460, step })
 * `due` gives what the next step is made for, another value for each: the state of the round, or a count of its moves. While it
 * gives nothing, as in a round that rests, nobody acts; a step that waits is then called off, as when the page is covered.
 */
import { onHide, onShow } from '@dcloudio/uni-app'
import { ref, watch } from 'vue'
import { usePageTimers } from './usePageTimers'

interface Seats<T> {
  due: () => T | undefined
  /** Milliseconds before each step: so it can be followed. */
  wait: () => number
  step: (due: T) => void
}

export function useComputerSeats<T>({ due, wait, step }: Seats<T>): void {
  const { later } = usePageTimers()
  const isHidden = ref(false)
  let callOff = () => {}

  onHide(() => void (isHidden.value = true))
  onShow(() => void (isHidden.value = false))
  watch(
    () => (isHidden.value ? undefined : due()),
    (next) => {
      callOff()
      callOff = next === undefined ? () => {} : later(wait(), () => step(next))
    },
    { immediate: true },
  )
}
