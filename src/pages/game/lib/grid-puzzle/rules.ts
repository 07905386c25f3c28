/** The number slide without a limit: its sizes, the room that its tray takes, and what a solved one scores. */

export const SIZES = [3, 4, 5]

/** How often the free cell moves before a round begins. */
export const MIXING_MOVES = 200

export const scoreOf = (size: number, steps: number, seconds: number): number =>
  10 * size + Math.max(0, 20 * size - steps) + Math.max(0, 120 - seconds)

/** The side of the tray in rpx, for a window given in rpx: its tiles are whole steps of 8. */
export function traySide(size: number, width: number, height: number): number {
  const room = Math.min(width - 96, 0.6 * height)
  return Math.max(360, 8 * Math.floor(room / size / 8) * size)
}
