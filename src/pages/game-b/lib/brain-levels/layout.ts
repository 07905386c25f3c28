/** How the board divides the room that a round leaves to it: the question, below it the scene, and a field where a level wants words. */
import type { Room } from '@/components/game/board-room'

/** In rpx. Before a round the board is only a small picture. */
const ASK = { setup: 92, play: 152 }
const FIELD = 112
/** A scene of this size shows things at their full size. */
const FULL = { width: 680, height: 500 }

export function askHeight(isBefore: boolean): number {
  return uni.upx2px(isBefore ? ASK.setup : ASK.play)
}

export function sceneIn({ width, height }: Room, isBefore: boolean, hasField: boolean): Room {
  // The board is as high with a field as without one.
  const whole = Math.min(height - askHeight(isBefore), width * 1.1)
  return { width: Math.floor(width), height: Math.floor(Math.max(0, whole - (hasField ? uni.upx2px(FIELD) : 0))) }
}

/** By how much things are drawn smaller in a small scene. */
export const shrinkIn = ({ width, height }: Room): number => Math.min(1, width / uni.upx2px(FULL.width), height / uni.upx2px(FULL.height))
