/**
 * Ground that members won: whoever goes round it holds it. Going round again renews it, somebody else who does weakens it, and
 * nobody ever loses all. A run claims once.
 */
import type { SportType, TerritoryClaim } from '@/api/modules/sport-run'
import { bookUnseen } from '../eggs/unseen-work'
import { defineFamily, type Database, type OpeningBooking, type RowOf } from '../family'
import { obstacle } from '../refusal'
import { sampleRuns } from '../samples/sport-runs'
import { dayAfter, mondayOf, startOfDay, startOfWeek } from '../time'
import { QUARTERS, type Quarter } from '../places/places'
import { groundOf, SQUARE_M2, type Ground } from './ground'
import { checkRun, metresOf, settleRun, wayOf, type Point, type SportRun } from './runs'
import { hasCome } from '../members/sample-members'
import { distance } from '../places/distance'

export const RULE = {
  points_per_m2: 0.001,
  max_area_m2_per_run: 50_000,
  max_points_per_run: 50,
  max_points_per_week: 200,
  daily_points_cap_shared: 60,
  weaken_ratio: 0.7,
}
const EGGS_A_KM = 2
/** Ground that lies farther from all quarters belongs to none, and can't be held. */
const REACH_M = 5000

export interface Claim extends RowOf<typeof TABLES, 'ground_claim'> {
  /** Empty where the run enclosed nothing. */
  zone_key: string
}

/** "12.21–12.27" */
export function weekOf(time: number): string {
  const monday = mondayOf(time)
  return [monday, dayAfter(monday, 6)].map((day) => day.slice(5).replace('-', '.')).join('–')
}

const nearestQuarter = (point: Point): Quarter | undefined =>
  QUARTERS.map((quarter) => ({ quarter, metres: distance(quarter, point) }))
    .filter(({ metres }) => metres <= REACH_M)
    .sort((one, other) => one.metres - other.metres)[0]?.quarter

/** Ground that lies far from all quarters has a middle, but nobody wins it. */
function wonBy(way: Point[][]): { middle?: Point; ground?: Ground; quarter?: Quarter } {
  const ground = groundOf(way, RULE.max_area_m2_per_run)
  const quarter = ground && nearestQuarter(ground.middle)
  return { middle: ground?.middle, ...(quarter && { ground, quarter }) }
}

/** What is left of the limits of a day and a week goes to the ground first. */
function eggsFor(area: number, metres: number, { week, today } = { week: 0, today: 0 }) {
  const limit = Math.max(0, RULE.daily_points_cap_shared - today)
  const ground = Math.min(Math.floor(area * RULE.points_per_m2), RULE.max_points_per_run, RULE.max_points_per_week - week, limit)
  return { area_eggs: ground, distance_eggs: Math.min(Math.floor((metres / 1000) * EGGS_A_KM), limit - ground) }
}

const rowOf = (
  run: Pick<SportRun, 'id' | 'member_id' | 'distance_m'>,
  { middle, ground, quarter }: ReturnType<typeof wonBy>,
  now: number,
) => ({
  run_id: run.id,
  member_id: run.member_id,
  distance_m: run.distance_m,
  created_at: now,
  zone_key: quarter?.zone_key ?? '',
  area_m2: (ground?.squares.length ?? 0) * SQUARE_M2,
  outline: ground?.outline ?? [],
  ...(middle ?? { latitude: 0, longitude: 0 }),
})

export const sumOf = (db: Database, memberId: number, since: number, sum = 'area_eggs + distance_eggs') =>
  db.value<number>(`SELECT COALESCE(SUM(${sum}), 0) FROM ground_claim WHERE member_id = :memberId AND created_at >= :since`, {
    memberId,
    since,
  })!

const claimById = (db: Database, runId: number) => db.one<Claim>('SELECT * FROM ground_claim WHERE run_id = :runId', { runId })

/** What a member holds, the newest first. */
export const holdings = (db: Database, memberId: number): Claim[] =>
  db.all<Claim>("SELECT * FROM ground_claim WHERE member_id = :memberId AND zone_key <> '' AND is_renewed = 0 ORDER BY created_at DESC", {
    memberId,
  })

/** Where two of the member's own lie on each other, the ground counts once. */
export const areaOf = (db: Database, memberId: number, zoneKey = ''): number =>
  SQUARE_M2 *
  db.value<number>(
    `SELECT COUNT(*) FROM (SELECT DISTINCT x, y FROM ground_square s JOIN ground_claim c ON c.run_id = s.run_id
      WHERE c.member_id = :memberId AND c.is_renewed = 0 AND (:zoneKey = '' OR c.zone_key = :zoneKey))`,
    { memberId, zoneKey },
  )!

/** Asked again, it answers the same. Of a ride that is none the page says why; the run itself is kept. */
export function claimGround(db: Database, run: SportRun, sport: SportType, now: number): TerritoryClaim {
  return db.transaction(() => {
    const formerClaim = claimById(db, run.id)
    const message = formerClaim ? '' : obstacle(() => checkRun(run, sport))
    return message ? { ...NOTHING, run_id: run.id, week_no: weekOf(now), message } : answerFor(formerClaim ?? newClaim(db, run, sport, now))
  })
}
const NOTHING = { ok: false, polygon_id: 0, zone_key: '', area_m2: 0, points: 0, area_points: 0, distance_points: 0, weakened: 0 }

function newClaim(db: Database, run: SportRun, sport: SportType, now: number): Claim {
  const { member_id: memberId, id: runId } = run
  const won = wonBy(run.way)
  const week = startOfWeek(now)
  const soFar = { week: sumOf(db, memberId, week, 'area_eggs'), today: sumOf(db, memberId, startOfDay(now)) }
  db.insert('ground_claim', rowOf(run, won, now))
  for (const [x, y] of won.ground?.squares ?? []) db.insert('ground_square', { x, y, run_id: runId })

  const weakened = takeOver(db, runId, memberId, week)
  const eggs = eggsFor(newSquares(db, runId, memberId, week) * SQUARE_M2, run.distance_m, soFar)
  db.run('UPDATE ground_claim SET area_eggs = :area_eggs, distance_eggs = :distance_eggs, weakened = :weakened WHERE run_id = :runId', {
    runId,
    weakened,
    ...eggs,
  })
  const amount = eggs.area_eggs + eggs.distance_eggs
  const source = `ground:${runId}`
  if (amount) bookUnseen(db, { memberId, amount, kind: 'activity', title: titleOf(won.quarter?.name), source }, now)
  settleRun(db, runId, sport)
  return claimById(db, runId)!
}

/** So much of an earlier piece a new round must cover to stand for it: phones never draw the same round twice. */
const RENEWS = 0.75

/**
 * What others hold there grows weaker, by the same rival once a week; and what the member held by an earlier run is now held by
 * this one. Returns how many others.
 */
function takeOver(db: Database, runId: number, memberId: number, week: number): number {
  const touched = db.all<Claim & { squares: number; was_taken: number }>(
    `SELECT c.*, COUNT(*) AS squares, EXISTS (
        SELECT 1 FROM ground_claim before CROSS JOIN ground_square b ON b.run_id = before.run_id
          CROSS JOIN ground_square held ON held.x = b.x AND held.y = b.y AND held.run_id = c.run_id
        WHERE before.member_id = :memberId AND before.run_id <> :runId AND before.created_at >= MAX(c.created_at, :week)) AS was_taken
      FROM ground_square mine JOIN ground_square s ON s.x = mine.x AND s.y = mine.y
      JOIN ground_claim c ON c.run_id = s.run_id
    WHERE mine.run_id = :runId AND c.run_id <> :runId AND c.is_renewed = 0 GROUP BY c.run_id`,
    { runId, memberId, week },
  )
  const change = (claim: Claim, field: 'strength' | 'is_renewed', value: number) =>
    db.run(`UPDATE ground_claim SET ${field} = :value WHERE run_id = :runId`, { runId: claim.run_id, value })
  const others = touched.filter(({ member_id, was_taken }) => member_id !== memberId && !was_taken)
  for (const claim of others) change(claim, 'strength', Math.round(claim.strength * RULE.weaken_ratio))
  for (const claim of touched)
    if (claim.member_id === memberId && claim.squares * SQUARE_M2 >= RENEWS * claim.area_m2) change(claim, 'is_renewed', 1)
  return others.length
}

/** The same ground pays once a week, however the rounds lie. */
const newSquares = (db: Database, runId: number, memberId: number, week: number) =>
  db.value<number>(
    `SELECT COUNT(*) FROM ground_square mine WHERE run_id = :runId AND NOT EXISTS (
      SELECT 1 FROM ground_square s JOIN ground_claim c ON c.run_id = s.run_id
      WHERE s.x = mine.x AND s.y = mine.y AND s.run_id <> :runId AND c.member_id = :memberId AND c.created_at >= :week)`,
    { runId, memberId, week },
  )!

const titleOf = (quarter?: string) => (quarter ? `在${quarter}圈地` : '运动里程')

function answerFor(claim: Claim): TerritoryClaim {
  const { run_id, zone_key, latitude, area_m2, area_eggs, distance_eggs, weakened, created_at } = claim
  // The distance would have brought some.
  const isFull = !(area_eggs + distance_eggs) && eggsFor(0, claim.distance_m).distance_eggs > 0
  return {
    ok: true,
    run_id,
    polygon_id: zone_key ? run_id : 0,
    zone_key,
    area_m2,
    area_points: area_eggs,
    points: area_eggs + distance_eggs,
    distance_points: distance_eggs,
    weakened,
    week_no: weekOf(created_at),
    message: isFull
      ? '今天的运动金蛋已经领满'
      : zone_key
        ? '圈地成功'
        : latitude
          ? '附近还没有开放的街区，这次只算里程'
          : '没有围成一块地，这次只算里程',
  }
}

/** `is_renewed`: the member went round it again, and holds it by that run. */
const TABLES = `
  CREATE TABLE ground_claim (
    run_id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, zone_key TEXT NOT NULL, area_m2 INTEGER NOT NULL, outline TEXT NOT NULL,
    latitude REAL NOT NULL, longitude REAL NOT NULL, distance_m INTEGER NOT NULL, strength INTEGER NOT NULL DEFAULT 100,
    area_eggs INTEGER NOT NULL DEFAULT 0, distance_eggs INTEGER NOT NULL DEFAULT 0, weakened INTEGER NOT NULL DEFAULT 0,
    is_renewed INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
  CREATE INDEX ground_claim_member ON ground_claim (member_id, created_at);
  CREATE INDEX ground_claim_zone ON ground_claim (zone_key, created_at);
  CREATE TABLE ground_square (x INTEGER NOT NULL, y INTEGER NOT NULL, run_id INTEGER NOT NULL, PRIMARY KEY (x, y, run_id));
  CREATE INDEX ground_square_run ON ground_square (run_id);
`

/** Where sample members run, and whose ground lies on whose, never changes, and takes long to work out. */
let sampleGround: { won: ReturnType<typeof wonBy>; distance_m: number; touching: number[] }[] | undefined
function groundOfSamples() {
  if (sampleGround) return sampleGround
  const runs = sampleRuns(0).map(({ points }) => {
    const way = wayOf(points)
    const won = wonBy(way)
    return { won, distance_m: metresOf(way), squares: new Set(won.ground?.squares.map(String)) }
  })
  return (sampleGround = runs.map(({ won, distance_m, squares }, at) => ({
    won,
    distance_m,
    touching: runs.flatMap((other, index) => (index !== at && [...other.squares].some((square) => squares.has(square)) ? [index] : [])),
  })))
}

/** What the sample members had won by their runs. */
function sampleClaims(now: number) {
  const ground = groundOfSamples()
  const rows = sampleRuns(now).map((run, at) => {
    const { won, distance_m } = ground[at]!
    const row = rowOf({ ...run, distance_m }, won, run.ended_at)
    return { ...row, ...eggsFor(row.area_m2, row.distance_m) }
  })
  return rows.map((row, at) => {
    const { won, touching } = ground[at]!
    const isLater = (other: typeof row) => other.created_at > row.created_at
    const near = touching.map((index) => rows[index]!)
    const ownGround = near.filter(({ member_id }) => member_id === row.member_id)
    const others = near.filter(({ member_id }) => member_id !== row.member_id)
    const later = others.filter(isLater).length
    const fate = { strength: Math.round(100 * RULE.weaken_ratio ** later), weakened: others.length - later }
    return { row: { ...row, ...fate, is_renewed: ownGround.some(isLater) }, squares: won.ground?.squares ?? [] }
  })
}

const sampleBookings = (now: number): OpeningBooking[] =>
  sampleClaims(now).map(({ row: { run_id, member_id, zone_key, area_eggs, distance_eggs, created_at } }) => ({
    member_id,
    amount: area_eggs + distance_eggs,
    kind: 'activity',
    source: `ground:${run_id}`,
    created_at,
    title: titleOf(QUARTERS.find((quarter) => quarter.zone_key === zone_key)?.name),
  }))

export default defineFamily({
  tables: TABLES,
  personal: {
    ground_claim(db, memberId) {
      db.run('DELETE FROM ground_square WHERE run_id IN (SELECT run_id FROM ground_claim WHERE member_id = :memberId)', { memberId })
      db.run('DELETE FROM ground_claim WHERE member_id = :memberId', { memberId })
    },
  },
  renews: { ground_claim: hasCome() },
  firstData: (now) => {
    const claims = sampleClaims(now)
    return {
      ground_claim: claims.map(({ row }) => row),
      ground_square: claims.flatMap(({ row, squares }) => squares.map(([x, y]) => ({ x, y, run_id: row.run_id }))),
    }
  },
  openingEggs: sampleBookings,
})
