/**
 * Who opens a store or a brand by its code, or that of a table, gets a ticket, before logging in too; a member claims it once.
 * It tells where people come from. Anybody can open a page, so it proves no visit.
 */
import { randomBytes } from 'node:crypto'
import type { squareApi } from '@/api/modules/square'
import { brandById, storeById } from '../../brands/brands'
import { answers, defineFamily, membersOnly, refuse } from '../../family'
import { DAY } from '../../time'

export default defineFamily({
  tables: `
    CREATE TABLE scan_ticket (
      ticket TEXT PRIMARY KEY, scan_type TEXT NOT NULL, store_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, created_at INTEGER NOT NULL, member_id INTEGER, claimed_at INTEGER);
  `,
  personal: { scan_ticket: 'delete' },
  routes: {
    'POST /scan/ticket': answers<typeof squareApi.requestScanTicket>(({ db, input, now }) => {
      const [storeId, brandId] = [input.integer('store_id', 0, 0), input.integer('brand_id', 0, 0)]
      // A brand's page may not know yet which brand it is.
      if (storeId) storeById(db, storeId)
      else if (brandId) brandById(db, brandId)
      const ticket = randomBytes(16).toString('hex')
      db.insert('scan_ticket', {
        ticket,
        scan_type: input.oneOf('scan_type', ['store', 'table']),
        store_id: storeId,
        brand_id: brandId,
        created_at: now,
      })
      return { ticket }
    }),
    'POST /scan/claim': answers<typeof squareApi.claimScanTicket>(
      membersOnly(({ db, input, memberId, now }) => {
        const { changes } = db.run(
          'UPDATE scan_ticket SET member_id = :memberId, claimed_at = :now WHERE ticket = :ticket AND member_id IS NULL AND created_at > :since',
          { memberId, now, ticket: input.text('ticket'), since: now - DAY },
        )
        if (!changes) refuse(404, '这个二维码已经用过了')
        return {}
      }),
    ),
  },
  // Most are never claimed.
  passTime: (db, now) => void db.run('DELETE FROM scan_ticket WHERE member_id IS NULL AND created_at <= :since', { since: now - DAY }),
})
