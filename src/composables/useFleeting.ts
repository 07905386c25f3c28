/** Something that is shown for a moment: a notice, a hint. What comes next takes its place, with its full time. `Infinity` keeps it. */
import { shallowRef } from 'vue'
import { usePageTimers } from './usePageTimers'

export function useFleeting<T>(ms: number) {
  const shown = shallowRef<T>()
  const { later } = usePageTimers()
  let callOff = () => {}

  function clear() {
    callOff()
    shown.value = undefined
  }
  function show(next: T, longer = ms) {
    clear()
    shown.value = next
    if (longer < Infinity) callOff = later(longer, clear)
  }
  return { shown, show, clear }
}
