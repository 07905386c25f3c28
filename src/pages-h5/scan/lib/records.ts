/** What the answers behind printed codes hold, whichever names it came under. */
import type { ScannedActivity, ScannedBrand, ScannedProduct, ScannedStore, ScannedTable, ScannedTask } from '@/api/modules/scan'
import { countIn, numberIn, presentIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'

const idOf = (record: { id?: unknown }) => numberIn(record, 'id')

export function brandIn(value: unknown) {
  const brand: Foreign<ScannedBrand> = recordOf(value)
  return {
    id: idOf(brand),
    name: textIn(brand, 'name', 'brand_name'),
    logo: textIn(brand, 'logo'),
    cover: textIn(brand, 'cover', 'cover_image'),
    description: textIn(brand, 'description'),
    fans: countIn(brand, 'fans_count'),
    /** Undefined where the answer doesn't say. */
    isFollowing: presentIn(brand, 'is_following') as boolean | undefined,
  }
}

export const activitiesIn = (value: unknown) =>
  rowsOf(value).map((activity: Foreign<ScannedActivity>) => ({
    id: idOf(activity),
    title: textIn(activity, 'title', 'activity_name', 'name'),
    description: textIn(activity, 'description'),
    cover: textIn(activity, 'cover_image', 'cover', 'image'),
    start: textIn(activity, 'start_time'),
    end: textIn(activity, 'end_time'),
    participants: countIn(activity, 'participant_count'),
    isHot: !!activity.is_hot,
  }))
export type LandingActivity = ReturnType<typeof activitiesIn>[number]

export const productsIn = (value: unknown) =>
  rowsOf(value).map((product: Foreign<ScannedProduct>) => ({
    id: idOf(product),
    name: textIn(product, 'name', 'product_name'),
    image: textIn(product, 'image', 'product_image'),
    points: countIn(product, 'points', 'integral'),
    cash: numberIn(product, 'cash_price'),
  }))

export const tasksIn = (value: unknown) =>
  rowsOf(value).map((task: Foreign<ScannedTask>) => ({
    id: idOf(task),
    title: textIn(task, 'title', 'task_name'),
    description: textIn(task, 'description'),
    deadline: textIn(task, 'deadline', 'end_time'),
    reward: countIn(task, 'reward', 'points', 'integral_reward'),
    participants: countIn(task, 'participant_count'),
  }))

export function storeIn(value: unknown) {
  const store: Foreign<ScannedStore> = recordOf(value)
  return {
    id: idOf(store),
    name: textIn(store, 'name', 'store_name'),
    cover: textIn(store, 'cover_image', 'image', 'logo'),
    address: textIn(store, 'address', 'full_address'),
    hours: textIn(store, 'business_hours') || '09:00-22:00',
    phone: textIn(store, 'phone', 'mobile', 'contact_phone'),
    distance: textIn(store, 'distance'),
  }
}

export function tableIn(value: unknown) {
  const table: Foreign<ScannedTable> = recordOf(value)
  return {
    id: idOf(table),
    no: textIn(table, 'table_no', 'number'),
    isFree: table.status === 'vacant' || table.status === 1,
  }
}
