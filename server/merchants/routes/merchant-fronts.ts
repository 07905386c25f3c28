/** What stands at a shop's front: its certificate, and who waits at the doors of its stores. */
import type { merchantApi } from '@/api/modules/merchant'
import { TICKET } from '@/api/codes/store-queue'
import { applicationOf } from '../merchant-applications'
import { merchantLevel } from '../merchant-levels'
import { merchantOf } from '../../staff/staff'
import { IN_QUEUE, ticketRecord, type Ticket } from '../../in-store/store-queue'
import { answers, defineFamily, type Call } from '../../family'
import { dayText, startOfDay } from '../../time'

/** The brands that were here before anybody could apply. */
const FIRST_DAY = '2026-03-01'
const YEARS = 2

const ownBrand = ({ db, visitorId }: Call) => (visitorId === undefined ? undefined : merchantOf(db, visitorId))

const QUEUED = `queue_ticket q JOIN store s ON s.id = q.store_id WHERE s.brand_id = :brandId AND ${IN_QUEUE}`
const LIVE = `q.status IN (${TICKET.waiting}, ${TICKET.called})`

export default defineFamily({
  spoken: { '/merchant/brand-cert': 'type level', '/merchant/queue/list': 'list.status_text' },
  routes: {
    'GET /merchant/brand-cert': answers<typeof merchantApi.getBrandCert>((call) => {
      const brand = ownBrand(call)
      if (!brand) return {}
      const signed = applicationOf(call.db, brand.owner_id)?.signed_at
      const certDate = signed ? dayText(signed) : FIRST_DAY
      const year = Number(certDate.slice(0, 4))
      return {
        brand_id: brand.id,
        name: brand.name,
        validDate: `${year + YEARS}-12-31`,
        certNo: `BR-${year}-${String(brand.id).padStart(5, '0')}`,
        certDate,
        type: brand.category,
        level: merchantLevel(brand).name,
        fans: brand.fans,
      }
    }),
    'GET /merchant/queue/list': answers<typeof merchantApi.getQueueList>((call) => {
      const { db, now } = call
      const brand = ownBrand(call)
      if (!brand) return { list: [] }
      return {
        list: db
          .all<Ticket & { store_name: string }>(
            `SELECT q.*, s.name AS store_name FROM ${QUEUED} AND ${LIVE} ORDER BY q.status DESC, q.due_at, q.id LIMIT 100`,
            { brandId: brand.id, since: startOfDay(now) },
          )
          .map((ticket) => ({
            id: ticket.id,
            queue_no: ticket.queue_no,
            party_size: ticket.party_size,
            store_name: ticket.store_name,
            status_text: ticketRecord(db, ticket, now).status_text ?? '',
            waits: Math.max(0, Math.floor((now - ticket.due_at) / 60_000)),
          })),
      }
    }),
    'GET /merchant/queue/stats': answers<typeof merchantApi.getQueueStats>((call) => {
      const brand = ownBrand(call)
      if (!brand) return {}
      return {
        brand_id: brand.id,
        ...call.db.one<Record<'waiting' | 'called' | 'today', number>>(
          `SELECT COALESCE(SUM(q.created_at >= :since), 0) AS today, COALESCE(SUM(q.status = ${TICKET.waiting}), 0) AS waiting, COALESCE(SUM(q.status = ${TICKET.called}), 0) AS called FROM ${QUEUED}`,
          { brandId: brand.id, since: startOfDay(call.now) },
        )!,
      }
    }),
  },
})
