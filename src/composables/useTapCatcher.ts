/**
 * The ground of a dialog stays a moment longer than the dialog. Who taps twice would otherwise hit what lay beneath it:
 *   const catchesTaps = useTapCatcher(() => props.visible)
 */
import { computed, ref, watch, type ComputedRef } from 'vue'

const SECOND_TAP_MS = 350

export function useTapCatcher(isOpen: () => boolean): ComputedRef<boolean> {
  const hasJustClosed = ref(false)
  let closings = 0
  watch(isOpen, (open) => {
    const closing = ++closings
    hasJustClosed.value = !open
    if (!open) setTimeout(() => void (closing === closings && (hasJustClosed.value = false)), SECOND_TAP_MS)
  })
  return computed(() => isOpen() || hasJustClosed.value)
}
