/** The cart of the mall's tab: one list over two carts, that of the mall and that of the brands' shops. */
import type { BrandCartRow, CartRow } from '@/api/modules/exchange'
import { countOf, figureIn, numberOf, recordOf, rowsOf, type Foreign, type PlainRecord } from '@/utils/fields'

/**
 * A mall item keeps here whatever its nested product holds, while a brand item has just the five
 * named fields.
 */
export interface CartProduct {
  id?: number
  name?: string
  image?: string
  integral_price?: number
  cash_price?: number
  [field: string]: unknown
}

/** With all other fields of the server's row. */
export interface ExchangeCartItem {
  /**
   * Made here from source, row id and variant, so that equal row ids from the two carts can't
   * clash in one list. The server knows the row by `cart_id`.
   */
  id: string
  /** The row's id on the server, in the cart of its source. */
  cart_id: number
  source: 'integral' | 'merchant'
  product: CartProduct
  quantity: number
  sku_name?: string
  /** How many there are. */
  stock?: number
  [field: string]: unknown
}

export interface ExchangeCart {
  count: number
  totalCash: number
  totalPoints: number
  items: ExchangeCartItem[]
}

/**
 * The row is spread first, so that the fields built below replace its own `id`, `stock` and
 * `quantity`. A row that names no variant ends its key with its position, and that key changes
 * when the row moves.
 */
export const mallItems = (rows?: Foreign<CartRow>[]): ExchangeCartItem[] =>
  rowsOf(rows).map((row, index) => {
    const product = recordOf(row.product) as CartProduct
    return {
      ...(row as PlainRecord),
      id: `integral-${row.id}-${row.sku_id || row.sku_key || row.sku_name || index}`,
      cart_id: row.id as number,
      source: 'integral',
      stock: figureIn(row, 'stock'),
      product: {
        ...product,
        integral_price: countOf(product.integral_price, row.integral_price),
        cash_price: countOf(product.cash_price, row.cash_price),
      },
      quantity: numberOf(row.quantity, 1),
    }
  })

/**
 * Brand rows are flat, so the product is put together from the row itself. Cart row 5 with product
 * 104 and no variant becomes "merchant-5-104".
 */
export const brandItems = (rows?: Foreign<BrandCartRow>[]): ExchangeCartItem[] =>
  rowsOf(rows).map((row, index) => ({
    ...(row as PlainRecord),
    id: `merchant-${row.cart_id}-${row.sku_key || row.sku_name || row.product_id || index}`,
    cart_id: row.cart_id as number,
    source: 'merchant',
    stock: figureIn(row, 'stock'),
    product: {
      id: row.product_id as number,
      name: String(row.name || ''),
      image: String(row.image || ''),
      integral_price: numberOf(row.integral_price),
      cash_price: numberOf(row.cash_price),
    },
    quantity: numberOf(row.quantity, 1),
  }))

/**
 * Cash is rounded to cents because 3 × 1.1 gives 3.3000000000000003 in floating point. An empty
 * list adds up to zeros.
 */
export function cartOf(items: ExchangeCartItem[]): ExchangeCart {
  // Each value is multiplied by the quantity, so the constant 1 counts pieces and not rows.
  const sum = (valueOf: (item: ExchangeCartItem) => unknown) =>
    items.reduce((total, item) => total + numberOf(valueOf(item)) * numberOf(item.quantity), 0)
  return {
    items,
    count: sum(() => 1),
    totalCash: Math.round(sum(({ product }) => product.cash_price) * 100) / 100,
    totalPoints: sum(({ product }) => product.integral_price),
  }
}
