/** Gold eggs that staff give to guests. They are the owner's; each role may give away so many of them. */
import { REFUSED } from '@/api/codes'
import { refuse, type Database } from '../family'
import { obstacle } from '../refusal'
import { DAY, startOfDay } from '../time'
import { onlyStore } from '../brands/brands'
import { isBelowLeastLevel, LEAST_LEVEL_NAME, leftToGive } from '../eggs/given-eggs'
import { book, freeBalanceOf } from '../eggs/ledger'
import type { Member } from '../members/members'
import { notify } from '../messages/notifications'
import { addedToday } from '../members/actions'
import { worksFor, type StaffRole } from './staff'
import type { Duty } from './staff-duty'
import { logStaff, STAFF_ACT } from './staff-log'
import { hasBlocked } from '../friends/blocks'

interface Allowance {
  single: number
  daily: number
  /** Within thirty days. */
  monthly: number
}
const OWNERS: Allowance = { single: 500, daily: 5000, monthly: 50_000 }
const ALLOWANCES: Record<StaffRole, Allowance> = {
  owner: OWNERS,
  admin: OWNERS,
  manager: { single: 200, daily: 1000, monthly: 10_000 },
  staff: { single: 100, daily: 300, monthly: 3000 },
  analyst: { single: 0, daily: 0, monthly: 0 },
}

const BY_HAND = '赠送金蛋'
/** A day, from the whole shop: each brings a message. */
const MOST_FOR_ONE = 3

const givenSince = (db: Database, brandId: number, staffId: number, since: number): number =>
  db.value<number>(
    `SELECT COALESCE(SUM(points), 0) FROM staff_act
    WHERE brand_id = :brandId AND staff_id = :staffId AND action_type = '${STAFF_ACT.gift}' AND created_at >= :since`,
    { brandId, staffId, since },
  )!

/** What this person may still give. How many eggs the owner has is nobody else's business. */
export function giftOptions(db: Database, { brand, job }: Pick<Duty, 'brand' | 'job'>, staffId: number, now: number) {
  const { single, daily, monthly } = ALLOWANCES[job.role]
  const today = givenSince(db, brand.id, staffId, startOfDay(now))
  const allowed = Math.max(0, monthly - givenSince(db, brand.id, staffId, now - 30 * DAY))
  const balance = staffId === brand.owner_id ? Math.min(allowed, Math.max(0, freeBalanceOf(db, staffId))) : allowed
  return {
    balance,
    single_limit: single,
    daily_limit: daily,
    today_transferred: today,
    remaining_daily: Math.min(balance, Math.max(0, daily - today)),
  }
}

/** Whether the shop may give any today, whoever's hand gives: the owner's own limits hold. */
function checkShop(db: Database, { owner_id }: Duty['brand'], amount: number, now: number): void {
  if (isBelowLeastLevel(db, owner_id)) refuse(REFUSED.overLimit, `店主的会员等级升到${LEAST_LEVEL_NAME}，店里才能送金蛋`)
  if (amount > leftToGive(db, owner_id, now)) refuse(REFUSED.overLimit, '店里今天不能再送这么多金蛋了')
}

/** The same for whoever opens the page: what would be refused is not offered. */
export function offeredGifts(db: Database, duty: Duty, staffId: number, now: number) {
  const options = giftOptions(db, duty, staffId, now)
  const block_reason = obstacle(() => checkShop(db, duty.brand, 1, now))
  if (block_reason) return { ...options, balance: 0, remaining_daily: 0, block_reason }
  return { ...options, remaining_daily: Math.min(options.remaining_daily, leftToGive(db, duty.brand.owner_id, now)), block_reason }
}

/** Whom they are for is looked at last: nobody learns for nothing who is a member. */
export function giveEggs(
  db: Database,
  duty: Duty,
  staffId: number,
  to: Member | undefined,
  { amount, remark }: { amount: number; remark: string },
  now: number,
): void {
  db.transaction(() => {
    const { brand } = duty
    const { balance, single_limit, remaining_daily } = giftOptions(db, duty, staffId, now)
    if (!Number.isInteger(amount) || amount < 1) refuse(REFUSED.overLimit, '金蛋只能整枚赠送')
    if (amount > single_limit) refuse(REFUSED.overLimit, `每次最多送 ${single_limit} 枚`)
    if (amount > balance) refuse(REFUSED.overLimit, '你可以送的金蛋不够了')
    if (amount > remaining_daily) refuse(REFUSED.overLimit, `你今天还能送 ${remaining_daily} 枚`)
    checkShop(db, brand, amount, now)
    if (amount > freeBalanceOf(db, brand.owner_id)) refuse(REFUSED.eggsShort, '店里的金蛋不够了，请告诉老板')
    if (!to) refuse(REFUSED.overLimit, '没有找到这位用户，核对一下号码')
    if (to.id === staffId) refuse(REFUSED.badRequest, '不能送给自己')
    if (to.id === brand.owner_id) refuse(REFUSED.overLimit, '送出的就是老板的金蛋，换一位顾客吧')
    if (worksFor(db, to.id, brand.id)) refuse(REFUSED.overLimit, '店里的人之间不能用老板的金蛋互送')
    if (to.disabled_at) refuse(REFUSED.overLimit, '对方的账号已注销')
    if ([staffId, brand.owner_id].some((giver) => hasBlocked(db, to.id, giver))) refuse(REFUSED.overLimit, '暂时不能给 TA 送金蛋')
    // What somebody gets for the use of a table is logged as a gift too.
    const gift = `brand_id = ${brand.id} AND action_type = '${STAFF_ACT.gift}' AND title = '${BY_HAND}'`
    if (addedToday(db, 'staff_act', to.id, now, gift) >= MOST_FOR_ONE) refuse(REFUSED.overLimit, '店里今天送过 TA 几次了，明天再送')

    const place = { brand_id: brand.id, store_id: duty.storeId || onlyStore(db, brand.id), staff_id: staffId, member_id: to.id }
    const id = logStaff(db, { ...place, action_type: STAFF_ACT.gift, title: BY_HAND, amount: 0, points: amount }, now)
    const row = { kind: 'transfer', source: `staff-gift:${id}`, brandId: brand.id } as const
    book(db, { ...row, memberId: brand.owner_id, amount: -amount, title: `店里送给${to.nickname}` }, now)
    book(db, { ...row, memberId: to.id, amount, title: `${brand.name}送的金蛋`, source: `${row.source}:in` }, now)
    notify(
      db,
      to.id,
      {
        category: 'interaction',
        title: `${brand.name}送你 ${amount} 枚金蛋`,
        content: remark || '已经放进你的金蛋里了。',
        route: '/pages/user/integral',
        bizType: 'eggs',
      },
      now,
    )
  })
}
