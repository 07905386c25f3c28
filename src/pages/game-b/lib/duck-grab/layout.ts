/** Where the field, the keys of both players and their figures lie on the canvas, in px. */
import type { Rectangle } from './rules'

export function duckGrabLayout(W: number, H: number, bottomInset = 0) {
  // Below the counts of the round, which are as wide as the canvas.
  const below = 0.2 * W
  const bottom = Math.min(H, Math.max(below + 220, H - bottomInset))
  const top = Math.max(0, Math.min(below, bottom - 220))
  const height = bottom - top
  const split = top + height / 2
  const midHalf = Math.max(16, 0.13 * height)

  const pad = Math.max(72, Math.min(0.32 * W, 0.3 * height))
  const key = Math.max(52, Math.min(0.74 * pad, 0.22 * height))
  const edge = Math.max(6, Math.min(0.022 * W, 0.02 * height))
  const [pill, clockWidth, clockHeight] = [Math.max(22, 0.062 * W), 0.2 * W, Math.max(24, 0.068 * W)]

  const square = (x: number, y: number, side: number): Rectangle => ({ x, y, w: side, h: side })
  const places = {
    pads: { p1: square(edge, bottom - edge - pad, pad), p2: square(edge, top + edge, pad) },
    keys: { p1: square(W - edge - key, bottom - edge - key, key), p2: square(W - edge - key, top + edge, key) },
    pills: {
      p1: { x: 0.17 * W, y: split + midHalf + 8, w: 0.66 * W, h: pill },
      p2: { x: 0.17 * W, y: split - midHalf - pill - 8, w: 0.66 * W, h: pill },
    },
    clock: { x: (W - clockWidth) / 2, y: split - clockHeight / 2, w: clockWidth, h: clockHeight },
  }
  return {
    ...places,
    W,
    H,
    /** What a match needs of it: nothing to grab lies below keys and figures. */
    arena: {
      left: 0,
      top,
      width: W,
      height,
      reserved: [...[places.pads, places.keys, places.pills].flatMap(({ p1, p2 }) => [p1, p2]), places.clock],
    },
  }
}
export type GrabLayout = ReturnType<typeof duckGrabLayout>
