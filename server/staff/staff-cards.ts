/** The number and the key of everybody who works for a brand: guests scan them when they are received. */
import { createHash, randomBytes } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_STAFF } from '../samples/brands'
import { brandById, storeById } from '../brands/brands'
import { memberById } from '../members/members'
import { jobsOf, type Job } from './staff'

type Card = RowOf<typeof TABLES, 'staff_card'>

/** Made when it is first needed. */
export function cardOf(db: Database, memberId: number, brandId: number): Card {
  // Insert and select share this pair, so the row read back is the one just made or already there.
  const values = { member_id: memberId, brand_id: brandId }
  // The unique pair turns a second call into a no-op: its new key is dropped and the stored one
  // stays, so a code already shown keeps working.
  db.run('INSERT OR IGNORE INTO staff_card (member_id, brand_id, scan_key) VALUES (:member_id, :brand_id, :scan_key)', {
    ...values,
    scan_key: randomBytes(16).toString('hex'),
  })
  return db.one<Card>('SELECT * FROM staff_card WHERE member_id = :member_id AND brand_id = :brand_id', values)!
}

/** The one whose code was scanned, as long as that person works there. */
export function staffBehind(db: Database, scanKey: string, id: number): Job & { member_id: number } {
  // A key wins over an id; the id counts only when the key is empty.
  const card = scanKey
    ? db.one<Card>('SELECT * FROM staff_card WHERE scan_key = :scanKey', { scanKey })
    : db.one<Card>('SELECT * FROM staff_card WHERE id = :id', { id })
  // A card can outlast the job, so current jobs decide: a card for brand 7 fails once its holder
  // works only at brand 9.
  const job = card && jobsOf(db, card.member_id).find(({ brand_id }) => brand_id === card.brand_id)
  return job ? { ...job, member_id: card.member_id } : refuse(REFUSED.notAllowed, '这个店员码已经失效')
}

/** A staff member as the pages know one. */
export function staffRecord(db: Database, memberId: number, { brand_id, store_id, role }: Job) {
  // Reading a record may write: its id comes from `cardOf`, which inserts a missing card.
  const { name: brand_name, logo: brand_logo } = brandById(db, brand_id)
  return {
    id: cardOf(db, memberId, brand_id).id,
    merchant_id: brand_id,
    brand_id,
    store_id,
    brand_name,
    brand_logo,
    role,
    name: memberById(db, memberId).nickname,
    store_name: store_id ? storeById(db, store_id).name : '',
  }
}

/**
 * `cardOf` relies on the unique pair. AUTOINCREMENT keeps a deleted card's number from passing to
 * somebody else.
 */
const TABLES = `
  CREATE TABLE staff_card (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, scan_key TEXT NOT NULL UNIQUE, UNIQUE (member_id, brand_id));`

export default defineFamily({
  tables: TABLES,
  personal: { staff_card: 'delete' },
  // Hashing the pair gives the same keys on each run, cut from 64 hex digits to 32, as long as the
  // random ones.
  firstData: () => ({
    staff_card: SAMPLE_STAFF.map(([member_id, brand_id]) => ({
      member_id,
      brand_id,
      scan_key: createHash('sha256').update(`sample staff ${member_id} at ${brand_id}`).digest('hex').slice(0, 32),
    })),
  }),
})
