/**
 * The phone draws the maps and films of the native app above everything, also above the bar at a page's foot. One that comes there as
 * the page is scrolled is hidden until it has left:
 *   const isUnderBar = useUnderBar('.video', () => draft.video)
 *   <video class="video" :class="{ 'is-under-bar': isUnderBar }" … />
 */
import { getCurrentInstance, inject, onBeforeUnmount, onMounted, provide, ref, watch, type Ref } from 'vue'

const BARS = 'foot-bars'
/** What a page keeps free for its bar, as `.pk-bar-space` does. */
const BAR_RPX = 168
/** By then the page stands, and can be looked at. */
const DRAWN_MS = 300

/** For the page: how many bars it has. */
export const countFootBars = (): void => provide(BARS, ref(0))
/** For what stands on it. */
export const useFootBars = (): Ref<number> => inject(BARS, () => ref(0), true)
/** For the bar. */
export function tellFootBar(): void {
  const bars = useFootBars()
  onMounted(() => bars.value++)
  onBeforeUnmount(() => bars.value--)
}

/** Whether what `selector` names in this component lies where the bar is, while both are there. */
export function useUnderBar(selector: string, areThere: () => unknown): Ref<boolean> {
  const isUnder = ref(false)
  const self = getCurrentInstance()?.proxy
  let stop = () => {}

  function look(): void {
    const { windowHeight, safeAreaInsets } = uni.getWindowInfo()
    const bar = uni.upx2px(BAR_RPX) + (safeAreaInsets?.bottom ?? 0)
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
    () => !!areThere(),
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
