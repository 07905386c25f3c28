/**
 * The room that `GameRound` leaves to its board. It measures it, and tells the page:
 *   const room = newRoom()
 *   <GameRound v-model:room="room" …><PipeBoard :side="sideIn(room)" … /></GameRound>
 */
import { shallowRef, type ShallowRef } from 'vue'
import { readGameViewport } from '@/composables/useGameSafeArea'

/** In px. */
export interface Room {
  width: number
  height: number
}

/** What usually stands around a board with the bar above the stage, and the largest room: in rpx. Here it is only guessed, until it can be measured. */
const USUAL = {
  setup: { rest: 1030, short: 920, width: 630, height: 506 },
  play: { rest: 630, short: 570, width: 690, height: Infinity },
}

/** Too short for the board and a banner above it, or for much air around the panel: many phones whose button lies below the screen. */
export function isShortPhone(): boolean {
  const { windowHeight, topInset } = readGameViewport()
  return windowHeight - topInset < uni.upx2px(1450)
}

export function expectedRoom(when: keyof typeof USUAL): Room {
  const { rest, short, width, height } = USUAL[when]
  const { windowHeight, topInset } = readGameViewport()
  const heightLeft = windowHeight - topInset - uni.upx2px(isShortPhone() ? short : rest)
  return { width: uni.upx2px(width), height: Math.max(0, height === Infinity ? heightLeft : Math.min(uni.upx2px(height), heightLeft)) }
}

export const newRoom = (): ShallowRef<Room> => shallowRef(expectedRoom('setup'))

/** The side of the largest square. */
export const sideIn = ({ width, height }: Room): number => Math.floor(Math.min(width, height))
/** The side of a cell on a board of another shape. */
export const cellIn = ({ width, height }: Room, rows: number, cols: number): number => Math.floor(Math.min(width / cols, height / rows))

/** What a round leaves of it that has a `PlayerBar` below its board. */
export const aboveBar = ({ width, height }: Room): Room => ({ width, height: height - uni.upx2px(128) })
