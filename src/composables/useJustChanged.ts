/**
 * Many people tap twice, and the second tap is meant for what stood there before. So a control whose meaning has changed,
 * or that took the place of another one, says for a moment that it is new, and lies under a `pk-rest` then.
 */
import { onBeforeUnmount, onUnmounted, ref, watch } from 'vue'

const REST_MS = 400
/** One goes and the next one comes in the same breath. */
const BREATH_MS = 50
let oneLeftAt = 0

export function useJustChanged(meaning: () => unknown) {
  const isNew = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function rest() {
    clearTimeout(timer)
    isNew.value = true
    timer = setTimeout(() => void (isNew.value = false), REST_MS)
  }

  if (Date.now() - oneLeftAt < BREATH_MS) rest()
  // A figure that changes, such as a clock or a price, leaves the meaning as it is.
  watch(() => String(meaning()).replace(/[\d.,:]+/g, ''), rest)
  onBeforeUnmount(() => void (oneLeftAt = Date.now()))
  onUnmounted(() => clearTimeout(timer))
  return isNew
}
