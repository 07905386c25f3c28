/** The walks and rides that members recorded. What they bring is worked out from the way that is kept here, never from figures that were sent. */
import { createHash, randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import type { SportType } from '@/api/modules/sport-run'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { defineWalks } from '../year/annual-report'
import { sampleRuns } from '../samples/sport-runs'
import { DAY, MINUTE, startOfDay } from '../time'
import { hasCome } from '../members/sample-members'
import { distance } from '../places/distance'

export interface Point {
  latitude: number
  longitude: number
}

export interface SportRun extends Omit<RowOf<typeof TABLES, 'sport_run'>, 'way'> {
  sport_type: SportType | ''
  /** In steps of some 25 metres. A new piece begins where the recording had a gap: nobody knows the way between them. */
  way: Point[][]
}

/** Positions of somebody who stands still wander; so far they don't. */
const STEP_M = 25
const GAP_M = 200
/** A long way takes as much room as a photo. */
const MOST_A_DAY = 50
/** Behind the name of a run stands the rest of it, which has a row of its own. */
const GOES_ON = '+'

export function wayOf(points: Point[]): Point[][] {
  const way: Point[][] = []
  for (const [index, point] of points.entries()) {
    const piece = way.at(-1)
    if (!piece || distance(points[index - 1]!, point) > GAP_M) way.push([point])
    else if (distance(piece.at(-1)!, point) >= STEP_M) piece.push(point)
  }
  return way
}

export const metresOf = (way: Point[][]): number =>
  way.flatMap((piece) => piece.slice(1).map((point, index) => distance(piece[index]!, point))).reduce((sum, step) => sum + step, 0)

const read = (row?: RowOf<typeof TABLES, 'sport_run'>): SportRun | undefined =>
  row && { ...row, sport_type: row.sport_type as SportType | '', way: JSON.parse(row.way) as Point[][] }

export const findRun = (db: Database, id: number) => read(db.one('SELECT * FROM sport_run WHERE id = :id', { id }))

const refuseUnknown = (): never => refuse(REFUSED.notThere, '没有找到这次运动的轨迹')

export const ownRun = (db: Database, memberId: number, id: number): SportRun =>
  read(db.one('SELECT * FROM sport_run WHERE member_id = :memberId AND id = :id', { memberId, id })) ?? refuseUnknown()

/** By the name that the phone gave it: of one that went on after it was paid all parts, the longest first. */
export function partsNamed(db: Database, memberId: number, clientId: string) {
  const parts = db.all<Pick<SportRun, 'id' | 'distance_m' | 'ended_at'>>(
    `SELECT id, distance_m, ended_at FROM sport_run WHERE member_id = :memberId AND RTRIM(client_track_id, '${GOES_ON}') = :clientId
    ORDER BY distance_m DESC`,
    { memberId, clientId },
  )
  return parts.length ? parts : refuseUnknown()
}

const runsSince = (db: Database, memberId: number, since: number) =>
  db.value<number>('SELECT COUNT(*) FROM sport_run WHERE member_id = :memberId AND ended_at >= :since', { memberId, since })!

/**
 * One run has one row, however often it is sent: its answer may have been lost, and the member gone on. It then takes the new
 * way. Where something was paid for the old one, what is new becomes a run of its own.
 */
export function storeRun(
  db: Database,
  memberId: number,
  sent: { clientId: string; points: Point[]; seconds: number },
  now: number,
): number {
  const { clientId, points, seconds } = sent
  const fingerprint = createHash('sha256').update(JSON.stringify(points)).digest('base64url')
  return db.transaction(() => {
    const storedRun = db.one<RowOf<typeof TABLES, 'sport_run'>>(
      `SELECT * FROM sport_run WHERE member_id = :memberId AND (client_track_id = :clientId OR fingerprint = :fingerprint)
      ORDER BY fingerprint = :fingerprint DESC`,
      { memberId, clientId, fingerprint },
    )
    // Whoever went on after it was paid is on a new one.
    if (storedRun?.is_settled && points.length > storedRun.point_count) {
      const rest = {
        clientId: clientId + GOES_ON,
        points: points.slice(storedRun.point_count),
        seconds: Math.max(0, seconds - storedRun.duration_s),
      }
      return storeRun(db, memberId, rest, now)
    }
    if (storedRun && (storedRun.is_settled || storedRun.point_count >= points.length)) return storedRun.id
    if (!storedRun && runsSince(db, memberId, startOfDay(now)) >= MOST_A_DAY) refuse(REFUSED.notNow, '今天的运动记录太多，明天再来')

    // Nobody is on two ways at once: a run has only the time since the last one.
    const free = db.value<number>('SELECT MAX(ended_at) FROM sport_run WHERE member_id = :memberId AND id <> :id', {
      memberId,
      id: storedRun?.id ?? 0,
    })
    const way = wayOf(points)
    const row = {
      way,
      fingerprint,
      point_count: points.length,
      distance_m: metresOf(way),
      duration_s: Math.min(seconds, DAY / 1000),
      started_at: Math.max(now - seconds * 1000, free ?? 0, now - DAY),
      ended_at: now,
    }
    if (storedRun) db.update('sport_run', storedRun.id, row)
    // Whoever has the number sees the video of the run, so it can't be guessed.
    const id = storedRun?.id ?? randomInt(1e9, 2 ** 48 - 1)
    if (!storedRun) db.insert('sport_run', { id, member_id: memberId, client_track_id: clientId, ...row })
    return id
  })
}

/** So fast people are on average, in kilometres an hour. */
const FASTEST: Record<SportType, number> = { walk: 12, hike: 12, run: 25, ride: 60 }

/** Refuses what was no sport: a train, or a second phone on the way at the same time. */
export function checkRun({ distance_m, duration_s, started_at, ended_at, sport_type }: SportRun, sport: SportType = sport_type || 'ride') {
  const seconds = Math.min((ended_at - started_at) / 1000, duration_s)
  if (seconds < duration_s - MINUTE / 1000) refuse(REFUSED.badRequest, '这段时间已经有另一条运动记录，这次不计入')
  if (distance_m * 3.6 > FASTEST[sport] * seconds)
    refuse(REFUSED.badRequest, `平均每小时超过 ${FASTEST[sport]} 公里，不像在运动，这次不计入`)
}

/** Something was paid for it: from now on it stays as it is. */
export const settleRun = (db: Database, id: number, sport?: SportType) =>
  db.update('sport_run', id, { is_settled: true, ...(sport && { sport_type: sport }) })

/** Only what was found to be sport. */
defineWalks((db, year) =>
  db.all(
    `SELECT ended_at AS at, distance_m AS metres FROM sport_run WHERE member_id = :memberId AND ended_at >= :from AND ended_at < :until
      AND is_settled = 1 AND sport_type IN ('walk', 'hike', 'run')`,
    year,
  ),
)

const TABLES = `
  CREATE TABLE sport_run (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, client_track_id TEXT NOT NULL, sport_type TEXT NOT NULL DEFAULT '',
    way TEXT NOT NULL, point_count INTEGER NOT NULL, fingerprint TEXT NOT NULL, distance_m INTEGER NOT NULL, duration_s INTEGER NOT NULL,
    started_at INTEGER NOT NULL, ended_at INTEGER NOT NULL, is_settled INTEGER NOT NULL DEFAULT 0,
    UNIQUE (member_id, client_track_id));
  CREATE INDEX sport_run_member ON sport_run (member_id, ended_at);
`

export default defineFamily({
  tables: TABLES,
  personal: { sport_run: 'delete' },
  renews: { sport_run: hasCome() },
  firstData: (now) => ({
    sport_run: sampleRuns(now).map(({ points, ...run }) => {
      const way = wayOf(points)
      return { ...run, way, point_count: points.length, fingerprint: String(run.id), distance_m: metresOf(way), is_settled: true }
    }),
  }),
})
