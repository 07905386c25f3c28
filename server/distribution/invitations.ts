/** What becomes of a distributor's links and materials: who opened them, joined and bought. */
import { createHash } from 'node:crypto'
import { defineFamily, type Call, type Database } from '../family'
import { PROMOTION_MATERIALS, SAMPLE_VISITS } from '../samples/promotion-materials'
import { DAY, dayText, timeText } from '../time'
import { distributorOf, TEAM } from './distributors'
import { SHARES, shareSums } from './order-commission'
import type { InviteRecord } from '@/api/modules/distribution'

/** Counts once for an address and day; the address itself is not kept. */
function noteClick({ db, ip, now }: Call, clicked: { inviter_id: number } | { material_id: number }): void {
  const mark = createHash('sha256')
    .update(JSON.stringify([clicked, ip, dayText(now)]))
    .digest('base64url')
  if (db.has('SELECT 1 FROM promotion_click WHERE mark = :mark', { mark })) return
  db.insert('promotion_click', { ...clicked, mark, created_at: now })
}

/** Somebody came by an invitation. Whose code brings nobody anything is not counted. */
export function noteVisit(call: Call, code: string): void {
  const { db, now, visitorId } = call
  const inviter = db.value<number>('SELECT id FROM member WHERE invite_code = :code', { code })
  if (inviter && inviter !== visitorId && distributorOf(db, inviter, now)) noteClick(call, { inviter_id: inviter })
}

export const notePassedOn = (call: Call, materialId: number) => noteClick(call, { material_id: materialId })
export const timesPassedOn = (db: Database, materialId: number) =>
  db.value<number>('SELECT COUNT(*) FROM promotion_click WHERE material_id = :materialId', { materialId })!

/** In SQL, orders that bring `:memberId` something as a distributor. */
const PURCHASES = `(SELECT order_id, payer_id, MIN(created_at) AS at FROM ${SHARES}
  WHERE member_id = :memberId AND programme = 'distribution' AND state <> 'gone' GROUP BY order_id)`

export function resultsOf(db: Database, memberId: number) {
  const counts = db.one<{ clicks: number; friends: number; orders: number }>(
    `SELECT (SELECT COUNT(*) FROM promotion_click WHERE inviter_id = :memberId) AS clicks,
      (SELECT COUNT(*) FROM ${TEAM} WHERE step = 1) AS friends, (SELECT COUNT(*) FROM ${PURCHASES}) AS orders`,
    { memberId },
  )!
  return { ...counts, fen: shareSums(db, memberId, 'distribution').total }
}

const MOST_RECORDS = 50

/** The newest first. Who has only looked is not named. */
export const latestOf = (db: Database, memberId: number): InviteRecord[] =>
  db
    .all<{ track_type: InviteRecord['track_type']; at: number; nickname: string | null; avatar: string | null }>(
      `SELECT track_type, at, nickname, avatar FROM (
        SELECT 'click' AS track_type, NULL AS member_id, created_at AS at FROM promotion_click WHERE inviter_id = :memberId
        UNION ALL SELECT 'register', id, created_at FROM member WHERE invited_by = :memberId
        UNION ALL SELECT 'register', member_id, joined_at FROM team_place JOIN distributor USING (member_id) WHERE above_id = :memberId
        UNION ALL SELECT 'purchase', payer_id, at FROM ${PURCHASES}
      ) LEFT JOIN member m ON m.id = member_id ORDER BY at DESC LIMIT ${MOST_RECORDS}`,
      { memberId },
    )
    .map(({ track_type, at, nickname, avatar }) => ({
      track_type,
      nickname: nickname ?? '',
      avatar: avatar ?? '',
      created_at: timeText(at).slice(0, 16),
    }))

const TABLES = `
  CREATE TABLE promotion_click (
    mark TEXT PRIMARY KEY, inviter_id INTEGER, material_id INTEGER, created_at INTEGER NOT NULL);
  CREATE INDEX promotion_click_inviter ON promotion_click (inviter_id, created_at) WHERE inviter_id IS NOT NULL;
  CREATE INDEX promotion_click_material ON promotion_click (material_id) WHERE material_id IS NOT NULL;
`

export default defineFamily({
  tables: TABLES,
  personal: {
    promotion_click: (db, memberId) => void db.run('DELETE FROM promotion_click WHERE inviter_id = :memberId', { memberId }),
  },
  firstData: (now) => ({
    promotion_click: [
      ...SAMPLE_VISITS.map((days, index) => ({
        mark: `visit ${index}`,
        inviter_id: 1,
        created_at: now - days * DAY,
      })),
      ...PROMOTION_MATERIALS.flatMap(({ id, shared, days }) =>
        Array.from({ length: shared }, (_, index) => ({
          mark: `shared ${id} ${index}`,
          material_id: id,
          created_at: now - (days * DAY) / (index + 2),
        })),
      ),
    ],
  }),
})
