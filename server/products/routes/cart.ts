/** One cart in two baskets: the mall's products, and those of the brands' shops. */
import { REFUSED } from '@/api/codes'
import type { exchangeApi } from '@/api/modules/exchange'
import { answers, defineFamily, refuse, type Call, type Database } from '../../family'
import { brandTag, type Brand } from '../../brands/brands'
import { limitOf } from '../product-limits'
import { buyerOf } from '../product-record'
import { chosenSku, offeredProduct, priceFields, priceFor, productById, skuName, skusOf, type Product } from '../products'
import { yuan } from '@/utils/money'
import { HOUR } from '../../time'

export interface CartLine {
  id: number
  member_id: number
  product_id: number
  sku_key: string
  sku_name: string
  quantity: number
}

const MOST = 99

function linesOf({ db, memberId }: Pick<Call, 'db' | 'memberId'>, source: Product['source']) {
  const buyer = buyerOf(db, memberId)
  return db
    .all<CartLine>(
      'SELECT c.* FROM cart_line c JOIN product p ON p.id = c.product_id WHERE c.member_id = :memberId AND p.source = :source ORDER BY c.id DESC',
      { memberId, source },
    )
    .map((line) => ({ line, product: productById(db, line.product_id) }))
    .map(({ line, product }) => ({
      line,
      product,
      price: priceFor(product, buyer.level),
      level: buyer.level,
      stock: stockOf(db, product.id, line.sku_key),
    }))
}

function add({ db, memberId, input, now }: Call) {
  const product = offeredProduct(db, input.id('product_id'))
  const quantity = input.integer('quantity', 1, 1, MOST)
  const sku = chosenSku(db, product, input.text('sku_key', ''), input.text('sku_name', '')) ?? { key: '', choice: '{}' }
  const have = db.one<CartLine>('SELECT * FROM cart_line WHERE member_id = :memberId AND product_id = :id AND sku_key = :key', {
    memberId,
    id: product.id,
    key: sku.key,
  })
  const total = quantity + (have?.quantity ?? 0)
  checkPieces(db, { member_id: memberId, product_id: product.id, sku_key: sku.key }, total)
  const id =
    have?.id ??
    db.insert('cart_line', {
      member_id: memberId,
      product_id: product.id,
      sku_key: sku.key,
      sku_name: skuName(sku),
      quantity,
      created_at: now,
    })
  db.update('cart_line', id, { quantity: total })
  return { id, cart_id: id, quantity: total, count: countOf(db, memberId, product.source) }
}

function stockOf(db: Database, productId: number, skuKey: string): number {
  const product = productById(db, productId)
  if (!product.on_shelf) return 0
  return Math.min(product.stock, skusOf(db, productId).find(({ key }) => key === skuKey)?.stock ?? product.stock)
}

/** Refuses what an order would: else the whole cart would be refused later, and nobody could tell why. */
function checkPieces(db: Database, line: Pick<CartLine, 'member_id' | 'product_id' | 'sku_key'>, quantity: number): void {
  const product = productById(db, line.product_id)
  const limit = limitOf(db, product, line.member_id, quantity)
  if (limit) refuse(REFUSED.notNow, limit)
  if (quantity > stockOf(db, product.id, line.sku_key)) refuse(REFUSED.soldOut, '库存不足')
}

/** Of one basket: each page shows its own. */
const countOf = (db: Database, memberId: number, source: Product['source']) =>
  db.value<number>(
    'SELECT COALESCE(SUM(c.quantity), 0) FROM cart_line c JOIN product p ON p.id = c.product_id WHERE c.member_id = :memberId AND p.source = :source',
    { memberId, source },
  )!

function change({ db, memberId, input }: Call) {
  const quantity = input.integer('quantity', undefined, 1, MOST)
  const line =
    db.one<CartLine>('SELECT * FROM cart_line WHERE id = :id AND member_id = :memberId', { id: input.id(), memberId }) ??
    refuse(REFUSED.notThere, '商品已不在购物车里')
  // Fewer is always possible, also when little is left.
  if (quantity > line.quantity) checkPieces(db, line, quantity)
  db.update('cart_line', line.id, { quantity })
  return { quantity }
}

const remove = ({ db, memberId, input }: Call) =>
  void db.run('DELETE FROM cart_line WHERE id = :id AND member_id = :memberId', { id: input.id(), memberId })

export default defineFamily({
  tables: `
    CREATE TABLE cart_line (
      id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, product_id INTEGER NOT NULL, sku_key TEXT NOT NULL, sku_name TEXT NOT NULL,
      quantity INTEGER NOT NULL CHECK (quantity > 0), created_at INTEGER NOT NULL, UNIQUE (member_id, product_id, sku_key));
  `,
  personal: { cart_line: 'delete' },
  // Two things from one shop, and one from another that has to be ordered on its own.
  firstData: (now) => ({
    cart_line: (
      [
        [103, '', '', 1],
        [104, '', '', 1],
        [101, '101-2', '手冲', 2],
      ] as const
    ).map(([product_id, sku_key, sku_name, quantity], i) => ({
      member_id: 1,
      product_id,
      sku_key,
      sku_name,
      quantity,
      created_at: now - i * HOUR,
    })),
  }),
  routes: {
    'GET /exchanges/cart': answers<typeof exchangeApi.getCartData>((call) => ({
      items: linesOf(call, 'integral').map(({ line, product, price, level, stock }) => ({
        id: line.id,
        sku_key: line.sku_key,
        sku_name: line.sku_name,
        quantity: line.quantity,
        stock,
        product: {
          id: product.id,
          name: product.name,
          image: product.image,
          integral_price: price.points,
          cash_price: yuan(price.cash),
          ...priceFields(price, level),
        },
      })),
    })),
    'GET /exchanges/brand-cart': answers<typeof exchangeApi.getBrandCart>((call) => {
      const list = linesOf(call, 'merchant').map(({ line, product, price, level, stock }) => ({
        cart_id: line.id,
        product_id: product.id,
        sku_key: line.sku_key,
        sku_name: line.sku_name,
        quantity: line.quantity,
        stock,
        name: product.name,
        image: product.image,
        integral_price: price.points,
        cash_price: yuan(price.cash),
        ...priceFields(price, level),
        ...brandTag(call.db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id: product.brand_id })),
      }))
      return { list, count: list.reduce((sum, { quantity }) => sum + quantity, 0) }
    }),
    'POST /exchanges/cart': answers<typeof exchangeApi.addToCart>(add),
    'POST /exchanges/brand-cart': answers<typeof exchangeApi.addToBrandCart>(add),
    'PUT /exchanges/cart/:id': answers<typeof exchangeApi.updateCartItem>(change),
    'PUT /exchanges/brand-cart/:id': answers<typeof exchangeApi.updateBrandCart>(change),
    'DELETE /exchanges/cart/:id': answers<typeof exchangeApi.removeCartItem>(remove),
    'DELETE /exchanges/brand-cart/:id': answers<typeof exchangeApi.removeBrandCart>(remove),
  },
})
