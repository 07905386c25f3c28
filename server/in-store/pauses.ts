/** A store that takes nobody for now. Whoever counts on it hears what they can do, and hears again when it opens. */
import { COMBO_ORDER } from '@/api/codes/dining'
import { ORDER } from '@/api/codes/order'
import { TASK_STATUS } from '@/api/codes/task'
import type { Database } from '../family'
import { brandById, fullStoreName, storeById, type Store } from '../brands/brands'
import { IS_VISIT } from '../creators/creator-tasks'
import type { Notice } from '../messages/notice-kind'
import { notify } from '../messages/notifications'
import { OF_SHOP } from '../products/products'
import { tellRunning } from '../venues/venues'
import { openWishesAt } from './reservations'
import { liveTicketsAt } from './store-queue'

interface Uneaten {
  member_id: number
  dish: string
  isSetMeal: number
}
/** What guests have paid for and not eaten yet. */
const UNEATEN = `SELECT member_id, name AS dish, 0 AS isSetMeal FROM dish_order WHERE store_id = :storeId AND status = ${ORDER.paid}
  UNION SELECT member_id, name, 1 FROM combo_order WHERE brand_id = :brandId AND status = ${COMBO_ORDER.paid}`

interface Visit {
  id: number
  member_id: number
  task_id: number
  title: string
}
/** Tasks that members have joined and can do only there. */
const VISITS = `SELECT p.id, p.member_id, p.task_id, t.title FROM participation p JOIN task t ON t.id = p.task_id
  WHERE t.brand_id = :brandId AND ${IS_VISIT} AND p.status = ${TASK_STATUS.joined}`

const PAGE = '/pages/tab-booking/index'

export function setPaused(db: Database, storeId: number, isPaused: boolean, now: number): void {
  const store = storeById(db, storeId)
  if (!!store.is_paused === isPaused) return
  const name = fullStoreName(db, storeId)
  const title = isPaused ? '门店暂停营业' : '门店恢复营业'
  const tell = (memberId: number, notice: Partial<Notice> & Pick<Notice, 'content'>) =>
    notify(db, memberId, { category: 'order', title, ...notice }, now)
  db.transaction(() => {
    db.update('store', storeId, { is_paused: Number(isPaused) })
    for (const { member_id, day, hour } of openWishesAt(db, storeId, now)) {
      const advice = isPaused ? '暂停营业了，去之前打电话问问，也可以取消预约' : '恢复营业了，预约还在'
      tell(member_id, {
        content: `${name} ${day} ${hour}：${advice}`,
        route: `${PAGE}?store_id=${storeId}&mode=reservation`,
        bizType: 'reservation',
      })
    }
    for (const { member_id, queue_no } of liveTicketsAt(db, storeId)) {
      const advice = isPaused ? '暂停营业了，可以打电话问问，或者换一家' : '恢复营业了，你还在排队'
      tell(member_id, { content: `${queue_no} 号：${name}${advice}`, route: `${PAGE}?store_id=${storeId}`, bizType: 'queue' })
    }
    const brand = brandById(db, store.brand_id)
    const openStores = db.all<Store>('SELECT * FROM store WHERE brand_id = :id AND NOT is_paused', { id: brand.id })
    // Nobody knows in which of several stores a table stands.
    if (!openStores.length) tellRunning(db, brand, title, now)
    // A set meal can be had in each of them.
    const isForBrand = openStores.length === Number(!isPaused)
    for (const { member_id, dish, isSetMeal } of db.all<Uneaten>(UNEATEN, { storeId, brandId: isForBrand ? brand.id : 0 })) {
      const place = isSetMeal ? brand.name : name
      const content = isPaused ? `「${dish}」先留着：${place}暂停营业了，再开门会告诉你` : `「${dish}」可以用了：${place}恢复营业了`
      const route = isSetMeal ? `/pages/dining/combo/orders?brand_id=${brand.id}` : '/pages/trade/order/list'
      tell(member_id, { content, route, bizType: 'meal' })
    }
    for (const { id, member_id, task_id, title: task } of isForBrand ? db.all<Visit>(VISITS, { brandId: brand.id }) : []) {
      // The place was kept meanwhile, and the time to go there begins anew.
      if (!isPaused) db.update('participation', id, { changed_at: now })
      const content = isPaused
        ? `「${task}」先留着：${brand.name}暂停营业了，再开门会告诉你`
        : `「${task}」可以去做了：${brand.name}恢复营业了`
      tell(member_id, { category: 'task', content, route: `/pages/task/detail?id=${task_id}`, bizType: 'task' })
    }
  })
}

interface WasOpen {
  stores: number[]
  products: number[]
}

/** Whoever has asked to leave looks after nothing any more, and can still change their mind: returns what was open, as text to keep. */
export function pauseShops(db: Database, ownerId: number, now: number): string {
  const was: WasOpen = { stores: [], products: [] }
  for (const { id: brandId } of db.all<{ id: number }>('SELECT id FROM brand WHERE owner_id = :ownerId', { ownerId })) {
    const ids = (sql: string) => db.all<{ id: number }>(sql, { brandId }).map(({ id }) => id)
    const stores = ids('SELECT id FROM store WHERE brand_id = :brandId AND NOT is_paused')
    stores.forEach((id) => setPaused(db, id, true, now))
    was.stores.push(...stores)
    was.products.push(...ids(`SELECT id FROM product WHERE ${OF_SHOP} AND on_shelf`))
  }
  was.products.forEach((id) => db.update('product', id, { on_shelf: 0 }))
  return JSON.stringify(was)
}

export function reopenShops(db: Database, wasOpen: string, now: number): void {
  if (!wasOpen) return
  const { stores, products } = JSON.parse(wasOpen) as WasOpen
  stores.forEach((id) => setPaused(db, id, false, now))
  products.forEach((id) => db.update('product', id, { on_shelf: 1 }))
}
