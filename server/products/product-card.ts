/** A product that people show each other in a conversation. */
import { defineFamily } from '../family'
import { MOST_CARDS, type CardKind } from '../messages/card-kind'
import { yuan } from '@/utils/money'
import { buyerOf } from './product-record'
import { IN_MALL, priceFor, type Product } from './products'

export const productCard: CardKind = {
  name: '商品',
  number: 'product_id',
  read(db, { id }, { viewerId }) {
    const found = db.one<Product>('SELECT * FROM product WHERE id = :id AND on_shelf', { id })
    if (!found) return undefined
    const { points, cash } = priceFor(found, buyerOf(db, viewerId).level)
    const price = { integral: points, cash_price: String(yuan(cash)) }
    return { product_id: id, name: found.name, image: found.image, ...price, url: `/pages/exchange/detail?id=${id}` }
  },
  own: (db, { brandId }) =>
    db.all(`SELECT id FROM product WHERE brand_id = :brandId AND ${IN_MALL} ORDER BY sales DESC, id LIMIT ${MOST_CARDS}`, { brandId }),
}

export default defineFamily({ cards: { product: productCard, activity_goods: productCard } })
