/**
 * Nobody but the clerk sees whether a guest's money came. So each one may book only so much stored value, and give only so many of
 * the owner's eggs with it; the owner hears for whom it was, and the guest what was booked.
 */
import { REFUSED } from '@/api/codes'
import { shortAmount, yuan, yuanText } from '@/utils/money'
import { refuse, type Database } from '../family'
import { balanceOf } from '../eggs/ledger'
import { memberById } from '../members/members'
import { notify } from '../messages/notifications'
import { worksFor } from '../staff/staff'
import { guestName, IS_STORED_VALUE, STAFF_ACT, STANDS } from '../staff/staff-log'
import { DAY, startOfDay } from '../time'
import type { Counter, Package } from './stored-value'

/** For one person, in eggs and in fen; a month has thirty days. */
const MOST_EGGS = 5000
const MOST = { day: 500_000, month: 6_000_000 }
/** The same guest again and again may be a friend who has paid nothing. */
const MOST_FOR_ONE = { day: 200_000, month: 500_000 }
const MOST_FOR_COLLEAGUES = { day: 50_000, month: 300_000 }
/** More than this is seldom given to one guest in a day for what was charged. */
const USUAL_EGGS = 500

/** In SQL: what a clerk booked, and those eggs of returned charges that guests had spent and still owe. */
const BOOKED = `SELECT member_id, action_type, amount, points FROM staff_act WHERE brand_id = :brandId AND staff_id = :staffId
    AND ${IS_STORED_VALUE} AND ${STANDS} AND created_at >= :since
  UNION ALL SELECT l.member_id, '${STAFF_ACT.returned}', 0, owed FROM egg_debt JOIN ledger l USING (source)
  WHERE l.brand_id = :brandId AND l.brand_id > 0 AND l.created_at >= :since
    AND EXISTS (SELECT 1 FROM staff_act a WHERE is_returned AND a.brand_id = l.brand_id AND staff_id = :staffId
      AND a.created_at = l.created_at AND a.member_id = l.member_id AND points = l.amount)`

function bookedSince(db: Database, { brand, staffId, memberId }: Counter, since: number) {
  const isTopUp = `action_type = '${STAFF_ACT.topUp}'`
  const isForColleague = `(member_id = :ownerId OR member_id IN (SELECT member_id FROM brand_staff WHERE brand_id = :brandId))`
  return db.one<Record<'eggs' | 'guestEggs' | 'money' | 'forOne' | 'forColleagues', number>>(
    `SELECT TOTAL(points) AS eggs, TOTAL(IIF(member_id = :memberId AND NOT ${isTopUp}, points, 0)) AS guestEggs,
      TOTAL(IIF(${isTopUp}, amount, 0)) AS money, TOTAL(IIF(${isTopUp} AND member_id = :memberId, amount, 0)) AS forOne,
      TOTAL(IIF(${isTopUp} AND ${isForColleague}, amount, 0)) AS forColleagues
    FROM (${BOOKED})`,
    { brandId: brand.id, ownerId: brand.owner_id, staffId, memberId, since },
  )!
}

function tellOwner(db: Database, { brand, staffId, memberId }: Counter, title: string, content: string, now: number): void {
  const about = { category: 'order', bizType: 'counter', bizId: memberId, route: '/pages/staff/index', from: staffId } as const
  if (brand.owner_id) notify(db, brand.owner_id, { ...about, title, content }, now)
}

/** Whoever was charged wrongly sees it at once. `balance` is in fen. */
export function tellGuest(db: Database, { brand, memberId }: Counter, title: string, balance: number, eggs: number, now: number): void {
  const about = {
    category: 'order',
    bizType: 'stored_value',
    bizId: brand.id,
    route: `/pages/venue/brand/stored-value?brand_id=${brand.id}`,
  } as const
  const content = `${brand.name}的储值还有 ${yuanText(yuan(balance))}`
  notify(db, memberId, { ...about, title, content: eggs ? `${content}，送你 ${eggs} 枚金蛋。` : `${content}。` }, now)
}

/** The owner hears of each, and does what goes beyond. */
export function watchTopUp(db: Database, counter: Counter, { amount, eggs }: Package, now: number): void {
  const { brand, staffId, memberId } = counter
  const [today, month] = [bookedSince(db, counter, startOfDay(now)), bookedSince(db, counter, now - 30 * DAY)]
  if (eggs && today.eggs + eggs > MOST_EGGS) refuse(REFUSED.overLimit, '你今天送出的金蛋到上限了，请同事或老板来充')
  if (today.money + amount > MOST.day) refuse(REFUSED.overLimit, '你今天收的储值到上限了，请同事或老板来充')
  if (month.money + amount > MOST.month) refuse(REFUSED.overLimit, '你近 30 天收的储值到上限了，请同事或老板来充')
  if (today.forOne + amount > MOST_FOR_ONE.day) refuse(REFUSED.overLimit, '你今天给这位会员充的储值到上限了，请同事或老板来充')
  if (month.forOne + amount > MOST_FOR_ONE.month) refuse(REFUSED.overLimit, '你近 30 天给这位会员充的储值到上限了，请同事或老板来充')
  const isColleague = worksFor(db, memberId, brand.id)
  if (isColleague && today.forColleagues + amount > MOST_FOR_COLLEAGUES.day)
    refuse(REFUSED.overLimit, '你今天给同事充的储值到上限了，请老板来充')
  if (isColleague && month.forColleagues + amount > MOST_FOR_COLLEAGUES.month)
    refuse(REFUSED.overLimit, '你近 30 天给同事充的储值到上限了，请老板来充')
  const done = `${memberById(db, staffId).nickname}给${isColleague ? '同事' : ''}${guestName(db, memberId)}充了 ¥${shortAmount(yuan(amount))}`
  tellOwner(db, counter, '有顾客在店里充值', `${done}${eggs ? `，送出 ${eggs} 枚金蛋` : ''}。`, now)
}

/** What the guest gets of the eggs that a charge earned. The owner hears of many, and of a guest who gets fewer. */
export function eggsToGive(db: Database, counter: Counter, earned: number, now: number): number {
  const { brand, staffId, memberId } = counter
  const isOwner = staffId === brand.owner_id
  const { eggs, guestEggs } = bookedSince(db, counter, startOfDay(now))
  const points = isOwner ? earned : Math.min(earned, Math.max(0, MOST_EGGS - eggs))
  if (brand.owner_id && balanceOf(db, brand.owner_id) < points) return 0
  const [staff, guest, all] = [memberById(db, staffId).nickname, guestName(db, memberId), guestEggs + points]
  if (points < earned) tellOwner(db, counter, '店员今天送的金蛋到上限了', `${staff}给${guest}扣款，少送了 ${earned - points} 枚金蛋。`, now)
  else if (!isOwner && all > USUAL_EGGS)
    tellOwner(db, counter, '有顾客付款得了很多金蛋', `${staff}今天给${guest}扣款，一共送出 ${all} 枚金蛋。`, now)
  return points
}
