/**
 * The side of the largest square board that fits on the stage, in px. What lies around a board is the same in most games:
 * counts, duck and tools during a round, the tools with four arrows among them, or a tray below the board; duck and panel before it,
 * or the game's banner, counts and panel.
 */
import { readGameViewport } from '@/composables/useGameSafeArea'

/** Height of all else, with the bar above the stage, and the widest board: in rpx. A short phone saves on what is no board. */
const ROOMS = {
  play: { rest: 630, short: 630, most: 690 },
  stack: { rest: 630, short: 570, most: 860 },
  well: { rest: 630, short: 570, most: 690 },
  pad: { rest: 730, short: 670, most: 690 },
  setup: { rest: 1030, short: 920, most: 506 },
  banner: { rest: 1190, short: 860, most: 420 },
}
/** A flat board before a round may be wider than it is high. */
const WIDEST = 630

/** Too short for the board and a banner above it, or for much air around the panel: many phones whose button lies below the screen. */
export function isShortPhone(): boolean {
  const { windowHeight, topInset } = readGameViewport()
  return windowHeight - topInset < uni.upx2px(1450)
}

export function roomForBoard(when: keyof typeof ROOMS): number {
  const { rest, short, most } = ROOMS[when]
  const { windowHeight, topInset } = readGameViewport()
  return Math.max(0, Math.min(uni.upx2px(most), windowHeight - topInset - uni.upx2px(isShortPhone() ? short : rest)))
}

/** What a short phone saves around the picture before a round, in px: for games that lay out their own. */
export const savedOnShortPhone = (): number => (isShortPhone() ? uni.upx2px(ROOMS.setup.rest - ROOMS.setup.short) : 0)

/** The side of a cell in px, for boards of other shapes. */
export const roomForCells = (when: keyof typeof ROOMS, rows: number, cols: number): number =>
  Math.floor(Math.min(uni.upx2px(Math.max(ROOMS[when].most, WIDEST)) / cols, roomForBoard(when) / rows))
