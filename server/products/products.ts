/** What is offered for gold eggs, what it costs whom, and how much of it is left. */
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { FEN_PER_EGG, fen, yuan } from '@/utils/money'
import {
  isBrandShop,
  OFF_SHELF,
  productImage,
  PROPS_CATEGORY,
  SAMPLE_CATEGORIES,
  SAMPLE_PRODUCTS,
  SAMPLES_CATEGORY,
} from '../samples/products'
import { DAY } from '../time'
import type { Level } from '../eggs/levels'

export interface Product extends RowOf<typeof TABLES, 'product'> {
  /** "integral" is the mall, "merchant" a brand's own shop. */
  source: 'integral' | 'merchant'
  /** In fen, like `worth`. */
  cash: number
  /** How it reaches the member. */
  way: 'express' | 'store_pickup' | 'store_consume' | 'device_pickup' | 'digital'
  /** 0 for what the merchant has taken off it: nobody finds or orders it then. */
  on_shelf: number
  /** How many one member can have in all; 0 for any number. */
  limit_each: number
  /** Its place in its shop, for guests too; higher comes first. */
  sort_order: number
}

/** In SQL: at so many pieces merchants are warned. Whoever offers only three isn't running low before two are sold, and what nobody can buy never is. */
export const WARNS_AT = 'IIF(on_shelf, MIN(9, (stock + sales) / 2), 0)'
/** In SQL: what a shop offers and has few or none of. */
export const TO_RESTOCK = `brand_id = :brandId AND source = 'merchant' AND on_shelf AND stock <= ${WARNS_AT}`

export interface Sku extends RowOf<typeof TABLES, 'sku'> {
  /** Group and value, as in `specs` of the product. */
  choice: string
}

export interface Price {
  points: number
  cash: number
  /** All of it in fen. */
  retail: number
  ratio: number
}

/** In SQL, for what is sold now among the goods of the mall and of the brands' shops. */
export const IN_MALL = `category_id < ${PROPS_CATEGORY} AND on_shelf`

/** How many goods a brand offers now, as many as its own list shows: vouchers and online goods are benefits. */
export const offeredBy = (db: Database, brandId: number) =>
  db.value<number>(
    `SELECT COUNT(*) FROM product WHERE brand_id = :brandId AND stock > 0 AND way NOT IN ('store_consume', 'digital') AND ${IN_MALL}`,
    { brandId },
  )!
/** How many pieces it has sold, also of what it no longer offers. Samples are tried, not sold. */
export const soldBy = (db: Database, brandId: number) =>
  db.value<number>(`SELECT COALESCE(SUM(sales), 0) FROM product WHERE brand_id = :brandId AND category_id < ${PROPS_CATEGORY}`, {
    brandId,
  })!

/** Trying something is no exchange: it lifts no level, finishes no task, and brings no reward for a review. */
export const isSample = ({ category_id }: Pick<Product, 'category_id'>) => category_id === SAMPLES_CATEGORY
/** In SQL, for orders. */
export const NO_SAMPLE = `product_id NOT IN (SELECT id FROM product WHERE category_id = ${SAMPLES_CATEGORY})`

export const productById = (db: Database, id: number): Product =>
  db.one<Product>('SELECT * FROM product WHERE id = :id', { id }) ?? refuse(REFUSED.productGone, '商品不存在或已下架')

/** The same for whoever wants to have it. */
export function offeredProduct(db: Database, id: number): Product {
  const product = productById(db, id)
  return product.on_shelf ? product : refuse(REFUSED.productGone, '商品不存在或已下架')
}

export const hasTag = ({ tags }: Pick<Product, 'tags'>, tag: string) => (JSON.parse(tags) as string[]).includes(tag)

/** Friends say themselves where a parcel goes; the first order is one's own. */
export const isGiftable = (product: Product) => product.way === 'express' && !hasTag(product, 'newbie')

/** The one price: lists, cart, order and ledger all ask here. Higher levels pay more of a level-priced product in eggs. */
export function priceFor(product: Product, level: Level): Price {
  const retail = product.cash + product.points * FEN_PER_EGG
  const base = retail && (product.points * FEN_PER_EGG) / retail
  if (!product.cash || !hasTag(product, 'level')) return { points: product.points, cash: product.cash, retail, ratio: base }
  const ratio = Math.min(1, base + level.exchangeRatio - 0.5)
  const points = Math.round((retail * ratio) / FEN_PER_EGG)
  return { points, cash: retail - points * FEN_PER_EGG, retail, ratio }
}

export const skusOf = (db: Database, productId: number) =>
  db.all<Sku>('SELECT * FROM sku WHERE product_id = :productId ORDER BY id', { productId })
export const skuName = (sku: Pick<Sku, 'choice'>) => Object.values(JSON.parse(sku.choice) as Record<string, string>).join(' / ')
/** With its variant, if it has any: others may still be there. */
export const fullName = ({ name }: Product, sku?: Pick<Sku, 'choice'>) => name + (sku ? `（${skuName(sku)}）` : '')

/** The chosen variant, by its key or by its values; a product with variants cannot be ordered without one. */
export function chosenSku(db: Database, product: Product, key = '', name = ''): Sku | undefined {
  const skus = skusOf(db, product.id)
  if (!skus.length) return undefined
  return skus.find((sku) => (key ? sku.key === key : name && skuName(sku) === name)) ?? refuse(REFUSED.choiceMissing, '请选择规格')
}

/** Takes pieces off the shelf, or refuses when there are not enough. */
export function takeStock(db: Database, product: Product, sku: Sku | undefined, quantity: number): void {
  const taken = (table: string, id: number) =>
    db.run(`UPDATE ${table} SET stock = stock - :quantity WHERE id = :id AND stock >= :quantity`, { id, quantity }).changes > 0
  if (!taken('product', product.id) || (sku && !taken('sku', sku.id))) refuse(REFUSED.soldOut, `「${fullName(product, sku)}」库存不足`)
}

export function returnStock(db: Database, productId: number, skuKey: string, quantity: number): void {
  db.run('UPDATE product SET stock = stock + :quantity WHERE id = :productId', { productId, quantity })
  db.run('UPDATE sku SET stock = stock + :quantity WHERE product_id = :productId AND key = :skuKey', { productId, skuKey, quantity })
}

/** Of a product with variants each gets its part of the change, so that all together are what the shelf holds. */
export function changeStock(db: Database, { id, stock }: Product, by: number): void {
  db.update('product', id, { stock: stock + by })
  const skus = skusOf(db, id)
  let rest = by
  while (rest && skus.length) {
    const open = rest > 0 ? skus : skus.filter((sku) => sku.stock > 0)
    if (!open.length) break
    const part = Math.trunc(rest / open.length) || Math.sign(rest)
    for (const sku of open) {
      const change = Math.max(-sku.stock, rest > 0 ? Math.min(part, rest) : Math.max(part, rest))
      sku.stock += change
      rest -= change
    }
  }
  skus.forEach((sku) => db.update('sku', sku.id, { stock: sku.stock }))
}

/** Each choice of one value from every group. */
function combinations(groups: [string, string[]][]): Record<string, string>[] {
  const [first, ...rest] = groups
  return first ? first[1].flatMap((value) => combinations(rest).map((choice) => ({ [first[0]]: value, ...choice }))) : [{}]
}

/** In SQL, for goods and orders: what the shop sends itself, or what is only worth something at its counter. */
export const OF_SHOP = "brand_id = :brandId AND (source = 'merchant' OR way IN ('store_pickup', 'store_consume'))"

const TABLES = `
  CREATE TABLE category (id INTEGER PRIMARY KEY, name TEXT NOT NULL);
  CREATE TABLE product (
    id INTEGER PRIMARY KEY, source TEXT NOT NULL, brand_id INTEGER NOT NULL, category_id INTEGER NOT NULL, name TEXT NOT NULL, subtitle TEXT NOT NULL, image TEXT NOT NULL,
    points INTEGER NOT NULL, cash INTEGER NOT NULL, worth INTEGER NOT NULL, stock INTEGER NOT NULL CHECK (stock >= 0), sales INTEGER NOT NULL,
    way TEXT NOT NULL, tags TEXT NOT NULL, specs TEXT NOT NULL, created_at INTEGER NOT NULL,
    on_shelf INTEGER NOT NULL DEFAULT 1, limit_each INTEGER NOT NULL DEFAULT 0, sort_order INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX product_brand ON product (brand_id);
  CREATE TABLE sku (id INTEGER PRIMARY KEY, product_id INTEGER NOT NULL, key TEXT NOT NULL, choice TEXT NOT NULL, stock INTEGER NOT NULL CHECK (stock >= 0), UNIQUE (product_id, key));
`

export default defineFamily({
  spoken: { '/': 'supply_type_text after_sale_rule spec_groups.name board_name' },
  tables: TABLES,
  once: {
    sample: `SELECT o.product_id AS id FROM purchase o JOIN product p ON p.id = o.product_id
      WHERE o.payer_id = :memberId AND o.status <> ${ORDER.cancelled} AND p.category_id = ${SAMPLES_CATEGORY}`,
  },
  onShopClosed: (db, brandId) => void db.run(`UPDATE product SET on_shelf = 0 WHERE ${OF_SHOP}`, { brandId }),
  firstData: (now) => ({
    category: SAMPLE_CATEGORIES,
    product: SAMPLE_PRODUCTS.map(({ key, brand, category, cash, worth, ...product }) => ({
      ...product,
      source: isBrandShop(product.id) ? 'merchant' : 'integral',
      brand_id: brand,
      category_id: category,
      image: productImage(key),
      cash: fen(cash),
      worth: fen(worth),
      on_shelf: !OFF_SHELF.includes(product.id),
      created_at: now - (product.tags.includes('new') ? 3 : 60) * DAY - product.id * 60_000,
    })),
    sku: SAMPLE_PRODUCTS.flatMap(({ id, specs, stock }) => {
      const choices = Object.keys(specs).length ? combinations(Object.entries(specs)) : []
      // The last choice of some is sold out.
      const open = [1, 23].includes(id) ? choices.length - 1 : choices.length
      return choices.map((choice, i) => ({
        product_id: id,
        key: `${id}-${i + 1}`,
        choice,
        stock: i < open ? Math.floor(stock / open) + Number(i < stock % open) : 0,
      }))
    }),
  }),
})

/** A price as the app reads it, in eggs and yuan. */
export const priceFields = ({ points, cash, retail, ratio }: Price, level: Level) => ({
  price_points_payable: points,
  price_cash_payable: yuan(cash),
  price_retail: yuan(retail),
  price_deduct_ratio: Math.round(ratio * 100) / 100,
  price_level_code: `V${level.level}`,
  point_cash_rate: 100 / FEN_PER_EGG,
})
