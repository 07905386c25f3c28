/** What a guest has had at a shop and not paid for yet. Stored value that is charged at the counter pays for it. */
import type { Database } from '../family'
import { payByCharge, unpaidMeals } from '../dining/dining-desk'
import { charge, mustHave, type Counter } from '../memberships/stored-value'
import { chargeSession, unpaidSession, VENUE_SESSION } from '../venues/venues'
import type { Duty } from '../staff/staff-duty'

interface Bill {
  name: string
  /** In fen. */
  due: number
  paidFor: string
  pay: (charge: { id: number; amount: number }) => void
}

function openBills(db: Database, duty: Duty, memberId: number, now: number): Bill[] {
  const meals = unpaidMeals(db, duty, memberId).map((meal) => ({
    name: `${meal.table_no} 的点单`,
    due: meal.final_amount,
    paidFor: `meal:${meal.id}`,
    pay: (charge: { id: number; amount: number }) => payByCharge(db, duty, meal, charge, now),
  }))
  const session = unpaidSession(db, duty.brand.id, memberId)
  if (!session) return meals
  const pay = ({ amount }: { amount: number }) => chargeSession(db, session, amount, now)
  return [...meals, { name: `${session.name} 的场地费`, due: session.due, paidFor: `${VENUE_SESSION}:${session.id}`, pay }]
}

/**
 * The bill that comes to just this sum is paid, or else one after the other, the last of them in part. What is more is for other
 * things. Returns the eggs that came with it, how many bills were paid, and the last of them with what is still due.
 */
export function chargeForBills(db: Database, duty: Duty, counter: Counter, amount: number, now: number) {
  mustHave(db, counter, amount)
  const bills = openBills(db, duty, counter.memberId, now)
  const exact = bills.find(({ due }) => due === amount)
  let [rest, points, paid] = [amount, 0, 0]
  let last: { name: string; due: number } | undefined
  for (const { name, due, paidFor, pay } of exact ? [exact] : bills) {
    if (!rest) break
    const part = Math.min(rest, due)
    const charged = charge(db, counter, part, now, paidFor)
    pay({ id: charged.id, amount: part })
    points += charged.points
    rest -= part
    paid += Number(part === due)
    last = { name, due: due - part }
  }
  if (rest) points += charge(db, counter, rest, now).points
  return { points, paid, last }
}
