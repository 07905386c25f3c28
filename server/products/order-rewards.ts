/**
 * Which orders bring eggs and growth. Shops set their own prices, and the money comes back to whoever runs them: two accounts
 * could lift each other with sales of nothing.
 */
import { REVIEW_REWARD } from '@/api/codes/order-review'
import type { Database } from '../family'
import { FEN_PER_EGG } from '@/utils/money'
import { startOfDay } from '../time'
import type { Order } from '../orders/order'

/** The eggs for a review, and as much growth. */
const BROUGHT = 2 * REVIEW_REWARD
/** What costs no more than it brings. */
const isTrifle = ({ source, points, cash }: Pick<Order, 'source' | 'points' | 'cash'>) =>
  source === 'merchant' && points * FEN_PER_EGG + cash <= BROUGHT * FEN_PER_EGG

/** Of what one member orders in shops in a day, the first ones, also those that are cancelled: what an order brings never changes. */
const MOST_A_DAY = 5

export type Bought = Pick<Order, 'id' | 'payer_id' | 'source' | 'points' | 'cash' | 'created_at'>

export function bringsRewards(db: Database, order: Bought): boolean {
  if (order.source !== 'merchant') return true
  if (isTrifle(order)) return false
  const { id, payer_id, created_at } = order
  const before = db.value<number>(
    `SELECT COUNT(*) FROM purchase
    WHERE payer_id = :payer_id AND source = 'merchant' AND id < :id AND created_at >= :since`,
    { id, payer_id, since: startOfDay(created_at) },
  )!
  return before < MOST_A_DAY
}
