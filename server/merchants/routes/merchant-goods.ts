/** A merchant's own catalogue: what is in it, what it costs, and how many pieces there are; and the parcels that leave. */
import { REFUSED } from '@/api/codes'
import type { merchantApi, MerchantProduct } from '@/api/modules/merchant'
import { brandById, type Brand } from '../../brands/brands'
import { parcelCounts, parcelsOf, sendOrders } from '../merchant-parcels'
import { detailFields } from '../../products/product-details'
import { changeStock, hasTag, WARNS_AT, type Product } from '../../products/products'
import { answerOnce } from '../../eggs/requests'
import { holds } from '../../shared/find-words'
import { merchantOf, ownMerchant } from '../../staff/staff'
import { answers, defineFamily, listPage, refuse, type Call, type Database, type Input } from '../../family'
import { fen, FEN_PER_EGG, yuan } from '@/utils/money'
import { PROPS_CATEGORY } from '../../samples/products'

const OWN = "source = 'merchant' AND brand_id = :brandId"
const MOST_PIECES = 999_999
const MOST_PICTURES = 9
/** The mall works out the prices of all that there is for each guest, who would wait for the thousands of one shop. */
const MOST_ON_SHELF = 500

/** What a piece is worth: the part in money, else what it costs in shops. */
const WORTH = 'IIF(cash > 0, cash, worth)'
/** What a member pays: eggs and money together. */
const PRICE = `(points * ${FEN_PER_EGG} + cash)`
const SORTS: Record<string, string> = {
  sales: 'sales DESC',
  price_asc: PRICE,
  price_desc: `${PRICE} DESC`,
  stock: 'stock',
}
const LEVELS: Record<string, string> = { normal: `stock > ${WARNS_AT}`, warning: `stock BETWEEN 1 AND ${WARNS_AT}`, out: 'stock = 0' }

type OwnProduct = Product & { category_name: string; low_stock_alert: number }
function record(db: Database, brand: Brand, product: OwnProduct): MerchantProduct {
  return {
    id: product.id,
    name: product.name,
    category_id: product.category_id,
    category_name: product.category_name,
    description: product.subtitle,
    points_price: product.points,
    market_price: yuan(product.worth),
    price: yuan(product.points * FEN_PER_EGG + product.cash),
    cash_price: yuan(product.cash),
    image: product.image,
    stock: product.stock,
    low_stock_alert: product.low_stock_alert,
    sales: product.sales,
    sales_count: product.sales,
    limit_per_person: product.limit_each,
    status: product.on_shelf,
    is_recommend: Number(hasTag(product, 'recommend')),
    sort_order: product.sort_order,
    // The sign of the shop stands in for a picture that nobody has taken yet.
    images: detailFields(db, product).images.filter((image) => image !== brand.logo),
  }
}

const ROWS = `SELECT p.*, COALESCE(c.name, '') AS category_name, ${WARNS_AT} AS low_stock_alert FROM product p LEFT JOIN category c ON c.id = p.category_id`

/** Of the categories, by their numbers. */
const ICONS: Record<number, string> = { 1: 'bowl', 2: 'coffee', 3: 'book', 4: 'ticket', 5: 'heart' }

/** Of the shop that a menu names; without one guests read that of the tea house, merchants their own. */
const MENU_FOR_GUESTS = 7
const menuShop = ({ db, visitorId, input }: Call) =>
  input.has('merchant_id')
    ? brandById(db, input.id('merchant_id'))
    : ((visitorId === undefined ? undefined : merchantOf(db, visitorId)) ?? brandById(db, MENU_FOR_GUESTS))

function list(call: Call) {
  const { db, input } = call
  const isMenu = !input.has('page')
  const brand = isMenu ? menuShop(call) : ownMerchant(call)
  const category = input.text('category', 'all')
  const conditions = [OWN, input.pick('status', LEVELS) ?? '1', isMenu ? 'on_shelf' : '1'].join(' AND ')
  const order = input.pick('sort', SORTS)
  const page = listPage(
    db,
    `${ROWS} WHERE ${conditions} AND :category IN (0, category_id) AND ${holds('p.name')}
    ORDER BY ${order ? `${order}, ` : ''}sort_order DESC, p.id DESC`,
    { brandId: brand.id, category: category === 'all' ? 0 : input.integer('category', 0), keyword: input.text('keyword', '', 50) },
    // A menu shows all at once.
    isMenu ? { page: 1, size: 500, offset: 0 } : input.page(20),
    (product: OwnProduct) => ({ ...record(db, brand, product), ...(isMenu && { low_stock_alert: 0 }) }),
  )
  const sums = db.one<Record<'low_stock' | 'out_of_stock' | 'total_value', number>>(
    `SELECT COALESCE(SUM(${LEVELS.warning}), 0) AS low_stock, COALESCE(SUM(${LEVELS.out}), 0) AS out_of_stock,
      COALESCE(SUM(stock * ${WORTH}), 0) AS total_value FROM product WHERE ${OWN}`,
    // What the stock is worth is nobody else's business.
    { brandId: isMenu ? 0 : brand.id },
  )!
  return { ...page, ...sums, total_value: yuan(sums.total_value) }
}

const ownProduct = (db: Database, brand: Brand, id: number) =>
  db.one<OwnProduct>(`${ROWS} WHERE p.id = :id AND ${OWN}`, { id, brandId: brand.id }) ?? refuse(REFUSED.notThere, '没有找到这件商品')

/** Typed as text, and empty where nothing shall change. */
function wholeNumber(input: Input, name: string, before: number, words: string, [least, most] = [0, MOST_PIECES]): number {
  const number = input.number(name, before)
  // Of 1.5 pieces nobody can say which number was meant.
  if (!Number.isInteger(number)) refuse(REFUSED.badRequest, `${words}要填整数`)
  return number >= least && number <= most ? number : refuse(REFUSED.badRequest, `${words}要在 ${least} 到 ${most} 之间`)
}

function mustHaveRoom(db: Database, { id: brandId }: Brand): void {
  if (db.value<number>(`SELECT COUNT(*) FROM product WHERE ${OWN} AND on_shelf`, { brandId })! >= MOST_ON_SHELF)
    refuse(REFUSED.overLimit, `同时最多上架 ${MOST_ON_SHELF} 件商品，先下架几件`)
}

function save(call: Call, old?: Product): { id: number; message: string } {
  const { db, input, now } = call
  const brand = ownMerchant(call)
  const category_id = input.id('categoryId')
  if (!db.has('SELECT 1 FROM category WHERE id = :category_id', { category_id })) refuse(REFUSED.badRequest, '请选择商品分类')
  const worth = fen(input.number('marketPrice', yuan(old?.worth ?? 0)))
  if (worth < 0 || worth > fen(MOST_PIECES)) refuse(REFUSED.badRequest, '市场价不对，重新填一下')
  const stock = wholeNumber(input, 'stock', old?.stock ?? 0, '库存')
  const had = old ? detailFields(db, old).images : []
  const images = input.has('images') ? input.picturesOf('images', MOST_PICTURES, had) : [...had]
  if (!images.length) images.push(brand.logo)
  const tags = (JSON.parse(old?.tags ?? '[]') as string[]).filter((tag) => tag !== 'recommend')
  const fields = {
    name: input.text('name', undefined, 50),
    category_id,
    subtitle: input.text('description', '', 200),
    image: images[0],
    points: wholeNumber(input, 'pointsPrice', old?.points ?? 0, '金蛋价格', [1, MOST_PIECES]),
    worth,
    limit_each: wholeNumber(input, 'limitPerPerson', old?.limit_each ?? 0, '每人限购'),
    on_shelf: Number(input.flag('status', !old || !!old.on_shelf)),
    tags: input.flag('isRecommend') ? [...tags, 'recommend'] : tags,
    sort_order: wholeNumber(input, 'sortOrder', old?.sort_order ?? 0, '排序'),
  }
  if (fields.on_shelf && !old?.on_shelf) mustHaveRoom(db, brand)
  if (old) {
    db.update('product', old.id, fields)
    // Somebody may have bought some since the merchant read it.
    changeStock(db, old, Math.max(-old.stock, stock - wholeNumber(input, 'stockBefore', old.stock, '库存')))
  }
  const shop = {
    source: 'merchant',
    brand_id: brand.id,
    cash: 0,
    stock,
    sales: 0,
    way: 'express',
    specs: {},
    created_at: now,
  }
  const id = old?.id ?? db.insert('product', { ...shop, ...fields })
  db.run(
    `INSERT INTO product_details VALUES (:id, :images, '', '', 0, '') ON CONFLICT (product_id) DO UPDATE SET images = excluded.images`,
    { id, images },
  )
  return { id, message: old ? '商品已更新' : '商品已发布' }
}

/** Counted from what is there now: somebody may have bought some since the page was opened. */
function adjust(call: Call) {
  const { db, input, memberId, now } = call
  const product = ownProduct(db, ownMerchant(call), input.id())
  const operation = input.oneOf('operation', ['add', 'sub', 'set'])
  const pieces = wholeNumber(input, 'stock', -1, '数量', [operation === 'set' ? 0 : 1, MOST_PIECES])
  const by = { add: pieces, sub: -pieces, set: pieces - product.stock }[operation]
  if (product.stock + by < 0) refuse(REFUSED.soldOut, `只有 ${product.stock} 件，减不了这么多`)
  if (product.stock + by > MOST_PIECES) refuse(REFUSED.badRequest, `库存最多 ${MOST_PIECES} 件`)
  changeStock(db, product, by)
  db.insert('stock_change', {
    product_id: product.id,
    member_id: memberId,
    pieces: by,
    remark: input.text('remark', '', 200),
    created_at: now,
  })
  return { stock: product.stock + by, message: '库存已调整' }
}

const send = (isBatch: boolean) => (call: Call) =>
  answerOnce(call, () => {
    const count = sendOrders(call.db, ownMerchant(call), call.input, isBatch, call.now)
    return { count, message: '已发货' }
  })

export default defineFamily({
  tables: `CREATE TABLE stock_change (
    id INTEGER PRIMARY KEY AUTOINCREMENT, product_id INTEGER NOT NULL, member_id INTEGER NOT NULL, pieces INTEGER NOT NULL, remark TEXT NOT NULL, created_at INTEGER NOT NULL)`,
  personal: {
    // The books of the shop.
    stock_change: 'keep',
  },
  spoken: {
    '/merchant/products': 'category_name',
    '/merchant/product-categories': 'name',
    '/merchant/orders/deliver-list': 'logistics_name',
  },
  routes: {
    'GET /merchant/products': answers<typeof merchantApi.getCurrentMerchantProducts>(list),
    'GET /merchant/products/:id': answers<typeof merchantApi.getProductDetail>((call) => {
      const brand = ownMerchant(call)
      return record(call.db, brand, ownProduct(call.db, brand, call.input.id()))
    }),
    'POST /merchant/products': answers<typeof merchantApi.createProduct>((call) => answerOnce(call, () => save(call))),
    'PUT /merchant/products/:id': answers<typeof merchantApi.updateProduct>((call) =>
      answerOnce(call, () => save(call, ownProduct(call.db, ownMerchant(call), call.input.id()))),
    ),
    'PUT /merchant/products/:id/status': answers<typeof merchantApi.updateProductStatus>((call) => {
      const brand = ownMerchant(call)
      const { id, on_shelf } = ownProduct(call.db, brand, call.input.id())
      const status = call.input.integer('status', undefined, 0, 1)
      if (status && !on_shelf) mustHaveRoom(call.db, brand)
      call.db.update('product', id, { on_shelf: status })
      return { status }
    }),
    'GET /merchant/product-stats': answers<typeof merchantApi.getProductStats>((call) => {
      const brand_id = ownMerchant(call).id
      const counts = call.db.one<Record<'total' | 'onSale' | 'offShelve' | 'lowStock', number>>(
        `SELECT COUNT(*) AS total, COALESCE(SUM(on_shelf), 0) AS onSale, COALESCE(SUM(NOT on_shelf), 0) AS offShelve,
          COALESCE(SUM(${LEVELS.warning}), 0) AS lowStock FROM product WHERE ${OWN}`,
        { brandId: brand_id },
      )!
      return { ...counts, brand_id, takes_eggs_back: true }
    }),
    'GET /merchant/product-categories': answers<typeof merchantApi.getProductCategories>((call) => ({
      list: call.db
        .all<{ id: number; name: string; count: number }>(
          `SELECT c.id, c.name, (SELECT COUNT(*) FROM product WHERE category_id = c.id AND on_shelf AND ${OWN}) AS count
          FROM category c WHERE c.id < :props ORDER BY c.id`,
          { brandId: menuShop(call).id, props: PROPS_CATEGORY },
        )
        .map((category) => ({ ...category, icon: ICONS[category.id] })),
    })),
    'POST /merchant/inventory/:id/adjust': answers<typeof merchantApi.adjustStock>((call) => answerOnce(call, () => adjust(call))),

    'GET /merchant/orders/deliver-list': answers<typeof merchantApi.getDeliverList>((call) =>
      parcelsOf(call.db, ownMerchant(call), call.input, call.now),
    ),
    'GET /merchant/orders/delivery-stats': answers<typeof merchantApi.getDeliveryStats>((call) =>
      parcelCounts(call.db, ownMerchant(call), call.now),
    ),
    'POST /merchant/orders/deliver': answers<typeof merchantApi.submitDeliver>(send(false)),
    'POST /merchant/orders/batch-deliver': answers<typeof merchantApi.batchDeliver>(send(true)),
  },
})
