/**
 * The phone draws the maps and films of the native app above everything, also above the bar at a page's foot. One that comes there as
 * the page is scrolled is hidden until it has left:
 *   const isUnderBar = useUnderBar('.video', () => draft.video)
 *   <video class="video" :class="{ 'is-under-bar': isUnderBar }" … />
 */
import { computed, getCurrentInstance, inject, onBeforeUnmount, provide, ref, watch, type ComputedRef, type Ref } from 'vue'

const BARS = 'foot-bars'
/** What a page keeps free for its bar, as `.pk-bar-space` does. */
const BAR_RPX = 168
/** By then the page stands, and can be looked at. */
const DRAWN_MS = 300

/** For the page: how high each of its bars is, in rpx. */
export const countFootBars = (): void => provide(BARS, ref([]))
/** For what stands on it: how high the highest is. */
export function useFootBars(): ComputedRef<number> {
  const bars = inject<Ref<number[]>>(BARS, () => ref([]), true)
  return computed(() => Math.max(0, ...bars.value))
}
/** For the bar. One that floats higher says up to where, and whether it is there. */
export function tellFootBar(height = BAR_RPX, isThere: () => unknown = () => true): void {
  const bars = inject<Ref<number[]>>(BARS, () => ref([]), true)
  watch(
    () => !!isThere(),
    (isOpen, _, onCleanup) => {
      if (!isOpen) return
      bars.value = [...bars.value, height]
      onCleanup(() => bars.value.splice(bars.value.indexOf(height), 1))
    },
    { immediate: true },
  )
}

/** Whether what `selector` names in this component lies where the bar is, while both are there. */
export function useUnderBar(selector: string, areThere: () => unknown): Ref<boolean> {
  const isUnder = ref(false)
  const highest = useFootBars()
  const self = getCurrentInstance()?.proxy
  let stop = () => {}

  function look(): void {
    const { windowHeight, safeAreaInsets } = uni.getWindowInfo()
    const bar = uni.upx2px(highest.value || BAR_RPX) + (safeAreaInsets?.bottom ?? 0)
    // Only the strip at the foot counts. What just touches it is told once, too, and not again before the next step.
    const observer = uni
      .createIntersectionObserver(self as never, { thresholds: [0, 0.02] })
      .relativeToViewport({ top: bar - windowHeight })
    observer.observe(selector, ({ intersectionRatio }) => {
      isUnder.value = intersectionRatio > 0
    })
    stop = () => observer.disconnect()
  }
  function rest(): void {
    stop()
    stop = () => {}
    isUnder.value = false
  }
  watch(
    () => areThere() && (highest.value || BAR_RPX),
    (isWanted, _, onCleanup) => {
      rest()
      if (!isWanted) return
      const timer = setTimeout(look, DRAWN_MS)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )
  onBeforeUnmount(rest)
  return isUnder
}
