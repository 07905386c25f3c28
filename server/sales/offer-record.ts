/** What flash sales and group-buys tell alike. */
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import type { SaleStatus } from '@/api/modules/seckill'
import { refuse, type Database } from '../family'
import { shortAmount, yuan } from '@/utils/money'
import { obstacle } from '../refusal'
import { spanText } from '../time'
import { defineBrandActivities } from '../brands/brand-activities'
import type { Brand } from '../brands/brands'
import { checkPiece, orderIn, statusOf, type Offer } from '../orders/offers'
import type { Order } from '../orders/order'
import { fullName, offeredBy, productById, skusOf, type Product } from '../products/products'

/** With the variant that is sold. */
export function offerTitle(db: Database, { product_id, sku_key }: Offer): string {
  const sku = skusOf(db, product_id).find(({ key }) => key === sku_key)
  return fullName(productById(db, product_id), sku)
}

export function merchantFields(db: Database, { brand_id }: Product) {
  const brand = db.one<Brand>('SELECT * FROM brand WHERE id = :brand_id', { brand_id })
  return {
    merchant_id: brand_id,
    ...(brand && {
      merchant_name: brand.name,
      merchant_product_count: offeredBy(db, brand_id),
      merchant_follower_count: brand.fans,
    }),
  }
}

/** The member's own order, by the number that payments know. */
export const orderByNo = (db: Database, order_no: string, memberId: number): Order =>
  db.one<Order>('SELECT * FROM purchase WHERE order_no = :order_no AND member_id = :memberId', { order_no, memberId }) ??
  refuse(REFUSED.orderMissing, '订单不存在')

/** Only the provider's notice makes an order paid. */
export function checkPaid({ status }: Order): void {
  if (status === ORDER.unpaid) refuse(REFUSED.notNow, '付款正在确认')
  if (status === ORDER.cancelled) refuse(REFUSED.orderCancelled, '订单已取消')
}

export const eggsAndMoney = ({ points, cash }: Pick<Offer, 'points' | 'cash'>) =>
  [points && `${points} 枚金蛋`, cash && `¥${shortAmount(yuan(cash))}`].filter(Boolean).join(' + ')

/** How the sale stands, and the member in it: their own order, and what keeps them from buying. */
export function standIn(db: Database, offer: Offer, memberId: number | undefined, now: number) {
  const order = orderIn(db, offer, memberId)
  // Friends are invited by links, which outlive what a merchant takes off the shelf.
  const activity_status: SaleStatus = productById(db, offer.product_id).on_shelf ? statusOf(offer, now) : 'disabled'
  return {
    activity_status,
    my_order: order ? { id: order.id, status: order.status } : null,
    block_reason: order ? '' : obstacle(() => checkPiece(db, offer, memberId, now)),
  }
}

const STATUS_TEXT = { pending: '未开始', ongoing: '进行中', ended: '已结束' }

/** Lists the sales of a kind among what goes on at a brand. */
export const showAtBrands = (type: string, name: string, page: string, kind: Offer['kind']) =>
  defineBrandActivities(type, name, page, (db, brandId, now) =>
    db
      .all<Offer>(
        `SELECT f.* FROM offer f JOIN product p ON p.id = f.product_id WHERE p.on_shelf AND p.brand_id = :brandId AND f.kind = :kind ORDER BY f.ends_at`,
        { brandId, kind },
      )
      .map((offer) => {
        const status = statusOf(offer, now)
        const isGone = status === 'ongoing' && offer.taken >= offer.quota
        return {
          id: offer.id,
          title: offerTitle(db, offer),
          image: productById(db, offer.product_id).image,
          price_text: eggsAndMoney(offer),
          extra_text: `共 ${offer.quota} 件`,
          time_text: spanText(offer.starts_at, offer.ends_at),
          status: Number(status === 'ongoing'),
          status_key: isGone ? 'full' : status === 'pending' ? 'upcoming' : status,
          status_text: isGone ? '抢完了' : STATUS_TEXT[status],
          participant_count: offer.taken,
          participant_text: `${offer.taken} 人已买`,
        }
      }),
  )
