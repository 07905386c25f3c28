/**
 * A table of fixed size, as large as the stage of a moving game allows, below what is counted and said there:
 *   const table = canvasField(360, 640)
 *   draw: (stage, state) => table.draw(stage, (pen) => drawTable(pen, state))       in the table's own units
 *   touch: { start: (at) => aim(state, table.at(at)) }                              where on the table the finger lies
 *   const { x, y, scale } = table.spot(game.size, ball)                             for effects, which count in px
 * With `{ isBefore: () => game.isBefore.value }` it is seen, smaller, above the panel before a round.
 */
import type { Context } from './pictures'

interface Size {
  W: number
  H: number
}
interface Place {
  x: number
  y: number
}

/** In px. Without them, the field keeps clear of the counts, the notices and the phone's lower edge. */
interface Room {
  top?: number
  bottom?: number
  side?: number
  /** The panel with the difficulties covers the lower part of the stage. */
  isBefore?: () => boolean
  /** Its height, in rpx, where it is lower than usual. */
  panel?: number
}

const [SKY_RPX, PANEL_RPX] = [224, 664]

/** What the phone keeps for itself at the foot of the window. */
export function lowerEdge(): number {
  try {
    return Number(uni.getWindowInfo().safeAreaInsets?.bottom) || 0
  } catch {
    return 0
  }
}

export function canvasField(width: number, height: number, { isBefore, panel = PANEL_RPX, ...margins }: Room = {}) {
  let usual: Required<Omit<Room, 'isBefore' | 'panel'>> | undefined
  const room = () =>
    isBefore?.()
      ? { top: 8, bottom: uni.upx2px(panel) + 12, side: 6 }
      : (usual ??= { top: uni.upx2px(SKY_RPX), bottom: lowerEdge() + 8, side: 6, ...margins })

  /** Where the field's upper left corner lies, and how large one of its units is. */
  function view({ W, H }: Size) {
    const { top, bottom, side } = room()
    const high = H - top - bottom
    const scale = Math.max(0.0001, Math.min((W - 2 * side) / width, high / height))
    return { x: (W - scale * width) / 2, y: top + (high - scale * height) / 2, scale }
  }

  return {
    width,
    height,
    view,
    at({ x, y, ...size }: Place & Size): Place {
      const corner = view(size)
      return { x: (x - corner.x) / corner.scale, y: (y - corner.y) / corner.scale }
    },
    spot(size: Size, { x, y }: Place) {
      const corner = view(size)
      return { x: corner.x + x * corner.scale, y: corner.y + y * corner.scale, scale: corner.scale }
    },
    draw({ ctx, W, H }: Size & { ctx: Context }, paint: (pen: Context) => void): void {
      const { x, y, scale } = view({ W, H })
      ctx.save()
      ctx.translate(x, y)
      ctx.scale(scale, scale)
      paint(ctx)
      ctx.restore()
    },
  }
}
export type CanvasField = ReturnType<typeof canvasField>
