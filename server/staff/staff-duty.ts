/**
 * What staff may do at a brand. Each call of theirs begins with `onDuty`, before anything is read: it knows the brand, the
 * role and the stores that count. What belongs to another store or brand is answered like what doesn't exist.
 */
import { REFUSED } from '@/api/codes'
import { refuse, type Call, type Database, type Input } from '../family'
import { DAY, dayText, isDay, momentOf } from '../time'
import { brandById, type Brand, type Store } from '../brands/brands'
import { jobsOf, type Job, type StaffRole } from './staff'

/** What a role sees; "*" is everything. Who sees codes also charges, tops up and gives eggs; who sees the queue runs it. */
const SEES: Record<StaffRole, string[]> = {
  owner: ['*'],
  admin: ['*'],
  manager: [
    'staff.verify',
    'staff.queue',
    'staff.dining_orders.view',
    'staff.reservations.view',
    'staff.tables.view',
    'staff.member.view',
    'staff.menu.view',
    'staff.stores.view',
    'staff.combos.view',
    'staff.reports.daily',
    'staff.reconcile.view',
    'staff.dashboard.store',
  ],
  staff: ['staff.verify', 'staff.queue', 'staff.dining_orders.view', 'staff.reservations.view', 'staff.tables.view', 'staff.member.view'],
  analyst: ['staff.reports.daily', 'staff.reconcile.view', 'staff.dashboard.brand'],
}

export type Matter = 'orders' | 'reservations' | 'tables' | 'dishes' | 'stores' | 'combos' | 'receipts'
const ALL: Matter[] = ['orders', 'reservations', 'tables', 'dishes', 'stores', 'combos', 'receipts']
const CHANGES: Record<StaffRole, Matter[]> = {
  owner: ALL,
  admin: ALL,
  // Receipts are paid with the owner's eggs.
  manager: ALL.filter((matter) => matter !== 'combos' && matter !== 'receipts'),
  staff: ['orders', 'reservations', 'tables'],
  analyst: [],
}

export const permissionsOf = (role: StaffRole): string[] => SEES[role]
export const maySee = (role: StaffRole, permission: string): boolean => SEES[role].some((seen) => seen === '*' || seen === permission)
export const mayChange = (role: StaffRole, matter: Matter): boolean => CHANGES[role].includes(matter)

export interface Duty {
  brand: Brand
  job: Job
  /** Those that this person works in, in their order. */
  stores: Store[]
  /** The one that was asked for, or the person's own; 0 where all of them count. */
  storeId: number
}

/** The job that a call is about: brand 0 means the only one, and says so where there are several. */
export function jobFor(db: Database, memberId: number, brandId: number): Job {
  const jobs = jobsOf(db, memberId)
  if (brandId) return jobs.find(({ brand_id }) => brand_id === brandId) ?? refuse(REFUSED.notAllowed, '你不在这家店工作')
  if (jobs.length > 1) refuse(REFUSED.conflict, '你在几家店工作，请先选一家')
  return jobs[0] ?? refuse(REFUSED.notAllowed, '你还不是店员')
}

/** One of the `permissions` is enough; without any, whoever works there may. */
export function onDuty({ db, memberId, input }: Pick<Call, 'db' | 'memberId' | 'input'>, ...permissions: string[]): Duty {
  // Some pages know the brand as a merchant.
  const job = jobFor(db, memberId, input.integer('brand_id', 0, 0) || input.integer('merchant_id', 0, 0))
  if (permissions.length && !permissions.some((permission) => maySee(job.role, permission)))
    refuse(REFUSED.notAllowed, '你的岗位看不到这些')
  const brand = brandById(db, job.brand_id)
  const stores = db.all<Store>('SELECT * FROM store WHERE brand_id = :id AND :own IN (0, id) ORDER BY id', {
    id: brand.id,
    own: job.store_id,
  })
  const askedStoreId = input.integer('store_id', 0, 0)
  return { brand, job, stores, storeId: stores.some(({ id }) => id === askedStoreId) ? askedStoreId : job.store_id }
}

/** For every change, whatever the page shows. */
export function mustChange({ job }: Duty, matter: Matter): void {
  if (!mayChange(job.role, matter)) refuse(REFUSED.barred, '你的岗位不能改这些')
}

/** Whether a record of this store is any business of this person's. */
export const worksIn = (
  { brand, job }: Pick<Duty, 'brand' | 'job'>,
  { brand_id, store_id }: { brand_id: number; store_id: number },
): boolean => brand_id === brand.id && (!job.store_id || job.store_id === store_id)

/** What every list of a staff page tells beside its rows. */
export const deskFields = ({ stores, storeId, job }: Duty, matter?: Matter) => ({
  stores: stores.map(({ id, name }) => ({ id, name })),
  store_id: storeId,
  ...(matter && { permissions: { manage: mayChange(job.role, matter) } }),
})

/** A day that staff ask about; today, unless they name one. */
export function dayIn(input: Input, name: string, now: number): string {
  const day = input.text(name, '') || dayText(now)
  return isDay(day) ? day : refuse(REFUSED.badRequest, '没有这一天')
}

/** Where each day is counted by itself. */
const MOST_DAYS = 92

/** From the first moment of one day to the last of another. */
export function daysIn({ input, now }: Pick<Call, 'input' | 'now'>, most = MOST_DAYS) {
  const [from, to] = [dayIn(input, 'date_from', now), dayIn(input, 'date_to', now)]
  const [since, until] = [momentOf(from), momentOf(to) + DAY]
  if (from > to) refuse(REFUSED.badRequest, '开始日期在结束日期后面，请重新选')
  if (until - since > most * DAY) refuse(REFUSED.badRequest, `一次最多看 ${most} 天`)
  return { from, to, since, until }
}
