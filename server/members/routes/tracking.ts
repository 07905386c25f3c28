/** What apps report in the background. It is kept for a while and answers nothing that a page waits for. */
import type { behaviorTriggerApi } from '@/api/modules/behavior-trigger'
import { noteView } from '../../products/product-views'
import { answers, defineFamily, type Call } from '../../family'
import { forgetOldReports, isShort } from '../reports'
import { SHOP_VISITS } from '../../samples/shop-visits'
import { HOUR } from '../../time'

const MOST_AT_ONCE = 100

/** Keeps a report as it came, shortened: whatever reads it later checks it then. */
function keep({ db, visitorId, now }: Call, kind: string, reports: unknown[]) {
  db.transaction(() => {
    for (const report of reports.slice(0, MOST_AT_ONCE)) {
      const content = JSON.stringify(report) ?? ''
      if (isShort(content, visitorId)) db.insert('report', { kind, member_id: visitorId, content, created_at: now })
    }
    forgetOldReports(db, 'report', visitorId, now)
  })
  return { received: Math.min(reports.length, MOST_AT_ONCE) }
}

export default defineFamily({
  tables: `
    CREATE TABLE report (id INTEGER PRIMARY KEY, kind TEXT NOT NULL, member_id INTEGER, content TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX report_age ON report (created_at);
    CREATE INDEX report_sender ON report (member_id, id)`,
  personal: { report: 'delete' },
  firstData: (now) => ({
    report: SHOP_VISITS.flatMap(([member_id, product_id, hours, duration]) =>
      (['view', 'stay'] as const).map((event_type) => ({
        kind: 'goods',
        member_id,
        content: JSON.stringify({ product_id, event_type, ...(event_type === 'stay' && { duration }) }),
        created_at: now - hours * HOUR + (event_type === 'stay' ? duration * 1000 : 0),
      })),
    ),
  }),
  routes: {
    'POST /recommendations/behavior/batch': (call) => keep(call, 'behavior', call.input.list('behaviors', undefined, Infinity)),
    'POST /behavior/batch-log': (call) => ({ accepted: keep(call, 'card', call.input.list('logs', undefined, Infinity)).received }),
    'POST /behavior/goods-event': answers<typeof behaviorTriggerApi.reportGoodsEvent>((call) => {
      const { db, input, visitorId, now } = call
      if (visitorId && input.text('event_type', '') === 'view') noteView(db, visitorId, input.integer('product_id', 0), now)
      return keep(call, 'goods', [call.body])
    }),
    'POST /marketing/behavior-trigger/track': answers<typeof behaviorTriggerApi.trackBehaviorTrigger>((call) =>
      keep(call, 'offer', [call.body]),
    ),
    'POST /content/attribution/track': (call) => keep(call, 'channel', [{ ...call.body, code: call.input.text('code', undefined, 64) }]),
  },
})
