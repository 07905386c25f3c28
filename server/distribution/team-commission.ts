/** What each of a distributor's people has brought by what they bought. */
import type { Database } from '../family'
import { SHARES } from './order-commission'

/** In fen, by the buyer; those whose orders brought nothing, or went back, are not in it. */
export const broughtBy = (db: Database, memberId: number): Map<number, number> =>
  new Map(
    db
      .all<{ payer_id: number; fen: number }>(
        `SELECT payer_id, SUM(fen) AS fen FROM ${SHARES} WHERE member_id = :memberId AND programme = 'distribution' AND state <> 'gone' GROUP BY payer_id`,
        { memberId },
      )
      .map(({ payer_id, fen }) => [payer_id, fen]),
  )
