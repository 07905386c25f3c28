/** Visits to pop-up stores: a day, an hour, and how many come. */
import { REFUSED } from '@/api/codes'
import { VISIT_SLOTS } from '@/api/codes/popup-store'
import { defineFamily, refuse, type Database } from '../family'
import { dayAfter, dayText, momentOf } from '../time'
import { defineBrandActivities } from '../brands/brand-activities'
import { brandById } from '../brands/brands'
import type { PopupStore } from '../products/devices'
import { notify } from '../messages/notifications'
import { tellOwner } from '../messages/shop-notices'

/** People that a store can take at once. */
const ROOM = 30
const MOST_A_DAY = 2
/** Today and the days after it. */
const DAYS = 3

export interface Visit {
  storeId: number
  day: string
  slot: string
  people: number
  contact: string
  phone: string
  remark: string
}

export function reserveVisit(db: Database, memberId: number, visit: Visit, now: number): number {
  const { storeId, day, slot, people } = visit
  const store =
    db.one<PopupStore>('SELECT * FROM popup_store WHERE id = :storeId', { storeId }) ?? refuse(REFUSED.notThere, '没有找到这家快闪店')
  const { booked, full } = VISIT_SLOTS.find(({ time }) => time === slot) ?? refuse(REFUSED.badRequest, '没有这个时段')
  const [from = '', to = ''] = slot.split('-')
  if (day < dayText(now) || day >= dayAfter(dayText(now), DAYS)) refuse(REFUSED.badRequest, '只能预约今天、明天和后天')
  const begins = momentOf(`${day} ${from}:00`)
  if (begins <= now) refuse(REFUSED.badRequest, '这个时段已经开始了，换一个吧')
  if (begins < store.starts_at || begins >= store.ends_at) refuse(REFUSED.badRequest, '这家快闪店那天不开')
  if (from < store.opens || to > store.closes) refuse(REFUSED.badRequest, `这家快闪店 ${store.opens}–${store.closes} 开门，换个时段吧`)
  return db.transaction(() => {
    const ownVisits = db.all<{ store_id: number; slot: string }>('SELECT * FROM shop_visit WHERE member_id = :memberId AND day = :day', {
      memberId,
      day,
    })
    if (ownVisits.some((other) => other.slot === slot)) refuse(REFUSED.badRequest, '这个时段你已经约过了')
    if (ownVisits.length >= MOST_A_DAY) refuse(REFUSED.badRequest, '每人每天最多预约 2 个时段')
    const coming = db.value<number>(
      'SELECT COALESCE(SUM(people), 0) FROM shop_visit WHERE store_id = :storeId AND day = :day AND slot = :slot',
      { storeId, day, slot },
    )!
    const room = full ? 0 : ROOM - booked - coming
    if (room <= 0) refuse(REFUSED.badRequest, '该时段已满')
    if (people > room) refuse(REFUSED.badRequest, `这个时段只剩 ${room} 个位置了`)
    const { contact, phone, remark } = visit
    const id = db.insert('shop_visit', {
      member_id: memberId,
      store_id: storeId,
      day,
      slot,
      people,
      contact,
      phone,
      remark,
      created_at: now,
    })
    notify(
      db,
      memberId,
      {
        category: 'activity',
        title: '快闪店预约成功',
        content: `「${store.name}」${day} ${slot}，${people} 人。请提前 15 分钟到店，来不了请提前 2 小时打电话给店里取消。`,
        route: `/pages/flash-shop/detail?id=${storeId}`,
        bizType: 'shop_visit',
        bizId: id,
      },
      now,
    )
    // No page lists them: the notice holds all of it.
    const content = `${day} ${slot}，${people} 人。${contact}，${phone}。${remark}`
    tellOwner(db, store.brand_id, { category: 'system', title: `${store.name}有人预约`, content, from: memberId }, now)
    return id
  })
}

defineBrandActivities('flash', '快闪店', '/pages/flash-shop/detail?id=', (db, brandId, now) =>
  db
    .all<PopupStore>('SELECT * FROM popup_store WHERE brand_id = :brandId AND starts_at <= :now AND ends_at > :now', { brandId, now })
    .map(({ id, name, starts_at, ends_at }) => ({
      id,
      title: name,
      image: brandById(db, brandId).cover_image,
      time_text: `${dayText(starts_at)} - ${dayText(ends_at)}`,
      status: 1,
      status_key: 'ongoing',
      status_text: '进行中',
    })),
)

export default defineFamily({
  tables: `
    CREATE TABLE shop_visit (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, store_id INTEGER NOT NULL, day TEXT NOT NULL, slot TEXT NOT NULL, people INTEGER NOT NULL,
      contact TEXT NOT NULL, phone TEXT NOT NULL, remark TEXT NOT NULL, created_at INTEGER NOT NULL, UNIQUE (member_id, day, slot));
    CREATE INDEX shop_visit_slot ON shop_visit (store_id, day, slot);
  `,
  personal: { shop_visit: 'delete' },
})
