/** What lies behind the codes that brands print: their own page, a store, a table, an activity. Visitors read all of it. */
import { REFUSED } from '@/api/codes'
import type { scanApi } from '@/api/modules/scan'
import { HANDED_IN } from '@/api/codes/task'
import { TABLE } from '@/api/codes/reservation'
import {
  activityById,
  activityStatus,
  friendEggs,
  isFull,
  promisedTo,
  registrationFor,
  rulesOf,
  STATUS_SQL,
  type Activity,
} from '../../sales/activities'
import { brandById, mustBeRun, storeById, storeRecord, type Brand } from '../../brands/brands'
import { checkInByCode } from '../../in-store/check-in'
import { FOR_EVERYBODY } from '../../creators/creator-tasks'
import { OF_OTHER_SHOPS, USUAL_ORDER } from '../../tasks/find-tasks'
import { followBrand, isFollowing } from '../../friends/follows'
import { memberById } from '../../members/members'
import { buyerOf } from '../../products/product-record'
import { priceFor, type Product } from '../../products/products'
import { checkInAt, hasCheckedInAt, register } from '../../sales/registrations'
import { tableById } from '../../dining/tables'
import { PEOPLE, roundsNow, TASKS_FOR_MEMBER, viewerOf } from '../../tasks/task-record'
import type { Task } from '../../tasks/task'
import { defineFamily, refuse, type Call, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { answersResult } from '../../results'
import { PROPS_CATEGORY } from '../../samples/products'
import { timeText } from '../../time'

const brandFields = ({ id, name, logo, cover_image, description, fans }: Brand) => ({
  id,
  name,
  logo,
  cover_image,
  description,
  fans_count: fans,
})

const activitiesOf = (db: Database, brandId: number, now: number) =>
  db
    .all<Activity>(`SELECT * FROM activity WHERE brand_id = :brandId AND ${STATUS_SQL} <> 'ended' ORDER BY starts_at`, {
      brandId,
      now,
    })
    .map(({ id, title, description, cover, starts_at, ends_at, taken, quota }) => ({
      id,
      title,
      description,
      cover,
      start_time: timeText(starts_at).slice(0, 16),
      end_time: timeText(ends_at).slice(0, 16),
      participant_count: taken,
      is_hot: quota > 0 && taken * 2 >= quota,
    }))

/** At the price of the member's level. */
function productsOf({ db, visitorId }: Call, brandId: number) {
  const { level } = buyerOf(db, visitorId)
  return db
    .all<Product>(
      `SELECT * FROM product WHERE brand_id = :brandId AND on_shelf AND stock > 0 AND category_id < :props ORDER BY sales DESC`,
      { brandId, props: PROPS_CATEGORY },
    )
    .map((product) => {
      const { points, cash } = priceFor(product, level)
      return { id: product.id, name: product.name, image: product.image, points, cash_price: yuan(cash) }
    })
}

/** What the member can still do. */
function tasksOf({ db, visitorId, now }: Call, brandId: number) {
  const viewer = viewerOf(db, visitorId)
  return db
    .all<Task & { people: number }>(
      `SELECT t.*, ${PEOPLE} AS people ${TASKS_FOR_MEMBER} WHERE t.id ${FOR_EVERYBODY} AND t.brand_id = :brandId AND t.coin = 'eggs' AND t.starts_at <= :now
        AND (t.ends_at = 0 OR t.ends_at > :now) AND (t.quota = 0 OR t.taken < t.quota)
        AND COALESCE(p.status, 0) NOT IN (${HANDED_IN.join()}) AND ${OF_OTHER_SHOPS} ORDER BY ${USUAL_ORDER}`,
      { ...roundsNow(viewer, now), workplaces: viewer.workplaces, brandId, now },
    )
    .map(({ id, title, description, cover, reward, ends_at, people }) => ({
      id,
      title,
      description,
      image: cover,
      reward,
      deadline: ends_at ? timeText(ends_at) : '',
      participant_count: people,
    }))
}

const STATUS = { upcoming: 0, ongoing: 1, ended: 2 }

function activityPage({ db, input, visitorId, now }: Call) {
  const activity = activityById(db, input.id('activity_id'))
  const { id, title, description, cover, place, quota, taken, daily, starts_at, ends_at } = activity
  const status = activityStatus(activity, now)
  const hasJoined = !!registrationFor(db, activity, visitorId)
  return {
    activity: {
      id,
      title,
      cover,
      subtitle: description,
      type: daily ? 'checkin' : '',
      start_time: timeText(starts_at),
      end_time: timeText(ends_at),
      rules: rulesOf(db, activity, visitorId, now),
      rewards: [
        { name: '金蛋', description: place ? '到场签到' : '参加到结束', quantity: promisedTo(db, activity, visitorId, now) },
        { name: '金蛋', description: '带一位朋友来', quantity: friendEggs(activity, now).inviter_reward },
      ].filter(({ quantity }) => quantity),
      // Whoever found no place has nothing to check in to.
      enable_checkin: daily > 0 && status === 'ongoing' && (hasJoined || !isFull(activity)),
      max_participants: quota,
      participant_count: taken,
      location: place,
    },
    status: STATUS[status],
    has_joined: hasJoined,
    has_checkin: hasCheckedInAt(db, id, visitorId, now),
  }
}

/** There is no form to fill in: what the activity asks for comes from the member's own record, and nothing more. */
function join({ db, memberId, input, now }: Call) {
  const id = input.id('activity_id')
  const askedFields = JSON.parse(activityById(db, id).fields) as Record<string, boolean>
  const { nickname, phone } = memberById(db, memberId)
  if (askedFields.phone && !phone) refuse(REFUSED.notNow, '先绑定手机号，再来参与')
  register(
    db,
    memberId,
    id,
    { real_name: nickname, phone: (askedFields.phone && phone) || '', remark: askedFields.remark ? '扫码参与' : '' },
    now,
  )
  return {}
}

function checkIn({ db, memberId, input, now }: Call) {
  const activityId = input.integer('activity_id', 0, 0)
  if (activityId) return { reward: checkInAt(db, activityId, memberId, now) }
  const store = storeById(db, input.id('store_id'))
  if (input.has('table_id') && tableById(db, input.id('table_id'))?.store_id !== store.id) refuse(REFUSED.notThere, '没有找到这张桌')
  return { reward: checkInByCode(db, memberId, store, now) }
}

export default defineFamily({
  spoken: {
    '/h5/scan/brand': 'tasks.title tasks.description activities.title activities.description',
    '/h5/scan/store': 'activities.title activities.description',
    '/h5/scan/table': 'brand_tasks.title brand_tasks.description location',
    '/h5/scan/activity': 'title subtitle location rules name description',
  },
  routes: {
    'GET /h5/scan/brand': answersResult<typeof scanApi.getBrand>((call) => {
      const { db, input, visitorId, now } = call
      const brand = brandById(db, input.id('brand_id'))
      mustBeRun(db, brand.id)
      return {
        brand: { ...brandFields(brand), is_following: isFollowing(db, visitorId, 'brand', brand.id) },
        activities: activitiesOf(db, brand.id, now),
        products: productsOf(call, brand.id),
        tasks: tasksOf(call, brand.id),
      }
    }),
    'GET /h5/scan/store': answersResult<typeof scanApi.getStore>(({ db, input, now }) => {
      const store = storeById(db, input.id('store_id'))
      const brand = brandById(db, store.brand_id)
      mustBeRun(db, brand.id)
      const { id, store_name, address, business_hours, phone } = storeRecord(store, brand)
      return {
        store: { id, store_name, address, business_hours, phone, cover_image: brand.cover_image },
        brand: brandFields(brand),
        activities: activitiesOf(db, brand.id, now),
      }
    }),
    'GET /h5/scan/table': answersResult<typeof scanApi.getTable>((call) => {
      const { db, input } = call
      const table = tableById(db, input.id('table_id'))
      const store = storeById(db, input.id('store_id'))
      if (table?.store_id !== store.id) return refuse(REFUSED.notThere, '没有找到这张桌')
      mustBeRun(db, store.brand_id)
      const { id, table_no, location, capacity, status } = table
      return {
        table: { id, table_no, location, capacity, status: status === TABLE.free ? 'vacant' : 'occupied' },
        store: { id: store.id, name: store.name },
        brand: brandFields(brandById(db, store.brand_id)),
        brand_tasks: tasksOf(call, store.brand_id),
      }
    }),
    'GET /h5/scan/activity': answersResult<typeof scanApi.getActivity>(activityPage),

    'POST /h5/scan/brand-follow': answersResult<typeof scanApi.followBrand>(({ db, memberId, input, now }) => {
      followBrand(db, memberId, brandById(db, input.id('brand_id')).id, true, now)
      return {}
    }),
    'POST /h5/scan/activity-join': answersResult<typeof scanApi.joinActivity>(join),
    'POST /h5/scan/activity-checkin': answersResult<typeof scanApi.checkIn>(checkIn),
    // They exist only at the host of the customer service, and no credentials are set here.
    'GET /h5/scan/brand-wecom-qr': answersResult<typeof scanApi.getGroupCodes>(({ db, input }) => {
      brandById(db, input.id('brand_id'))
      return { qrcodes: [] }
    }),
  },
})
