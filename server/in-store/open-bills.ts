/** What a guest has had at a shop and not paid for yet. Stored value that is charged at the counter pays what the staff says it is for. */
import { REFUSED } from '@/api/codes'
import type { StaffOpenBill } from '@/api/modules/staff'
import { yuan } from '@/utils/money'
import { payByCharge, unpaidMeals } from '../dining/dining-desk'
import { refuse, type Database } from '../family'
import { charge, mustHave, type Counter } from '../memberships/stored-value'
import type { Duty } from '../staff/staff-duty'
import { chargeSession, owedSession, VENUE_SESSION } from '../venues/venues'

interface Bill extends Pick<StaffOpenBill, 'id' | 'type' | 'place'> {
  name: string
  /** In fen. */
  due: number
  pay: (duty: Duty, charge: { id: number; amount: number }, now: number) => void
}

function openBills(db: Database, duty: Pick<Duty, 'brand' | 'storeId'>, memberId: number, now: number): Bill[] {
  const meals = unpaidMeals(db, duty, memberId).map((meal): Bill => ({
    id: `meal:${meal.id}`,
    type: 'meal',
    place: meal.table_no,
    name: `${meal.table_no} 的点单`,
    due: meal.final_amount,
    pay: (atWork, charged, now) => payByCharge(db, atWork, meal, charged, now),
  }))
  const session = owedSession(db, duty.brand.id, memberId, now)
  if (!session) return meals
  const { id, name, due } = session
  const pay: Bill['pay'] = (_, { amount }, now) => chargeSession(db, session, amount, now)
  return [...meals, { id: `${VENUE_SESSION}:${id}`, type: 'venue', place: name, name: `${name} 的场地费`, due, pay }]
}

export const billRecords = (db: Database, duty: Pick<Duty, 'brand' | 'storeId'>, memberId: number, now: number): StaffOpenBill[] =>
  openBills(db, duty, memberId, now).map(({ id, type, place, due }) => ({ id, type, place, due: yuan(due) }))

/**
 * Pays the bills that the staff named, one after the other, the last of them in part; without any the guest has bought other things.
 * What is more than they come to would be lost when a bill is cancelled. Returns the eggs that came with it, how many bills were paid, and what is still due
 * with the name of whose that is, or the last that was paid.
 */
export function chargeForBills(db: Database, duty: Duty, counter: Counter, amount: number, billIds: string[], now: number) {
  mustHave(db, counter, amount)
  const bills = openBills(db, duty, counter.memberId, now).filter(({ id }) => billIds.includes(id))
  if (bills.length < billIds.length) refuse(REFUSED.notNow, '这笔账刚刚变了，看一眼再扣')
  let [rest, points, paid] = [amount, 0, 0]
  for (const { id, due, pay } of bills) {
    if (!rest) break
    const part = Math.min(rest, due)
    const charged = charge(db, counter, part, now, id)
    pay(duty, { id: charged.id, amount: part }, now)
    points += charged.points
    rest -= part
    paid += Number(part === due)
  }
  if (rest && bills.length) refuse(REFUSED.badRequest, `这里只要付 ${yuan(amount - rest)} 元，别的消费另外扣`)
  if (rest) points += charge(db, counter, rest, now).points
  if (!bills.length) return { points, paid }
  const open = bills.slice(paid)
  const name = open.length > 1 ? `${open.length} 笔账一共` : (open[0] ?? bills.at(-1)!).name
  return { points, paid, last: { name, due: bills.reduce((sum, { due }) => sum + due, 0) - amount } }
}
