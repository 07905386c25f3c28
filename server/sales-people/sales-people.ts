/**
 * Who works in a store and sells: whoever scans their code is their customer from then on. The first salesperson stays, also
 * when somebody else's code is scanned later, unless they work in no store any more.
 */
import { createHash, randomBytes } from 'node:crypto'
import { defineFamily, type Call, type Database } from '../family'
import { SAMPLE_CUSTOMERS, SAMPLE_SCANS } from '../samples/sales-people'
import { SAMPLE_STAFF } from '../samples/brands'
import { DAY, HOUR, startOfDay } from '../time'

interface Salesperson {
  member_id: number
  brand_id: number
  store_id: number
}

/** In SQL: who sells. Whoever works for a whole brand has no customers of their own. */
export const SALESPEOPLE = 'SELECT member_id FROM brand_staff WHERE store_id > 0'

export const salesJobOf = (db: Database, memberId: number) =>
  db.one<Salesperson>(
    'SELECT member_id, brand_id, store_id FROM brand_staff WHERE member_id = :memberId AND store_id > 0 ORDER BY brand_id',
    {
      memberId,
    },
  )

/** What the link and the code of a salesperson end with. Made when it is first needed. */
export function salesKeyOf(db: Database, memberId: number): string {
  db.run('INSERT OR IGNORE INTO sales_code (member_id, code_key) VALUES (:memberId, :key)', {
    memberId,
    key: randomBytes(6).toString('hex'),
  })
  return db.value<string>('SELECT code_key FROM sales_code WHERE member_id = :memberId', { memberId })!
}

/** The one whose link was opened, as long as that person works in a store. */
export function salespersonBehind(db: Database, key: string): Salesperson | undefined {
  const memberId = db.value<number>('SELECT member_id FROM sales_code WHERE code_key = :key', { key })
  return memberId === undefined ? undefined : salesJobOf(db, memberId)
}

/** Whose customer somebody was at that time; 0 for nobody's. */
export const sellerOf = (db: Database, memberId: number, at: number): number =>
  db.value<number>('SELECT seller_id FROM sales_customer WHERE member_id = :memberId AND bound_at <= :at', { memberId, at }) ?? 0

export function noteScan({ db, now, ip }: Pick<Call, 'db' | 'now' | 'ip'>, sellerId: number, memberId = 0): void {
  if (memberId === sellerId) return
  db.transaction(() => {
    countScan(db, { seller_id: sellerId, member_id: memberId, address: ip }, now)
    if (memberId)
      db.run(
        `INSERT INTO sales_customer (member_id, seller_id, bound_at) VALUES (:memberId, :sellerId, :now)
        ON CONFLICT DO UPDATE SET seller_id = :sellerId, bound_at = :now WHERE seller_id NOT IN (${SALESPEOPLE})`,
        { memberId, sellerId, now },
      )
  })
}

/**
 * Each time for a member. A guest's app tells of one scan again and again until somebody logs in, so theirs counts once a day for
 * an address, and is the same as that of the member they become.
 */
function countScan(db: Database, scan: { seller_id: number; member_id: number; address: string }, now: number): void {
  const { member_id } = scan
  const guest = db.value<number>(
    'SELECT id FROM sales_scan WHERE seller_id = :seller_id AND created_at >= :since AND member_id = 0 AND address = :address',
    { ...scan, since: startOfDay(now) },
  )
  if (guest === undefined) db.insert('sales_scan', { ...scan, created_at: now })
  else if (member_id) db.update('sales_scan', guest, { member_id })
}

export default defineFamily({
  tables: `
    CREATE TABLE sales_code (member_id INTEGER PRIMARY KEY, code_key TEXT NOT NULL UNIQUE);
    CREATE TABLE sales_customer (member_id INTEGER PRIMARY KEY, seller_id INTEGER NOT NULL, bound_at INTEGER NOT NULL);
    CREATE INDEX sales_customer_seller ON sales_customer (seller_id, bound_at);
    CREATE TABLE sales_scan (
      id INTEGER PRIMARY KEY AUTOINCREMENT, seller_id INTEGER NOT NULL, member_id INTEGER NOT NULL, address TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX sales_scan_seller ON sales_scan (seller_id, created_at);
    CREATE INDEX sales_scan_address ON sales_scan (created_at) WHERE address <> '';`,
  personal: {
    sales_code: 'delete',
    // Who bought from somebody that has gone may become another one's customer.
    sales_customer: (db, memberId) => void db.run('DELETE FROM sales_customer WHERE :memberId IN (member_id, seller_id)', { memberId }),
    sales_scan: { member_id: 0 },
  },
  firstData: (now) => ({
    sales_code: SAMPLE_STAFF.filter(([, , store]) => store).map(([member_id]) => ({
      member_id,
      code_key: createHash('sha256').update(`sample salesperson ${member_id}`).digest('hex').slice(0, 12),
    })),
    sales_customer: SAMPLE_CUSTOMERS.map(([member_id, seller_id, days]) => ({ member_id, seller_id, bound_at: now - days * DAY })),
    sales_scan: SAMPLE_SCANS.map(([seller_id, member_id, hours]) => ({
      seller_id,
      member_id,
      address: '',
      created_at: now - hours * HOUR,
    })),
  }),
  // Where guests were is of no use tomorrow.
  passTime: (db, now) =>
    void db.run("UPDATE sales_scan SET address = '' WHERE address <> '' AND created_at < :today", { today: startOfDay(now) }),
})
