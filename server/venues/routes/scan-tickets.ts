/**
 * Who opens a store or a brand by its code, or that of a table, gets a ticket, before logging in too; a member claims it once.
 * It tells where people come from. Anybody can open a page, so it proves no visit.
 * The ticket itself holds what it is for: only claimed ones are kept, or visitors could fill the database.
 */
import { randomUUID } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import type { squareApi } from '@/api/modules/square'
import { brandById, storeById } from '../../brands/brands'
import { answers, defineFamily, membersOnly, refuse, type Database } from '../../family'
import { traceOf } from '../../members/realname'
import { DAY } from '../../time'

const signed = (db: Database, about: string) => `${about}.${traceOf(db, `scan-ticket:${about}`)}`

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
      const about = [input.oneOf('scan_type', ['store', 'table']), storeId, brandId, now, randomUUID()]
      return { ticket: signed(db, about.join('.')) }
    }),
    'POST /scan/claim': answers<typeof squareApi.claimScanTicket>(
      membersOnly(({ db, input, memberId, now }) => {
        const ticket = input.text('ticket', undefined, 200)
        const [scan_type, store_id, brand_id, created_at] = ticket.split('.')
        const isOurs = ticket === signed(db, ticket.slice(0, ticket.lastIndexOf('.'))) && Number(created_at) > now - DAY
        if (!isOurs || db.has('SELECT 1 FROM scan_ticket WHERE ticket = :ticket', { ticket }))
          refuse(REFUSED.notThere, '这个二维码已经用过了')
        db.insert('scan_ticket', { ticket, scan_type, store_id, brand_id, created_at, member_id: memberId, claimed_at: now })
        return {}
      }),
    ),
  },
})
