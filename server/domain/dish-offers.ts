/** What a brand is known for in its kitchen, and what its members get there: staff see who is one when the order is taken. */
import type { BrandDish } from '@/api/modules/brand'
import { defineFamily, type Database } from '../family'
import { yuan } from '../money'
import { dishRecord, type Dish } from './dining'

interface Offer {
  /** In fen; 0 where members pay what everybody pays. */
  member_price: number
  /** One for each member who orders something else. */
  member_gift: number
}

const withOffer = ({ member_price, member_gift, ...dish }: Dish & Offer) => ({
  ...dishRecord(dish),
  origin_price: yuan(dish.price),
  member_price: yuan(member_price),
  member_gift,
})

export const dishesOf = (db: Database, brandId: number): BrandDish[] =>
  db
    .all<Dish & Offer>(
      'SELECT d.*, o.member_price, o.member_gift FROM dish_offer o JOIN dish d ON d.id = o.dish_id WHERE o.brand_id = :brandId ORDER BY d.sales_count DESC',
      { brandId },
    )
    .map(withOffer)

/** All that the kitchen makes, with what members pay here. */
export const menuOf = (db: Database, brandId: number) =>
  db
    .all<Dish & Offer>(
      `SELECT d.*, COALESCE(o.member_price, 0) AS member_price, COALESCE(o.member_gift, 0) AS member_gift
      FROM dish d LEFT JOIN dish_offer o ON o.dish_id = d.id AND o.brand_id = :brandId ORDER BY d.id`,
      { brandId },
    )
    .map(withOffer)

export const memberDishesOf = (db: Database, brandId: number) =>
  dishesOf(db, brandId).filter(({ member_price, member_gift }) => member_price || member_gift)

const offer = (brand_id: number, dish_id: number, memberYuan = 0, member_gift = 0) => ({
  brand_id,
  dish_id,
  member_price: memberYuan * 100,
  member_gift,
})

export default defineFamily({
  tables: `
    CREATE TABLE dish_offer (
      brand_id INTEGER NOT NULL, dish_id INTEGER NOT NULL, member_price INTEGER NOT NULL, member_gift INTEGER NOT NULL, PRIMARY KEY (brand_id, dish_id));
  `,
  firstData: () => ({
    dish_offer: [
      offer(1, 5, 22),
      offer(1, 6, 19),
      offer(1, 4),
      offer(2, 13),
      offer(2, 14),
      offer(2, 6),
      offer(7, 10, 32),
      offer(7, 11, 48),
      offer(7, 12, 0, 1),
      offer(8, 12),
      offer(8, 9),
      offer(8, 4),
      offer(13, 8, 11),
      offer(13, 9, 0, 1),
      offer(13, 7),
    ],
  }),
})
