import type { ScratchPrize } from '@/api/modules/game'
import { numberIn, textIn, type Foreign } from '@/utils/fields'

/** Only a coupon is told by its type: whatever else has a sum is eggs, and the name tells the rest. */
export function scratchKind(prize: Foreign<ScratchPrize>): 'points' | 'coupon' | 'thanks' {
  const name = textIn(prize, 'name', 'text')
  if (textIn(prize, 'type') === 'coupon') return 'coupon'
  return numberIn(prize, 'value') > 0 || /金蛋|鸭蛋/.test(name) ? 'points' : name.includes('优惠券') ? 'coupon' : 'thanks'
}
