/**
 * What a member of a brand holds out at the counter: two codes that say nothing to anybody else, and soon to nobody. Whoever of
 * the staff read one in time has a few minutes to top up and to charge with it, each of them once.
 */
import { randomBytes, randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { defineCounterCode } from '../coupons/counter-codes'
import { memberById } from '../members/members'

export const PASS_SECONDS = 120
const AT_COUNTER_MS = 5 * 60_000
/** So long staff still learn that it has run out. */
const KNOWN_MS = 15 * 60_000

interface Pass extends RowOf<typeof TABLES, 'brand_pass'> {
  /** The staff member who has read it, and until when it serves there. */
  read_by: number
}

/** Short enough to be read out. Staff who try numbers are stopped long before they find one. */
function newBars(db: Database): string {
  const code = `MB${String(randomInt(1e8)).padStart(8, '0')}`
  return passBy(db, code) ? newBars(db) : code
}

export function issuePass(db: Database, brandId: number, memberId: number, now: number): { qr: string; bars: string } {
  const codes = { qr: `QVMP1.${randomBytes(18).toString('base64url')}`, bars: newBars(db) }
  for (const code of Object.values(codes))
    db.insert('brand_pass', { code, brand_id: brandId, member_id: memberId, ends_at: now + PASS_SECONDS * 1000 })
  return codes
}

/** As it was typed, too: with gaps, in small letters. */
const passBy = (db: Database, typed: string) =>
  db.one<Pass>('SELECT * FROM brand_pass WHERE code = :code', {
    code: /^mb[\d\s]+$/i.test(typed) ? typed.replace(/\s/g, '').toUpperCase() : typed,
  })

/** The pass, if it serves this person, from now on for a while. Read once more it isn't longer. */
export function readPass(db: Database, typed: string, staffId: number, now: number): Pass | undefined {
  const { code } = passBy(db, typed)!
  db.run('UPDATE brand_pass SET read_by = :staffId, read_until = :until WHERE code = :code AND ends_at > :now AND read_by <> :staffId', {
    code,
    staffId,
    now,
    until: now + AT_COUNTER_MS,
  })
  const pass = passBy(db, code)!
  return serves(pass, staffId, now) ? pass : undefined
}

const serves = (pass: Pass, staffId: number, now: number) => pass.ends_at > now || (pass.read_by === staffId && pass.read_until > now)

/** The pass as this person may act on it, of this brand alone. */
export function passAt(db: Database, code: string, brandId: number, staffId: number, now: number): Pass {
  const pass = passBy(db, code)
  if (pass?.brand_id !== brandId) return refuse(REFUSED.notThere, '没有找到这个会员码')
  return serves(pass, staffId, now) ? pass : refuse(COUPON_REFUSED.codeOver, EXPIRED)
}
const EXPIRED = '会员码已经过期，请会员刷新后再扫'

/** Two people may have read the two codes of one page: only the first of them tops up. It still pays. */
export function topUpPass(db: Database, { brand_id, member_id, topped_up }: Pass): void {
  if (topped_up) refuse(COUPON_REFUSED.codeOver, '这个会员码已经充过值了，要再充请会员刷新')
  db.run('UPDATE brand_pass SET topped_up = 1 WHERE brand_id = :brand_id AND member_id = :member_id', { brand_id, member_id })
}

/** The guest whom this person has before them. */
export const guestBefore = (db: Database, brandId: number, staffId: number, now: number) =>
  db.value<number>(
    'SELECT member_id FROM brand_pass WHERE brand_id = :brandId AND read_by = :staffId AND read_until > :now ORDER BY read_until DESC',
    { brandId, staffId, now },
  )

/** After it has paid: both codes of the page that was shown. */
export const endPass = (db: Database, { brand_id, member_id }: Pass, now: number) =>
  void db.run('UPDATE brand_pass SET ends_at = MIN(ends_at, :now), read_until = 0 WHERE brand_id = :brand_id AND member_id = :member_id', {
    brand_id,
    member_id,
    now,
  })

defineCounterCode((db, code, now) => {
  const pass = passBy(db, code)
  return (
    pass && {
      type: 'member_pass',
      status: pass.ends_at > now ? 'available' : 'expired',
      action: 'stored_value_consume',
      brand_id: pass.brand_id,
      store_id: 0,
      member_id: pass.member_id,
      title: memberById(db, pass.member_id).nickname,
      worth: 0,
      reason: EXPIRED,
      use: () => refuse(REFUSED.badRequest, '请先输入消费金额'),
    }
  )
})

const TABLES = `
  CREATE TABLE brand_pass (
    code TEXT PRIMARY KEY, brand_id INTEGER NOT NULL, member_id INTEGER NOT NULL, ends_at INTEGER NOT NULL, read_by INTEGER NOT NULL DEFAULT 0,
    read_until INTEGER NOT NULL DEFAULT 0, topped_up INTEGER NOT NULL DEFAULT 0)`

export default defineFamily({
  tables: TABLES,
  personal: { brand_pass: 'delete' },
  passTime: (db, now) => void db.run('DELETE FROM brand_pass WHERE ends_at <= :since', { since: now - KNOWN_MS }),
})
