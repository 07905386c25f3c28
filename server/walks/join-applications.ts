/** Businesses that want to be found in quarters of the walks. Who is accepted opens a shop, where there is none yet. */
import { REFUSED } from '@/api/codes'
import type { CitywalkJoinApplication } from '@/api/modules/city-archive'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { notify } from '../messages/notifications'
import { defineReview } from '../shared/reviews'
import { merchantOf } from '../staff/staff'
import { quarterBy } from '../places/places'

export const JOIN = { waiting: 0, accepted: 1, refused: 2 } as const
/** Nobody sits at the desk here. */
const CHECK_TIME = 60_000
export interface Application extends RowOf<typeof TABLES, 'zone_join'> {
  /** As JSON, like `images`. */
  zone_keys: string
}
export const zonesOf = ({ zone_keys }: Application) => (JSON.parse(zone_keys) as string[]).map(quarterBy)

/** Where it goes on: to the shop, or to opening one. */
export const nextStep = (db: Database, memberId: number): string =>
  merchantOf(db, memberId) ? '/pages/merchant/index' : '/pages/merchant/onboarding-guide'

export function applyForZones(db: Database, memberId: number, { image_urls: images, ...form }: CitywalkJoinApplication, now: number): void {
  const zone_keys = [...new Set(form.zone_keys)].map((key) => quarterBy(key).zone_key)
  const waiting = db.all<Application>('SELECT * FROM zone_join WHERE member_id = :memberId AND module = :module AND status = 0', {
    memberId,
    module: form.module,
  })
  if (waiting.some((other) => zonesOf(other).some((zone) => zone_keys.includes(zone.zone_key))))
    refuse(REFUSED.applicationState, '这个商圈的申请正在审核，请稍等')
  db.insert('zone_join', { member_id: memberId, ...form, zone_keys, images, status: JOIN.waiting, created_at: now })
}

function decide(db: Database, id: number, isGood: boolean, reason: string, now: number): void {
  const application = db.one<Application>('SELECT * FROM zone_join WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '申请不存在')
  if (application.status !== JOIN.waiting) refuse(REFUSED.applicationState, '这份申请已经审核过了')
  const { member_id, subject_name } = application
  db.transaction(() => {
    const remark = isGood ? '' : reason || '资料看不清楚，换一张清楚的图片再试试'
    db.update('zone_join', id, { status: isGood ? JOIN.accepted : JOIN.refused, remark })
    const notice = isGood
      ? { title: '商圈入驻通过了', content: `${subject_name}可以在商圈里开店了，接着把店铺开好。`, route: nextStep(db, member_id) }
      : { title: '商圈入驻没有通过', content: `${remark}。`, route: '/pages/citywalk/mine?tab=join' }
    notify(db, member_id, { category: 'system', ...notice }, now)
  })
}
defineReview('walk-join', decide)

const TABLES = `
  CREATE TABLE zone_join (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, module TEXT NOT NULL, subject_type INTEGER NOT NULL, subject_name TEXT NOT NULL,
    license_no TEXT NOT NULL, contact TEXT NOT NULL, mobile TEXT NOT NULL, address TEXT NOT NULL, category TEXT NOT NULL, intro TEXT NOT NULL,
    zone_keys TEXT NOT NULL, images TEXT NOT NULL, status INTEGER NOT NULL, remark TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
  CREATE INDEX zone_join_member ON zone_join (member_id)`

export default defineFamily({
  tables: TABLES,
  personal: { zone_join: 'delete' },
  passTime(db, now) {
    const due = { before: now - CHECK_TIME }
    for (const { id } of db.all<Application>('SELECT id FROM zone_join WHERE status = 0 AND created_at <= :before', due))
      decide(db, id, true, '', now)
  },
})
