/** What a member of a brand holds out at the counter: two codes that say nothing to anybody else, and soon to nobody. */
import { randomBytes, randomInt } from 'node:crypto'
import { defineFamily, type Database } from '../family'

export const PASS_SECONDS = 120

export function issuePass(db: Database, brandId: number, memberId: number, now: number): { qr: string; bars: string } {
  const codes = { qr: `QVMP1.${randomBytes(18).toString('base64url')}`, bars: `MB${String(randomInt(1e12)).padStart(12, '0')}` }
  for (const code of Object.values(codes))
    db.insert('brand_pass', { code, brand_id: brandId, member_id: memberId, ends_at: now + PASS_SECONDS * 1000 })
  return codes
}

export const passFor = (db: Database, code: string, now: number) =>
  db.one<{ brand_id: number; member_id: number }>('SELECT brand_id, member_id FROM brand_pass WHERE code = :code AND ends_at > :now', {
    code,
    now,
  })

export default defineFamily({
  tables:
    'CREATE TABLE brand_pass (code TEXT PRIMARY KEY, brand_id INTEGER NOT NULL, member_id INTEGER NOT NULL, ends_at INTEGER NOT NULL)',
  passTime: (db, now) => void db.run('DELETE FROM brand_pass WHERE ends_at <= :now', { now }),
})
