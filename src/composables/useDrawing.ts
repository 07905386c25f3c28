import { storeToRefs } from 'pinia'
import { watch } from 'vue'
import { useCanvas, type Surface } from './canvas'
import { usePageTimers } from './usePageTimers'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { logger } from '@/utils/log'

/** Draws a canvas once the page has settled, and again when what it shows has changed. Without room nothing is drawn. */
export function useDrawing(selector: string, shown: () => unknown, draw: (surface: Surface, isDark: boolean) => void, delay = 0): void {
  const openCanvas = useCanvas(selector)
  const { isDarkMode } = storeToRefs(usePersonalizationStore())
  const { later } = usePageTimers()
  let forget = () => {}

  async function show(): Promise<void> {
    try {
      const surface = await openCanvas()
      if (surface.width) draw(surface, isDarkMode.value)
    } catch (error) {
      logger.warn('图表未画出:', error)
    }
  }

  watch(
    [shown, isDarkMode],
    () => {
      forget()
      forget = later(delay, show)
    },
    { immediate: true },
  )
}
