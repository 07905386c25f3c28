/** Some things are not for everybody. Pages ask before an order is placed, the order asks again. */
import type { Database } from '../family'
import { hasReceived, usualAddress } from '../members/addresses'
import { hadBefore, isReturning } from '../members/former-logins'
import { levelOf } from '../eggs/levels'
import { memberById } from '../members/members'
import { ORDER } from '@/api/codes/order'
import { PROPS_CATEGORY } from '../samples/products'
import { hasTag, isSample, NO_SAMPLE, type Product } from './products'

/** How many pieces the member has bought; what came back does not count. */
const hadOf = (db: Database, product: number, memberId: number) =>
  db.value<number>(
    `SELECT COALESCE(SUM(quantity), 0) FROM purchase
    WHERE payer_id = :memberId AND product_id = :product AND status NOT IN (${ORDER.cancelled}, ${ORDER.refunded})`,
    { memberId, product },
  )!

const isFreeSample = (product: Product) => isSample(product) && !product.points && !product.cash

/** Of a prop one is enough: a second would be eggs for nothing. */
const limitEach = ({ category_id, limit_each }: Product) => (category_id === PROPS_CATEGORY ? 1 : limit_each)

/** How many pieces one member can have; 0 for as many as there are. */
export const mostEach = (product: Product): number => (isFreeSample(product) || hasTag(product, 'newbie') ? 1 : limitEach(product))

/** Of those, how many this member can still have. */
export const leftEach = (db: Database, product: Product, memberId: number): number =>
  Math.max(0, mostEach(product) - hadOf(db, product.id, memberId))

/** Nobody tells a machine where they live: of its guests only the number is known to which their parcels go. */
const TAKEN_BY = `SELECT a.phone, '' AS place FROM purchase p JOIN address a ON a.member_id = p.payer_id AND a.is_default
  WHERE p.product_id = :id AND p.payer_id <> :memberId AND p.status <> ${ORDER.cancelled}`

/** Why this member cannot have it, in words for the member. */
export function limitOf(db: Database, product: Product, memberId: number, quantity = 1): string | undefined {
  const { growth, vip_level } = memberById(db, memberId)
  if (hasTag(product, 'member') && !levelOf(growth).privileges.exclusive_product && !vip_level) return '白银会员或 VIP 才能兑换'
  if (isFreeSample(product)) {
    if (quantity > 1) return '免费试用装每人领 1 件'
    const isHad =
      hadBefore(db, memberId, 'sample', product.id) ||
      db.has('SELECT 1 FROM purchase WHERE payer_id = :memberId AND product_id = :id AND status <> :cancelled', {
        memberId,
        id: product.id,
        cancelled: ORDER.cancelled,
      })
    if (isHad) return '这份试用装你已经领过了'
    const { phone = '' } = usualAddress(db, memberId) ?? {}
    return hasReceived(db, TAKEN_BY, { id: product.id, memberId }, { phone, place: '' }) ? '你收货的电话已经领过这份试用装' : undefined
  }
  const most = limitEach(product)
  const piecesLeft = most ? most - hadOf(db, product.id, memberId) : Infinity
  if (quantity > piecesLeft) return piecesLeft > 0 ? `每人限购 ${most} 件，你还能买 ${piecesLeft} 件` : `每人限购 ${most} 件，你已经买满了`
  if (!hasTag(product, 'newbie')) return undefined
  // A gift counts for the giver: it becomes the friend's order.
  if (
    isReturning(db, memberId) ||
    db.has(`SELECT 1 FROM purchase WHERE payer_id = :memberId AND status <> :cancelled AND ${NO_SAMPLE}`, {
      memberId,
      cancelled: ORDER.cancelled,
    })
  )
    return '新人专享，只限第一次兑换'
  return quantity > 1 ? '新人专享，每人限兑 1 件' : undefined
}
