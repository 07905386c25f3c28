/** A pad for signing with a finger. Only a line is a signature, a mere tap is none. */
import { computed, ref } from 'vue'
import { useCanvas, type Surface } from '@/composables/canvas'
import { usePointer, type Point } from '@/composables/usePointer'
import { logger } from '@/utils/log'

/** A signature is ink on paper, in the dark too. */
const INK = '#171717'

export function useSignature(selector: string) {
  const strokes = ref<number[]>([])
  const openCanvas = useCanvas(selector)
  let surface: Surface | undefined
  let last: Point = { x: 0, y: 0 }
  let hasLine = false

  /** The pad is there from the first moment on, and stays while the agreement loads again. */
  async function prepare(): Promise<void> {
    if (surface) return
    try {
      surface = await openCanvas()
    } catch (error) {
      logger.warn('签名板未准备好:', error)
    }
  }

  const touch = usePointer(selector, {
    start(point) {
      last = point
      hasLine = false
    },
    move(point) {
      if (!surface) return
      const { context } = surface
      Object.assign(context, { lineCap: 'round', lineJoin: 'round', lineWidth: 3, strokeStyle: INK })
      context.beginPath()
      context.moveTo(last.x, last.y)
      context.lineTo(point.x, point.y)
      context.stroke()
      last = point
      hasLine = true
    },
    end() {
      if (hasLine) strokes.value = [...strokes.value, Date.now()]
      hasLine = false
    },
  })

  function clear(): void {
    surface?.context.clearRect(0, 0, surface.width, surface.height)
    strokes.value = []
  }

  return { touch, prepare, clear, isSigned: computed(() => strokes.value.length > 0) }
}
