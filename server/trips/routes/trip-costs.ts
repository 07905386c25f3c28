/** What a trip costs, and what to think of before it. */
import { REFUSED } from '@/api/codes'
import type { tripCostsApi } from '@/api/modules/trip-costs'
import { COST_KINDS, ENTRY_KINDS } from '@/api/codes/trip'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { answerOnce } from '../../eggs/requests'
import { packingOf } from '../packing'
import { costsOf, entriesOf, tripIn } from '../trips'

/**
 * Books costs and list entries against one trip. Each handler first finds the trip with tripIn,
 * and the two that insert do so inside answerOnce, once they know that the trip has room. Money
 * comes in as yuan, is kept in whole fen, and goes out as yuan again.
 */
const MOST_YUAN = 1_000_000
const MOST_COSTS = 1000
const MOST_ENTRIES = 100

/**
 * Rounds because floats miss: 19.99 * 100 is 1998.9999999999998 and must become 1999.
 */
function fenIn({ input }: Call): number {
  const yuan = input.number('amount')
  const fen = Math.round(yuan * 100)
  if (fen <= 0 || yuan >= MOST_YUAN) refuse(REFUSED.badRequest, '金额要大于 0，小于 100 万')
  // What a float misses by is far below 1e-4, a third decimal is not: 12.345 yuan lies half a fen
  // off and is refused.
  if (Math.abs(fen - yuan * 100) > 1e-4) refuse(REFUSED.badRequest, '金额最多写到分')
  return fen
}

export default defineFamily({
  spoken: { '/trip/plans/:id/packing': 'items.name items.why avoid.name avoid.why' },
  routes: {
    'POST /trip/plans/:id/ledgers': answers<typeof tripCostsApi.addCost>((call) => {
      const { db, input, now } = call
      const { id: plan_id, days } = tripIn(call)
      return answerOnce(call, () => {
        if (costsOf(db, plan_id).length >= MOST_COSTS) refuse(REFUSED.badRequest, `一趟行程最多记 ${MOST_COSTS} 笔`)
        db.insert('trip_cost', {
          plan_id,
          fen: fenIn(call),
          created_at: now,
          category: input.oneOf('category', COST_KINDS, 'other'),
          note: input.text('note', '', 60),
          day_index: input.integer('day_index', 1, 1, days),
        })
        // Read again after the insert, so that the new cost counts. Summed in fen and divided
        // once, so that no float errors add up: 1999 and 1 give 20.
        return { total_yuan: costsOf(db, plan_id).reduce((sum, { fen }) => sum + fen, 0) / 100 }
      })
    }),

    'GET /trip/plans/:id/packing': answers<typeof tripCostsApi.getPacking>((call) => packingOf(call.db, tripIn(call))),
    'POST /trip/plans/:id/checklists': answers<typeof tripCostsApi.addEntry>((call) => {
      const { db, input } = call
      const { id: plan_id } = tripIn(call)
      return answerOnce(call, () => {
        if (entriesOf(db, plan_id).length >= MOST_ENTRIES) refuse(REFUSED.badRequest, `一份清单最多 ${MOST_ENTRIES} 项`)
        const entry = { plan_id, name: input.text('name', undefined, 30), category: input.oneOf('category', ENTRY_KINDS, 'pack') }
        return { id: db.insert('trip_entry', entry) }
      })
    }),
    'POST /trip/plans/:id/checklists/:entry/toggle': answers<typeof tripCostsApi.toggleEntry>((call) => {
      const { db, input } = call
      // Looked up among this trip's own entries, so an id from another trip is refused as gone.
      const entry =
        entriesOf(db, tripIn(call).id).find(({ id }) => id === input.id('entry')) ?? refuse(REFUSED.notThere, '这一项已经不在清单里了')
      const checked = entry.checked ? 0 : 1
      db.update('trip_entry', entry.id, { checked })
      return { checked }
    }),
  },
})
