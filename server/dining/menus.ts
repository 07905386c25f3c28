/** What each brand's kitchen makes, what it is known for, and what its members get there: staff see who is one when the order is taken. */
import type { BrandDish } from '@/api/modules/brand'
import { defineFamily, type Database } from '../family'
import { yuan } from '@/utils/money'
import { SAMPLE_DISHES, SAMPLE_MENUS } from '../samples/dishes'

/** The numbers that dishes carry. */
export const DISH_CATEGORIES = [
  { id: 2, category_name: '主食' },
  { id: 3, category_name: '小食' },
  { id: 4, category_name: '饮品' },
]

interface Dish {
  id: number
  category_id: number
  name: string
  description: string
  image: string
  /** In fen. */
  price: number
  sales_count: number
  is_hot: number
  is_recommended: number
  /** In fen; 0 where members pay what everybody pays. */
  member_price: number
  /** One for each member who orders something else. */
  member_gift: number
}

/**
 * What can be had there now, and for how much; what the kitchen is known for stands first. Without a store: in the brand's
 * store where it costs least. Without a brand: all that can be eaten anywhere.
 */
export function menuRows(db: Database, brandId: number, storeId = 0): Dish[] {
  const rows = db.all<Omit<Dish, 'is_hot'>>(
    `SELECT d.*, o.price, o.member_price, MAX(m.is_recommended) AS is_recommended, m.member_gift, SUM(m.sold + COALESCE(
      (SELECT SUM(x.sold) FROM dish_sold x WHERE x.brand_id = m.brand_id AND x.dish_id = d.id), 0)) AS sales_count
    FROM menu m JOIN dish d ON d.id = m.dish_id JOIN (
      SELECT t.brand_id, s.dish_id, MIN(s.price) AS price, s.member_price FROM store_dish s JOIN store t ON t.id = s.store_id
      WHERE s.status = 1 AND s.stock > 0 AND :storeId IN (0, s.store_id) GROUP BY t.brand_id, s.dish_id
    ) o ON o.brand_id = m.brand_id AND o.dish_id = m.dish_id
    WHERE :brandId IN (0, m.brand_id) GROUP BY d.id ORDER BY is_recommended DESC, sales_count DESC`,
    { brandId, storeId },
  )
  const most = Math.max(...rows.map(({ sales_count }) => sales_count))
  return rows.map((row) => ({ ...row, is_hot: Number(row.sales_count === most) }))
}

export const menuOf = (db: Database, brandId: number, storeId = 0): (BrandDish & { category_id: number })[] =>
  menuRows(db, brandId, storeId).map((dish) => ({
    ...dish,
    price: yuan(dish.price),
    origin_price: yuan(dish.price),
    member_price: yuan(dish.member_price),
  }))

export const signatureDishesOf = (db: Database, brandId: number, storeId = 0) =>
  menuOf(db, brandId, storeId).filter(({ is_recommended }) => is_recommended)

export const memberDishesOf = (db: Database, brandId: number, storeId = 0) =>
  menuOf(db, brandId, storeId).filter(({ member_price, member_gift }) => member_price || member_gift)

export default defineFamily({
  tables: `
    CREATE TABLE dish (id INTEGER PRIMARY KEY, category_id INTEGER NOT NULL, name TEXT NOT NULL, description TEXT NOT NULL, image TEXT NOT NULL);
    CREATE TABLE menu (
      brand_id INTEGER NOT NULL, dish_id INTEGER NOT NULL, is_recommended INTEGER NOT NULL, member_gift INTEGER NOT NULL, sold INTEGER NOT NULL,
      PRIMARY KEY (brand_id, dish_id));
  `,
  firstData: () => ({ dish: SAMPLE_DISHES, menu: SAMPLE_MENUS }),
})
