import { lowerEdge } from '@/game-kit/canvas/field'

/** What a `ThumbRow` with keys of this height takes from the foot of the stage, in px. */
export const thumbRoom = (keys: number): number => keys + Math.max(uni.upx2px(32), uni.upx2px(12) + lowerEdge()) + 10
