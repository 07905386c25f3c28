/** Purchases that brands recorded under a phone number, often before its owner joined: their gold eggs can be claimed once. */
import type { consumerClaimApi } from '@/api/modules/consumer-claim'
import { maskPhone } from '../../src/utils/phone'
import { answers, defineFamily, type Database } from '../family'
import { book } from '../domain/ledger'
import { memberById } from '../domain/members'
import { samplePhone } from '../samples/members'

/**
 * One brand's purchases under one phone number, already added up. `points` stays as it is after a
 * claim, and only `claimed_at` changes from null to the time of it.
 */
interface Purchases {
  id: number
  merchant_id: number
  brand_name: string
  orders: number
  amount: number
  points: number
  claimed_at: number | null
}

/**
 * A member without a phone gets an empty list: in SQL a comparison with NULL is never true.
 */
const purchasesOf = (db: Database, phone: string | null) =>
  db.all<Purchases>('SELECT * FROM past_purchase WHERE phone = :phone ORDER BY id', { phone })
const sum = (rows: Purchases[], read: (row: Purchases) => number) => rows.reduce((total, row) => total + read(row), 0)
/**
 * Together with `claimed` this splits the points: each row counts in full on one side and as 0 on
 * the other, so the two sums add up to all points recorded.
 */
const claimable = (row: Purchases) => (row.claimed_at ? 0 : row.points)
const claimed = (row: Purchases) => (row.claimed_at ? row.points : 0)

/**
 * Leaves out `id` and `claimed_at`: the database numbers the row, and the missing time makes it
 * unclaimed. The phone comes from `samplePhone`, which is what ties the row to a member.
 */
const past = (member: number, merchant_id: number, brand_name: string, orders: number, amount: number, points: number) => ({
  phone: samplePhone(member),
  merchant_id,
  brand_name,
  orders,
  amount,
  points,
})

export default defineFamily({
  tables: `CREATE TABLE past_purchase (id INTEGER PRIMARY KEY, phone TEXT NOT NULL, merchant_id INTEGER NOT NULL, brand_name TEXT NOT NULL,
    orders INTEGER NOT NULL, amount REAL NOT NULL, points INTEGER NOT NULL, claimed_at INTEGER);
    CREATE INDEX past_purchase_phone ON past_purchase (phone)`,
  firstData: () => ({
    past_purchase: [past(2, 7, '一盏茶社', 6, 268.5, 120), past(2, 3, '折角书店', 2, 96, 45), past(4, 7, '一盏茶社', 1, 38, 18)],
  }),
  routes: {
    'GET /consumer/claim/profile': answers<typeof consumerClaimApi.getConsumerClaimProfile>(({ db, memberId, input }) => {
      const { phone } = memberById(db, memberId)
      const merchant = input.number('merchant_id', 0)
      // With merchant 0, the fallback, all brands count. For member 2 and `merchant_id` 3 only the
      // bookshop remains, with 2 orders and 45 points.
      const rows = purchasesOf(db, phone).filter((row) => !merchant || row.merchant_id === merchant)
      // The totals of orders and amount include rows already claimed, and `found` stays true after
      // a claim. Only the two sums of points move.
      return {
        found: rows.length > 0,
        phone_mask: maskPhone(phone ?? ''),
        total_orders: sum(rows, (row) => row.orders),
        total_amount: sum(rows, (row) => row.amount),
        claimable_points: sum(rows, claimable),
        claimed_points: sum(rows, claimed),
        accounts: rows.map((row) => ({
          merchant_id: row.merchant_id,
          brand_name: row.brand_name,
          claimed: !!row.claimed_at,
          claimed_points: claimed(row),
          claimable_points: claimable(row),
          total_orders: row.orders,
          total_amount: row.amount,
        })),
      }
    }),

    'POST /consumer/claim/claim': answers<typeof consumerClaimApi.claimConsumerPoints>(({ db, memberId, now }) =>
      db.transaction(() => {
        // The open rows are read inside the transaction that marks them, so a later claim no
        // longer finds them. Unlike the profile, a claim takes no `merchant_id` and pays for all
        // brands at once.
        const open = purchasesOf(db, memberById(db, memberId).phone).filter((row) => !row.claimed_at)
        // Marking the row and booking its eggs belong together: if a booking throws, the
        // transaction takes the marks back as well, and the purchases can still be claimed.
        // `source` names the row that each booking pays for.
        for (const { id, points, brand_name, merchant_id } of open) {
          db.update('past_purchase', id, { claimed_at: now })
          book(
            db,
            {
              memberId,
              amount: points,
              kind: 'system',
              title: `${brand_name}消费补发`,
              source: `past_purchase:${id}`,
              brandId: merchant_id,
            },
            now,
          )
        }
        // Adds up the rows as they were read before being marked. With nothing open the sum is 0,
        // which is an ordinary answer and not a refusal.
        return { granted_points: sum(open, (row) => row.points) }
      }),
    ),
  },
})
