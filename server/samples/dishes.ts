/** What the kitchens of the sample world make, and in which shops it can be had. Prices in fen. */
import { SAMPLE_STORES } from './brands'
import { productImage } from './products'

/**
 * Takes the price in yuan and keeps it in fen, so 28 becomes 2800.
 */
const dish = (id: number, category_id: number, picture: string, name: string, price: number, description: string) => ({
  id,
  category_id,
  name,
  description,
  image: productImage(picture),
  price: price * 100,
})

/**
 * The id is also the index into SOLD, and the menus name dishes by it. A new dish needs the next
 * id and a number at the end of SOLD, or its sales come out as NaN.
 */
const DISHES = [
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
]

/** Of each dish in a kitchen that is known for it, before anybody ordered here. */
const SOLD = [0, 326, 512, 148, 264, 608, 233, 417, 489, 176, 342, 207, 158, 436, 352, 295, 187, 241, 274]

/**
 * A dish that is not recommended sells 0.4 of its number in SOLD, and a higher brand id lowers
 * sales further. Dish 6 has 233: brand 1 recommends it and gets 233 * 0.975, rounded to 227; brand
 * 7 does not and gets 233 * 0.4 * 0.825, rounded to 77. A brand id of 40 or more would give none
 * or a negative number.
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
 * An omitted price or gift arrives as undefined, so the defaults of entry turn it into 0. To give
 * a gift without a member price, pass 0 first, as for dish 12 of brand 7.
 */
const signatureDish = (brandId: number, dishId: number, memberYuan?: number, gift?: number) => entry(brandId, dishId, 1, memberYuan, gift)
const others = (brandId: number, ...dishIds: number[]) => dishIds.map((dishId) => entry(brandId, dishId, 0))

const MENUS = [
  signatureDish(1, 5, 22),
  signatureDish(1, 6, 19),
  signatureDish(1, 15),
  ...others(1, 1, 2, 3, 4),
  signatureDish(2, 13),
  signatureDish(2, 14),
  signatureDish(2, 6),
  ...others(2, 16, 4, 5),
  signatureDish(7, 10, 32),
  signatureDish(7, 11, 48),
  signatureDish(7, 12, 0, 1),
  ...others(7, 6, 8, 14, 17),
  signatureDish(8, 12),
  signatureDish(8, 9),
  ...others(8, 4, 17),
  signatureDish(13, 8, 11),
  signatureDish(13, 9, 0, 1),
  signatureDish(13, 7),
  ...others(13, 18, 1),
]

/**
 * The price stays out here, because each shop's row in SAMPLE_STORE_DISHES carries it.
 */
export const SAMPLE_DISHES = DISHES.map(({ id, category_id, name, description, image }) => ({ id, category_id, name, description, image }))
export const SAMPLE_MENUS = MENUS.map(({ brand_id, dish_id, is_recommended, member_gift, sold }) => ({
  brand_id,
  dish_id,
  is_recommended,
  member_gift,
  sold,
}))

/** What ran out or rests today; of all else there is plenty. */
const STOCK: Record<string, { stock?: number; status?: number }> = {
  '11:6': { stock: 4 },
  '11:14': { stock: 0 },
  '11:17': { status: 0 },
  '20:10': { stock: 12 },
}

/**
 * Every shop gets the whole menu of its brand. The id joins both numbers, shop 11 and dish 6
 * making 1106, which stays unique only while dish ids are below 100. STOCK is spread last to
 * replace the defaults: 11:14 keeps status 1 with stock 0, while 11:17 keeps stock 999 with status
 * 0.
 */
export const SAMPLE_STORE_DISHES = SAMPLE_STORES.flatMap(({ id: store_id, brand_id }) =>
  MENUS.filter((entry) => entry.brand_id === brand_id).map(({ dish_id, member_price }) => ({
    id: store_id * 100 + dish_id,
    store_id,
    dish_id,
    price: DISHES.find(({ id }) => id === dish_id)!.price,
    member_price,
    stock: 999,
    status: 1,
    ...STOCK[`${store_id}:${dish_id}`],
  })),
)
