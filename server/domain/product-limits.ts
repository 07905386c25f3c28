/** Some things are not for everybody. Pages ask before an order is placed, the order asks again. */
import type { Database } from '../family'
import { levelOf } from './levels'
import { memberById } from './members'
import { ORDER } from '../../src/api/codes'
import { hasTag, type Product } from './products'

/** Why this member cannot have it, in words for the member. */
export function limitOf(db: Database, product: Pick<Product, 'tags'>, memberId: number, quantity = 1): string | undefined {
  const { growth, vip_level } = memberById(db, memberId)
  if (hasTag(product, 'member') && !levelOf(growth).privileges.exclusive_product && !vip_level) return '白银会员或 VIP 才能兑换'
  if (!hasTag(product, 'newbie')) return undefined
  // A gift counts for the giver: it becomes the friend's order.
  if (db.one('SELECT 1 FROM purchase WHERE payer_id = :memberId AND status <> :cancelled', { memberId, cancelled: ORDER.cancelled }))
    return '新人专享，只限第一次兑换'
  return quantity > 1 ? '新人专享，每人限兑 1 件' : undefined
}
