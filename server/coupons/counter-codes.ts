/**
 * The codes that members hold out at a counter. Each kind tells here what a code of its own is and how it is used up: whoever
 * scans it, staff or the member, it is used once.
 */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { refuse, type Database } from '../family'

/** The words of the staff's page for what a code can be. */
export type CodeType = 'member_pass' | 'coupon' | 'benefit' | 'redeem' | 'combo' | 'scene' | 'activity' | 'device_pickup' | 'campus_pickup'

export interface CounterCode {
  type: CodeType
  status: 'available' | 'used' | 'expired' | 'blocked'
  /** What staff can do with it, such as "coupon_verify"; none where it is for something else. */
  action: string
  brand_id: number
  /** The only store that takes it; 0 for all of the brand's. */
  store_id: number
  member_id: number
  /** What the guest gets for it. */
  title: string
  /** What that is worth, in fen. */
  worth: number
  /** Why it can't be used now, for the staff's ears. */
  reason?: string
  /** Members may use it up on their own phone too, as where a brand has no staff. */
  by_member?: boolean
  /** Eggs for coming to the shop with it are booked once under this name; without one there are none. */
  reward?: string
  /** The record that it belongs to, for looking back at it. */
  of?: Partial<Record<'coupon_id' | 'order_id' | 'benefit_id', number>>
  /** Uses it up, for good, in the transaction of the caller, who has checked who asks. */
  use: (now: number) => void
}

type Kind = (db: Database, code: string, now: number) => CounterCode | undefined

const kinds: Kind[] = []
export const defineCounterCode = (kind: Kind) => void kinds.push(kind)

export function counterCode(db: Database, code: string, now: number): CounterCode | undefined {
  for (const kind of code ? kinds : []) {
    const found = kind(db, code, now)
    if (found) return found
  }
  return undefined
}

/** Twelve digits that no code of any kind has. */
export function newCounterCode(db: Database, now: number): string {
  const code = Array.from({ length: 12 }, () => randomInt(10)).join('')
  return counterCode(db, code, now) ? newCounterCode(db, now) : code
}

const WORDS = { used: '这个码已经用过了', expired: '这个码已经过期', blocked: '这个码现在不能用' }

/** The caller knows that whoever asks may; everything else is looked at again here. */
export function useUp(db: Database, code: string, now: number): CounterCode {
  return db.transaction(() => {
    const found = counterCode(db, code, now) ?? refuse(REFUSED.notThere, '没有找到这个码')
    if (found.status !== 'available') refuse(COUPON_REFUSED.codeOver, found.reason ?? WORDS[found.status])
    found.use(now)
    return found
  })
}
