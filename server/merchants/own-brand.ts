/** A brand as the people who run it look at it: its shops, its goods and what it does. */
import type { BrandRecord, OwnBrandRecord } from '@/api/modules/brand'
import type { Call } from '../family'
import { yuan } from '@/utils/money'
import { timeText } from '../time'
import { brandActivities } from '../brands/brand-activities'
import { brandRecord, storeRating, type Store } from '../brands/brands'
import { isFollowing } from '../friends/follows'
import { LISTED, POSTS, type Post } from '../community/posts'
import { IN_MALL, type Product } from '../products/products'
import { merchantOf } from '../staff/staff'

const SHOWN = 6
/** What merchants call them: to them "flash" is a sale, not a shop that stands for some days. */
const SALES: Record<string, string> = { seckill: 'flash', group_buy: 'group', flash: 'popup' }

/** Whoever runs no brand gets an empty record. */
export function ownBrand({ db, visitorId, now }: Call): BrandRecord {
  const brand = visitorId === undefined ? undefined : merchantOf(db, visitorId)
  if (!brand) return {} as BrandRecord
  const mine = { id: brand.id }
  const record: OwnBrandRecord & BrandRecord = {
    ...brandRecord(db, brand),
    fans: db.value<number>('SELECT COUNT(*) FROM brand_member WHERE brand_id = :id', mine)!,
    isFollowed: isFollowing(db, visitorId, 'brand', brand.id),
    stores: db.all<Store>('SELECT * FROM store WHERE brand_id = :id ORDER BY id', mine).map((store) => ({
      id: store.id,
      name: store.name,
      distance: store.district + store.address,
      image: brand.logo,
      rating: storeRating(db, store, brand).rating,
    })),
    goods: db
      .all<Product>(`SELECT * FROM product WHERE brand_id = :id AND ${IN_MALL} ORDER BY sales DESC LIMIT ${SHOWN}`, mine)
      .map(({ id, name, cash, points, image }) => ({ id, name, price: yuan(cash), points, image })),
    activities: brandActivities(db, brand.id, now)
      .slice(0, SHOWN)
      .map(({ id, type, title, status_text, status_key, time_text, participant_count }) => ({
        id,
        name: title,
        status: status_text,
        status_key,
        time: time_text,
        participants: participant_count,
        type: SALES[type] ?? type,
      })),
    feeds: db
      .all<Post>(`${POSTS} WHERE ${LISTED} AND p.brand_id = :id ORDER BY p.created_at DESC LIMIT 3`, { ...mine, me: visitorId! })
      .map(({ id, title, content, created_at }) => ({ id, content: content || title, time: timeText(created_at).slice(0, 16) })),
  }
  return record
}
