/** What the answers behind printed codes hold, whichever names it came under. */
import type { ScannedActivity, ScannedBrand, ScannedProduct, ScannedStore, ScannedTable, ScannedTask } from '@/api/modules/scan'
import { brandOf } from '@/subjects/brands/brand'
import { storeOf } from '@/subjects/brands/store'
import { countIn, figureIn, flagIn, numberIn, presentIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'

const idOf = (record: { id?: unknown }) => numberIn(record, 'id')

/**
 * Lays what a scanned code's answer says of a brand over the common reading by brandOf: a cover
 * under this answer's own names goes first, and brandOf's cover fills in when there is none.
 * `isFollowed` is kept out of the spread, so that callers meet only `isFollowing`, which can also
 * be unknown.
 */
export function brandIn(value: unknown) {
  const record: Foreign<ScannedBrand> = recordOf(value)
  const { isFollowed, ...brand } = brandOf(record)
  /** Undefined where the answer doesn't say. */
  const isFollowing = presentIn(record, 'is_following') === undefined ? undefined : isFollowed
  const fans = figureIn(record, 'fans_count')
  return { ...brand, fans, cover: textIn(record, 'cover', 'cover_image') || brand.cover, isFollowing }
}

/** Where brands and stores name a thing twice, they mean another one of the names. */
export const activitiesIn = (value: unknown, isAtStore = false) =>
  rowsOf(value).map((activity: Foreign<ScannedActivity>) => ({
    id: idOf(activity),
    title: isAtStore ? textIn(activity, 'title', 'name', 'activity_name') : textIn(activity, 'title', 'activity_name', 'name'),
    description: textIn(activity, 'description'),
    cover: isAtStore ? textIn(activity, 'cover', 'cover_image', 'image') : textIn(activity, 'cover_image', 'cover'),
    start: textIn(activity, 'start_time'),
    end: textIn(activity, 'end_time'),
    /** Nothing where nobody counts them. */
    participants: figureIn(activity, 'participant_count'),
    isHot: flagIn(activity, 'is_hot'),
  }))
/**
 * Derived from what activitiesIn returns, so a field added or renamed there changes this type with
 * it.
 */
export type LandingActivity = ReturnType<typeof activitiesIn>[number]

/**
 * Each thing is looked for under the names that different answers use for it; a further name
 * belongs in the same call, so that pages go on reading one field.
 */
export const productsIn = (value: unknown) =>
  rowsOf(value).map((product: Foreign<ScannedProduct>) => ({
    id: idOf(product),
    name: textIn(product, 'name', 'product_name'),
    image: textIn(product, 'image', 'product_image'),
    points: countIn(product, 'points', 'integral'),
    cash: numberIn(product, 'cash_price'),
  }))

/**
 * The reward has three possible names and the deadline two. Participants are read with countIn
 * here but with figureIn in activitiesIn, where the field may hold nothing, so the two aren't
 * interchangeable.
 */
export const tasksIn = (value: unknown) =>
  rowsOf(value).map((task: Foreign<ScannedTask>) => ({
    id: idOf(task),
    title: textIn(task, 'title', 'task_name'),
    description: textIn(task, 'description'),
    image: textIn(task, 'image'),
    deadline: textIn(task, 'deadline', 'end_time'),
    reward: countIn(task, 'reward', 'points', 'integral_reward'),
    participants: countIn(task, 'participant_count'),
  }))

/**
 * Starts from storeOf and puts this answer's own phone names before the phone found there. Without
 * any hours the store gets 09:00-22:00, and a caller can't tell these from hours that the server
 * sent. The cover has no such substitute: it comes from the three names here alone.
 */
export function storeIn(value: unknown) {
  const store: Foreign<ScannedStore> = recordOf(value)
  const { id, name, address, hours, phone, distance } = storeOf(store)
  return {
    id,
    name,
    cover: textIn(store, 'cover_image', 'image', 'logo'),
    address,
    hours: hours || '09:00-22:00',
    phone: textIn(store, 'phone', 'mobile') || phone,
    distance,
  }
}

/**
 * A table is free only when its status is the word "vacant" or the number 1. The comparison is
 * strict, so the string "1", an unknown word or no status at all counts as not free.
 */
export function tableIn(value: unknown) {
  const table: Foreign<ScannedTable> = recordOf(value)
  return {
    id: idOf(table),
    no: textIn(table, 'table_no', 'number'),
    isFree: table.status === 'vacant' || table.status === 1,
  }
}
