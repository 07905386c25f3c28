/** The dishes of one store: what they cost there, and how many are left. Its staff change both while guests order. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_STORE_DISHES } from '../samples/dishes'

export interface StoreDish extends RowOf<typeof TABLES, 'store_dish'> {
  /** In fen. */
  price: number
  /** In fen; 0 where members pay what everybody pays. */
  member_price: number
  /** What was left when the staff called it sold out; 0 otherwise. */
  stock_before: number
  /** 1 on sale, 0 taken off the menu. */
  status: number
}

/** Where nobody counts. */
const PLENTY = 999

/** In the transaction of the order. */
export function takeDishes(db: Database, storeId: number, wishes: { id: number; name: string; quantity: number }[]): void {
  for (const { id, name, quantity } of wishes) {
    const values = { storeId, id, quantity }
    const { changes } = db.run(
      'UPDATE store_dish SET stock = stock - :quantity WHERE store_id = :storeId AND dish_id = :id AND status = 1 AND stock >= :quantity',
      values,
    )
    if (!changes) refuse(REFUSED.soldOut, `「${name}」没有那么多了，请重新选`)
  }
}

/** For an order that ends before the kitchen began. What the staff called sold out meanwhile stays so. */
export const returnDishes = (db: Database, storeId: number, mealId: number): void =>
  void db.run(
    `UPDATE store_dish SET stock = stock + iif(stock_before, 0, i.quantity), stock_before = stock_before + iif(stock_before, i.quantity, 0)
    FROM (SELECT dish_id, SUM(quantity) AS quantity FROM meal_item WHERE meal_id = :mealId GROUP BY dish_id) i
    WHERE store_dish.store_id = :storeId AND store_dish.dish_id = i.dish_id`,
    { storeId, mealId },
  )

/** The same for a single one that nobody came for. */
export const returnDish = (db: Database, id: number): void =>
  void db.run(
    'UPDATE store_dish SET stock = stock + iif(stock_before, 0, 1), stock_before = stock_before + iif(stock_before, 1, 0) WHERE id = :id',
    { id },
  )

export const sellOut = (db: Database, { id, stock, stock_before }: StoreDish) =>
  db.update('store_dish', id, { stock: 0, stock_before: stock || stock_before })
export const restore = (db: Database, { id, stock, stock_before }: StoreDish) =>
  db.update('store_dish', id, { stock: stock || stock_before || PLENTY, stock_before: 0 })

const TABLES = `
  CREATE TABLE store_dish (
    id INTEGER PRIMARY KEY, store_id INTEGER NOT NULL, dish_id INTEGER NOT NULL, price INTEGER NOT NULL, member_price INTEGER NOT NULL,
    stock INTEGER NOT NULL CHECK (stock >= 0), stock_before INTEGER NOT NULL DEFAULT 0, status INTEGER NOT NULL, UNIQUE (store_id, dish_id))`

export default defineFamily({
  tables: TABLES,
  firstData: () => ({ store_dish: SAMPLE_STORE_DISHES }),
})
