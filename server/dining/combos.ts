/** Set meals: several dishes of one brand for a number of people, sold together. Staff put them on sale and price them. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { yuan } from '@/utils/money'
import { productImage } from '../samples/products'
import { brandById, brandPhone } from '../brands/brands'

export interface Combo extends RowOf<typeof TABLES, 'combo'> {
  /** In fen. 0: it is agreed upon by phone or at the counter. */
  combo_price: number
  /** What its dishes cost one by one, in fen. */
  original_price: number
  /** 1 on sale, 0 taken off. */
  status: number
}

export const comboById = (db: Database, id: number): Combo =>
  db.one<Combo>('SELECT * FROM combo WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '套餐不存在')

/** What members can buy there; without a brand, anywhere. A shop that has closed, or takes no guests now, sells none. */
export const combosOnSale = (db: Database, brandId = 0): Combo[] =>
  db.all(
    `SELECT * FROM combo WHERE status = 1 AND :brandId IN (0, brand_id)
    AND brand_id IN (SELECT brand_id FROM store WHERE is_paused = 0) ORDER BY combo_price = 0, people_count, id`,
    { brandId },
  )

const dishesOf = (db: Database, comboId: number) =>
  db.all<{ name: string; image: string; quantity: number }>(
    'SELECT d.name, d.image, c.quantity FROM combo_dish c JOIN dish d ON d.id = c.dish_id WHERE c.combo_id = :comboId ORDER BY c.id',
    { comboId },
  )

/** As members and staff read it, each by the names that their pages know. */
export function comboRecord(db: Database, combo: Combo) {
  const items = dishesOf(db, combo.id)
  const { name, logo } = brandById(db, combo.brand_id)
  return {
    ...combo,
    desc: combo.description,
    image: combo.cover_image,
    combo_price: yuan(combo.combo_price),
    original_price: yuan(combo.original_price),
    status_text: combo.status ? '在售' : '已下架',
    item_count: items.length,
    // A price here would be one in gold eggs, and no dish is sold for them by itself.
    items: items.map((item) => ({ ...item, unit_price: 0 })),
    merchant: { name, logo, phone: brandPhone(db, combo.brand_id) },
  }
}

const combo = (
  id: number,
  brand_id: number,
  people_count: number,
  picture: string,
  name: string,
  description: string,
  yuan: number,
  before: number,
  status = 1,
) => ({
  id,
  brand_id,
  name,
  description,
  cover_image: productImage(picture),
  combo_price: yuan * 100,
  original_price: before * 100,
  people_count,
  status,
})

/** How many of which dish. */
const DISHES: Record<number, Record<number, number>> = {
  1: { 10: 2, 6: 1, 12: 1 },
  2: { 11: 2, 6: 2, 12: 2, 8: 4 },
  3: { 11: 4, 6: 5, 12: 5 },
  4: { 10: 1, 8: 1 },
  5: { 8: 2, 9: 2, 18: 1 },
  6: { 8: 3, 18: 2, 7: 1 },
  7: { 8: 8, 18: 4, 7: 4, 1: 2 },
}

const TABLES = `
  CREATE TABLE combo (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, description TEXT NOT NULL, cover_image TEXT NOT NULL, combo_price INTEGER NOT NULL,
    original_price INTEGER NOT NULL, people_count INTEGER NOT NULL, status INTEGER NOT NULL);
  CREATE TABLE combo_dish (id INTEGER PRIMARY KEY AUTOINCREMENT, combo_id INTEGER NOT NULL, dish_id INTEGER NOT NULL, quantity INTEGER NOT NULL);
  CREATE INDEX combo_dish_combo ON combo_dish (combo_id);
`

export default defineFamily({
  tables: TABLES,
  firstData: () => ({
    combo: [
      combo(1, 7, 2, 'greentea', '双人午后茶点', '两盏龙井，配一块蛋糕和当季鲜果', 98, 116),
      combo(2, 7, 4, 'teapot', '四人围炉茶席', '两壶红茶慢慢煮，汤圆每人一碗', 208, 252),
      combo(3, 7, 10, 'strawberry', '后院雅集', '包下后院一个下午，茶点按人数商量', 0, 0),
      combo(4, 7, 1, 'tangyuan', '一人一盏', '龙井配一碗热汤圆', 45.5, 52, 0),
      combo(5, 13, 2, 'icedrink', '双人汤圆套餐', '两碗汤圆、两杯杨梅汤，再添一笼蒸饺', 68.5, 84),
      combo(6, 13, 3, 'dumplings', '一家三口的早饭', '趁热吃，面可以分成小碗', 78, 98),
      combo(7, 13, 8, 'noodles', '团圆桌', '请提前一天打电话，阿婆好备料', 0, 0),
    ],
    combo_dish: Object.entries(DISHES).flatMap(([combo, dishes]) =>
      Object.entries(dishes).map(([dish, quantity]) => ({ combo_id: Number(combo), dish_id: Number(dish), quantity })),
    ),
  }),
})
