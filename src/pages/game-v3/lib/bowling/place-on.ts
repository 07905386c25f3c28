import { clamp } from '@/utils/clamp'
import type { Place } from './rules'

/** Where on the drawn lane something lies. Only the ball may leave it at the sides. */
export const placeOn = ({ x, z }: Place, most = 1): string => `left:${50 + 40 * clamp(x, -most, most)}%;top:${92 - 67 * clamp(z, 0, 1.08)}%`
