/** What the owner of a shop hears about its orders; goods of the platform tell nobody. */
import { defineFamily, type Database } from '../family'
import { shortAmount, yuan } from '@/utils/money'
import type { Notice } from './notice-kind'
import { notify } from './notifications'
import type { Meal } from '../dining/dining'
import type { Order } from '../orders/order'
import type { Task } from '../tasks/task'

/** By the switch for all that concerns their shop, whichever tab lists it. */
export function tellOwner(db: Database, brandId: number, notice: Notice, now: number): void {
  const shop = db.one<{ owner_id: number }>(
    'SELECT b.owner_id FROM brand b JOIN member m ON m.id = b.owner_id AND m.disabled_at IS NULL WHERE b.id = :brandId',
    { brandId },
  )
  if (shop) notify(db, shop.owner_id, { bizType: 'shop_order', ...notice }, now)
}

export function tellShop(
  db: Database,
  { id, source, brand_id }: Pick<Order, 'id' | 'source' | 'brand_id'>,
  words: Pick<Notice, 'title' | 'content'> & Partial<Pick<Notice, 'route'>>,
  now: number,
): void {
  const notice = { category: 'order', route: '/pages/merchant/mobile-delivery', bizId: id } as const
  if (source === 'merchant') tellOwner(db, brand_id, { ...notice, ...words }, now)
}

/** What comes back stands in a list of its own, with the reason and how far it is. */
export const tellReturn: typeof tellShop = (db, order, words, now) =>
  tellShop(db, order, { route: '/pages/merchant/order-management?status=returns', ...words }, now)

/** Somebody has paid, and the parcel can be packed. */
export function tellOrder(db: Database, order: Order, now: number): void {
  const { name, quantity, points, cash } = order
  const content =
    points && cash
      ? `「${name}」${quantity} 件，付了 ${points} 枚金蛋和 ¥${shortAmount(yuan(cash))}。`
      : points
        ? `「${name}」${quantity} 件，付了 ${points} 枚金蛋。`
        : `「${name}」${quantity} 件，付了 ¥${shortAmount(yuan(cash))}。`
  tellShop(db, order, { title: '有新订单，等你发货', content }, now)
}

/** Somebody has done a task of the shop, and waits for its word. */
export function tellWork(db: Database, { id, brand_id, title }: Pick<Task, 'id' | 'brand_id' | 'title'>, now: number): void {
  const route = '/pages/merchant/application-review?status=pending'
  tellOwner(db, brand_id, { category: 'order', title: '有人交了任务，等你审核', content: `「${title}」`, route, bizId: id }, now)
}

/** A guest says how it was. Reviews of goods can be taken back, and are named by `id`. */
export function tellReview(db: Database, brandId: number, rating: number, content: string, now: number, id = 0): void {
  const notice = { category: 'order', route: '/pages/merchant/review', bizType: 'shop_review', bizId: id } as const
  tellOwner(db, brandId, { ...notice, title: '有新的评价', content: `${rating} 星：${content || '没有写字'}` }, now)
}

/** A guest has ordered at the table. */
export function tellMeal(
  db: Database,
  { brand_id, store_id, table_no, name }: Pick<Meal, 'brand_id' | 'store_id' | 'table_no' | 'name'>,
  now: number,
): void {
  const route = `/pages/staff/dining-orders?brand_id=${brand_id}&store_id=${store_id}`
  tellOwner(db, brand_id, { category: 'order', title: '有人在桌边点餐', content: `${table_no}：${name}`, route }, now)
}

export default defineFamily({
  noticeKinds: [{ category: 'order', type: 'shop', name: '我的店铺', note: '新订单、退货、评价、任务，客人点的餐、预约和取号', place: 50 }],
  notices: { shop_order: { kind: 'shop' }, shop_review: { kind: 'shop' } },
})
