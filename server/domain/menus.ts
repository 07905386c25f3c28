/** What each brand's kitchen makes, what it is known for, and what its members get there: staff see who is one when the order is taken. */
import type { BrandDish } from '@/api/modules/brand'
import { defineFamily, type Database } from '../family'
import { yuan } from '../money'
import { productImage } from '../samples/products'

/**
 * A dish joined with its place on a menu, as `menuRows` gives it: money is still in fen here and
 * becomes yuan in `menuOf`.
 */
interface Dish {
  id: number
  category_id: number
  name: string
  description: string
  image: string
  /** In fen. */
  price: number
  original_price: number
  /**
   * The starting figure from the menu plus the pieces in meals ordered since.
   */
  sales_count: number
  /**
   * 1 or 0, worked out after the query, since it depends on all the rows together.
   */
  is_hot: number
  is_recommended: number
  /** In fen; 0 where members pay what everybody pays. */
  member_price: number
  /** One for each member who orders something else. */
  member_gift: number
}

/** What the kitchen is known for stands first. Without a brand: all that can be eaten anywhere. */
export function menuRows(db: Database, brandId: number): Dish[] {
  // Grouping by dish makes one row of a dish that several kitchens offer; for brand 0 their sales
  // are added up, and it counts as recommended if one of them recommends it. The inner sum is null
  // for a dish nobody ordered, and without `COALESCE` that would swallow the starting figure too.
  const rows = db.all<Omit<Dish, 'is_hot'>>(
    `SELECT d.*, MAX(m.is_recommended) AS is_recommended, m.member_price, m.member_gift, SUM(m.sold + COALESCE(
      (SELECT SUM(i.quantity) FROM meal_item i JOIN meal o ON o.id = i.meal_id
        WHERE i.dish_id = d.id AND o.brand_id = m.brand_id AND o.status BETWEEN 1 AND 4), 0)) AS sales_count
    FROM menu m JOIN dish d ON d.id = m.dish_id
    WHERE :brandId IN (0, m.brand_id) GROUP BY d.id ORDER BY is_recommended DESC, sales_count DESC`,
    { brandId },
  )
  // Dishes that share the highest figure are all hot. An empty menu gives minus infinity here, but
  // then there is no row to compare with it.
  const most = Math.max(...rows.map(({ sales_count }) => sales_count))
  return rows.map((row) => ({ ...row, is_hot: Number(row.sales_count === most) }))
}

/**
 * The amounts in yuan come after the spread and replace those in fen. The two lists below build on
 * this one, so their prices must not be converted again.
 */
export const menuOf = (db: Database, brandId: number): (BrandDish & { category_id: number })[] =>
  menuRows(db, brandId).map((dish) => ({
    ...dish,
    price: yuan(dish.price),
    original_price: yuan(dish.original_price),
    origin_price: yuan(dish.price),
    member_price: yuan(dish.member_price),
  }))

export const signatureDishesOf = (db: Database, brandId: number) => menuOf(db, brandId).filter(({ is_recommended }) => is_recommended)

/**
 * Either advantage is enough: a dish may bring a gift and have no price of its own for members.
 */
export const memberDishesOf = (db: Database, brandId: number) =>
  menuOf(db, brandId).filter(({ member_price, member_gift }) => member_price || member_gift)

/**
 * Takes the price in whole yuan and stores fen: 28 becomes 2800.
 */
const dish = (id: number, category_id: number, picture: string, name: string, price: number, description: string) => ({
  id,
  category_id,
  name,
  description,
  image: productImage(picture),
  price: price * 100,
  original_price: 0,
})

/** Of each dish in a kitchen that is known for it, before anybody ordered here. */
const SOLD = [0, 326, 512, 148, 264, 608, 233, 417, 489, 176, 342, 207, 158, 436, 352, 295, 187, 241, 274]

/**
 * `SOLD` is indexed by dish id, with an unused 0 in front, so a new dish needs a figure there or
 * its `sold` is not a number. Dish 5 in brand 1 starts with 608 × 1 × 0.975, rounded to 593; dish
 * 1, not recommended there, with 326 × 0.4 × 0.975, rounded to 127. Brand ids must stay below 40
 * for the last factor to be positive.
 */
const entry = (brand_id: number, dish_id: number, is_recommended: number, memberYuan = 0, member_gift = 0) => ({
  brand_id,
  dish_id,
  is_recommended,
  member_price: memberYuan * 100,
  member_gift,
  sold: Math.round(SOLD[dish_id]! * (is_recommended ? 1 : 0.4) * (1 - brand_id / 40)),
})
/**
 * A price or gift left out arrives as undefined and becomes 0 through the defaults of `entry`.
 */
const known = (brandId: number, dishId: number, memberYuan?: number, gift?: number) => entry(brandId, dishId, 1, memberYuan, gift)
const others = (brandId: number, ...dishIds: number[]) => dishIds.map((dishId) => entry(brandId, dishId, 0))

/**
 * A brand can list a dish once, so `known` and `others` must not name the same dish for one brand.
 */
export default defineFamily({
  tables: `
    CREATE TABLE dish (
      id INTEGER PRIMARY KEY, category_id INTEGER NOT NULL, name TEXT NOT NULL, description TEXT NOT NULL, image TEXT NOT NULL, price INTEGER NOT NULL,
      original_price INTEGER NOT NULL);
    CREATE TABLE menu (
      brand_id INTEGER NOT NULL, dish_id INTEGER NOT NULL, is_recommended INTEGER NOT NULL, member_price INTEGER NOT NULL, member_gift INTEGER NOT NULL, sold INTEGER NOT NULL,
      PRIMARY KEY (brand_id, dish_id));
  `,
  // The ids in `menu` refer to the dishes above. An entry without its dish would vanish in the
  // join of `menuRows`, with no error.
  firstData: () => ({
    dish: [
      dish(1, 2, 'fried-rice', '河虾仁炒饭', 28, '虾仁现剥，粒粒分明'),
      dish(2, 2, 'braised-beef', '慢炖牛肉', 42, '小火炖了三个钟头'),
      dish(3, 3, 'salad', '时蔬沙拉', 18, '早上从菜场来的'),
      dish(4, 4, 'juice', '鲜榨橙汁', 15, '不加水，不加糖'),
      dish(5, 4, 'latte', '桂花拿铁', 26, '桂花是秋天自己摘的'),
      dish(6, 3, 'cake', '栗子蛋糕', 24, '上午十点出炉'),
      dish(7, 2, 'noodles', '葱油拌面', 16, '葱熬到焦香'),
      dish(8, 3, 'tangyuan', '芝麻汤圆', 14, '一碗六颗'),
      dish(9, 4, 'icedrink', '冰杨梅汤', 18, '杨梅季才有'),
      dish(10, 4, 'greentea', '明前龙井', 38, '一人一盏，续水不限'),
      dish(11, 4, 'teapot', '老树红茶', 58, '一壶够两个人喝'),
      dish(12, 3, 'strawberry', '当季鲜果', 16, '今天什么好吃就上什么'),
      dish(13, 3, 'bread', '乡村面包', 28, '外面脆，里面有一点点酸'),
      dish(14, 3, 'toast', '生吐司', 26, '不用烤，撕着吃'),
      dish(15, 4, 'drip', '手冲咖啡', 30, '豆子当天现磨'),
      dish(16, 2, 'breakfast', '面包房早餐', 32, '面包、鸡蛋和一杯热饮'),
      dish(17, 3, 'watermelon', '冰镇西瓜', 12, '切好就端上来'),
      dish(18, 2, 'dumplings', '鲜肉蒸饺', 20, '一笼八只，现包现蒸'),
    ],
    menu: [
      known(1, 5, 22),
      known(1, 6, 19),
      known(1, 15),
      ...others(1, 1, 2, 3, 4),
      known(2, 13),
      known(2, 14),
      known(2, 6),
      ...others(2, 16, 4, 5),
      known(7, 10, 32),
      known(7, 11, 48),
      known(7, 12, 0, 1),
      ...others(7, 6, 8),
      known(8, 12),
      known(8, 9),
      ...others(8, 4, 17),
      known(13, 8, 11),
      known(13, 9, 0, 1),
      known(13, 7),
      ...others(13, 18, 1),
    ],
  }),
})
