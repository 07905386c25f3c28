/**
 * The side of the largest square board that fits on the stage, in px. What lies around a board is the same in most games:
 * counts, duck and tools during a round, the tools with four arrows among them, or a tray below the board; duck and panel before it,
 * or the game's banner, counts and panel.
 */
import { readGameViewport } from '@/composables/useGameSafeArea'

/** Height of all else, with the bar above the stage, and the widest board: in rpx. */
const ROOMS = {
  play: { rest: 630, most: 690 },
  stack: { rest: 630, most: 860 },
  pad: { rest: 730, most: 690 },
  setup: { rest: 1030, most: 506 },
  banner: { rest: 1190, most: 420 },
}

export function roomForBoard(when: keyof typeof ROOMS): number {
  const { rest, most } = ROOMS[when]
  const { windowHeight, topInset } = readGameViewport()
  return Math.max(0, Math.min(uni.upx2px(most), windowHeight - topInset - uni.upx2px(rest)))
}

/** The side of a cell in px, for boards of other shapes. */
export const roomForCells = (when: keyof typeof ROOMS, rows: number, cols: number): number =>
  Math.floor(Math.min(uni.upx2px(ROOMS[when].most) / cols, roomForBoard(when) / rows))
