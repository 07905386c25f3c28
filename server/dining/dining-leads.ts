/**
 * What guests ask a restaurant for: a meal for many, or a visit to film there. The store reads it and calls. For a visit the
 * creator needs a code to show at the counter: the owner has it, to pass on or not. Where nobody looks after the shop, it comes by
 * itself after a short while.
 */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type Values } from '../family'
import { DAY, momentOf } from '../time'
import { addedToday } from '../members/actions'
import { fullStoreName, mustTake, type Store } from '../brands/brands'
import { defineCounterCode, newCounterCode } from '../coupons/counter-codes'
import { notify } from '../messages/notifications'
import { tellOwner } from '../messages/shop-notices'
import { isStaffed } from '../brands/left-alone'

/**
 * Takes both kinds of request, keeps each as a row and tells the owner where the store is staffed.
 * A group meal ends there. A visit at a staffed store gets its code at once, inside the owner's
 * notice; at any other store the row waits without one until `passTime` finds it two minutes old
 * and `approve` sends the code to the member. Either way `giveCode` sets the code and its last
 * day, and the counter handler accepts it once.
 */
const THINKING = 2 * 60_000
/**
 * Counted from the approval or from the expected day, whichever is later.
 */
const GOOD_FOR = 30 * DAY
/** Nobody keeps the phone of a shop ringing. */
const MOST_A_DAY = 5
const MOST_VISITS_A_DAY = 3

interface Visit {
  id: number
  member_id: number
  brand_id: number
  store_id: number
  account_name: string
  expect_date: string
  /** Empty until it is approved. */
  code: string
  /**
   * 0 while the visit waits for its code, so 0 must not be read as expired.
   */
  expires_at: number
  used_at: number | null
  created_at: number
}

export function addGroupMeal(db: Database, memberId: number, store: Store, wish: Values, now: number): number {
  mustTake(store)
  if (addedToday(db, 'group_meal_lead', memberId, now) >= MOST_A_DAY) refuse(REFUSED.notNow, '今天问得够多了，等门店联系你吧')
  // A group meal needs somebody to call back, so it is refused here, while `addVisit` accepts such
  // a store and leaves the visit to `passTime`.
  if (!isStaffed(db, store.id)) refuse(REFUSED.notOpen, '这家店不在网上接团餐，请直接打电话问')
  const { contact_name, contact_phone, party_size, meal_date, meal_time, meal_type, hall_type, budget_per_person, requirement } = wish
  const budget = budget_per_person ? `每人 ${String(budget_per_person)} 元` : ''
  // Their own words stand apart from what they chose.
  const about = [[meal_type, hall_type, budget].filter(Boolean).join('，'), requirement].filter(Boolean).join('。')
  const content = `${meal_date} ${meal_time}，${party_size} 人。请回电 ${contact_phone}（${contact_name}）。${about}`
  // The notice holds all of it: it opens by itself.
  tellOwner(db, store.brand_id, { category: 'system', title: `${store.name}有人问团餐`, content, from: memberId }, now)
  // The wish is spread first, so that the ids and the time set here win over fields of the same
  // name.
  return db.insert('group_meal_lead', { ...wish, member_id: memberId, brand_id: store.brand_id, store_id: store.id, created_at: now })
}

const PLATFORMS: Record<string, string> = { xiaohongshu: '小红书', douyin: '抖音', dianping: '大众点评' }

/** One at a time for each phone, and for each member at a merchant, until its code is used or too old. */
export function addVisit(
  db: Database,
  memberId: number,
  store: Store,
  wish: Values &
    Record<'contact_name' | 'contact_phone' | 'platform' | 'account_name' | 'account_url' | 'content_plan' | 'expect_date', string> & {
      followers: number
    },
  now: number,
): number {
  mustTake(store)
  // The checks, the row, its code and the notices belong together: if one step fails, no visit is
  // left without its notice, nor a notice without its visit.
  return db.transaction(() => {
    // Open means unused and either still waiting or not yet too old. A used or expired visit no
    // longer stands in the way of a new one.
    const open = 'SELECT 1 FROM store_visit_lead WHERE used_at IS NULL AND (expires_at = 0 OR expires_at > :now)'
    const visitor = { memberId, brandId: store.brand_id, now }
    if (db.has(`${open} AND member_id = :memberId AND brand_id = :brandId`, visitor))
      refuse(REFUSED.notNow, '你在这家店已有报名，不能重复报名')
    if (addedToday(db, 'store_visit_lead', memberId, now) >= MOST_VISITS_A_DAY) refuse(REFUSED.notNow, '今天报名得够多了，明天再来')
    // Unlike the check by member, this one looks across all merchants and all members.
    if (db.has(`${open} AND contact_phone = :phone`, { phone: wish.contact_phone, now }))
      refuse(REFUSED.notNow, '这个手机号已有报名在审核中或已通过，不能重复报名')
    const id = db.insert('store_visit_lead', {
      ...wish,
      member_id: memberId,
      brand_id: store.brand_id,
      store_id: store.id,
      created_at: now,
    })
    if (isStaffed(db, store.id)) {
      // The code has to exist before the notice that quotes it. It also keeps the row out of
      // `passTime`, which picks up just those without a code.
      const code = giveCode(db, { id, expect_date: wish.expect_date }, now)
      const { platform, followers, account_url, expect_date } = wish
      // An unknown platform, 0 followers or a missing date drops out of the list, and with nothing
      // left the brackets go too.
      const facts = [PLATFORMS[platform], followers && `${followers} 位粉丝`, expect_date && `${expect_date} 来`, account_url]
      const about = facts.filter(Boolean).join('，')
      const content = `${wish.account_name}${about && `（${about}）`}：${wish.content_plan} 同意的话，打电话给 ${wish.contact_name}（${wish.contact_phone}），把到店核销码 ${code} 告诉对方。`
      tellOwner(db, store.brand_id, { category: 'system', title: `${store.name}有人想来探店`, content, from: memberId }, now)
      // The member hears of the code's existence but not the code itself, which is the owner's to
      // pass on.
      const answer = `${fullStoreName(db, store.id)}同意的话，会打电话告诉你到店核销码。`
      notify(db, memberId, { category: 'activity', title: '探店报名交给门店了', content: answer, bizType: 'store_visit', bizId: id }, now)
    }
    return id
  })
}

function giveCode(db: Database, { id, expect_date }: Pick<Visit, 'id' | 'expect_date'>, now: number): string {
  const code = newCounterCode(db, now)
  // Approved on 1 March for a visit on 10 March, the code is good until 9 April. Without a date,
  // or with one that has passed, the 30 days run from now.
  db.update('store_visit_lead', id, { code, expires_at: Math.max(now, expect_date ? momentOf(expect_date) : 0) + GOOD_FOR })
  return code
}

function approve(db: Database, visit: Visit, now: number): void {
  const { id, member_id, store_id } = visit
  const code = giveCode(db, visit, now)
  const content = `到${fullStoreName(db, store_id)}时出示核销码 ${code}。`
  notify(db, member_id, { category: 'activity', title: '探店报名通过了', content, bizType: 'store_visit', bizId: id }, now)
}

defineCounterCode((db, code, now) => {
  // Visits that still wait have no code, and they must not be found here.
  const visit = db.one<Visit>("SELECT * FROM store_visit_lead WHERE code = :code AND code <> ''", { code })
  if (!visit) return undefined
  // Used is asked first, so a used code still reads as used when its time is over. At the very
  // moment of `expires_at` it is expired, in step with the open visits in `addVisit`.
  const status = visit.used_at ? 'used' : visit.expires_at <= now ? 'expired' : 'available'
  return {
    type: 'scene',
    action: 'scene_verify',
    status,
    brand_id: visit.brand_id,
    store_id: visit.store_id,
    member_id: visit.member_id,
    title: `探店：${visit.account_name}`,
    worth: 0,
    reason: status === 'used' ? '这次探店已经核销过' : '这个探店码已经过期',
    use: () => db.update('store_visit_lead', visit.id, { used_at: now }),
  }
})

/**
 * Columns that both tables share. The fields of a wish are inserted under their own names, so a
 * new field needs a column of the same name.
 */
const LEAD = `id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, contact_name TEXT NOT NULL,
  contact_phone TEXT NOT NULL, created_at INTEGER NOT NULL`

export default defineFamily({
  tables: `
    CREATE TABLE group_meal_lead (${LEAD}, party_size INTEGER NOT NULL, budget_per_person INTEGER NOT NULL, meal_date TEXT NOT NULL,
      meal_time TEXT NOT NULL, meal_type TEXT NOT NULL, hall_type TEXT NOT NULL, requirement TEXT NOT NULL);
    CREATE INDEX group_meal_lead_member ON group_meal_lead (member_id, created_at);
    CREATE TABLE store_visit_lead (${LEAD}, platform TEXT NOT NULL, account_name TEXT NOT NULL, account_url TEXT NOT NULL, followers INTEGER NOT NULL,
      content_plan TEXT NOT NULL, expect_date TEXT NOT NULL, code TEXT NOT NULL DEFAULT '', expires_at INTEGER NOT NULL DEFAULT 0, used_at INTEGER);
    CREATE INDEX store_visit_lead_phone ON store_visit_lead (contact_phone);
    CREATE UNIQUE INDEX store_visit_lead_code ON store_visit_lead (code) WHERE code <> '';
  `,
  personal: {
    group_meal_lead: 'delete',
    store_visit_lead: 'delete',
  },
  passTime(db, now) {
    const waiting = "SELECT * FROM store_visit_lead WHERE code = '' AND created_at <= :since ORDER BY id"
    // Each visit has its own transaction: its code and its message go together, and a failure
    // leaves those approved before it as they are.
    for (const visit of db.all<Visit>(waiting, { since: now - THINKING })) db.transaction(() => approve(db, visit, now))
  },
})
