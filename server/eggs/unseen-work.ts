/**
 * What no person has seen: work for brands that nobody runs, and a phone that says where it is. The clock accepts it, and an invented
 * one looks like any other. So it brings eggs that only buy things, no more of them than each brand has for a day, and no more than
 * a member gets in a day: what is beyond comes by itself on the next days.
 */
import { TENDED } from '../brands/left-alone'
import { defineFamily, type Database, type RowOf } from '../family'
import { allBefore } from '../members/former-logins'
import { notify } from '../messages/notifications'
import { DAY, dayText, startOfDay } from '../time'
import { book, IS_PAID_TRY, isTakenBack, SHOP_REWARD, takeBack, type Booking, type Kind } from './ledger'
import { tellReward } from './reward-news'

/** In eggs, for members who do its tasks and as much for creators. */
export const BRAND_DAY = 1000
/** In eggs, for one member, whatever they came for. The pages of creators name it, too. */
export const MEMBER_DAY = 300
type For = 'tasks' | 'creators'

/** Begins the source of what comes on a later day. */
const LATER = 'later:'

const leftFromBrand = (db: Database, brandId: number, purpose: For, now: number): number =>
  BRAND_DAY -
  (db.value<number>('SELECT eggs FROM unseen_day WHERE brand_id = :brandId AND purpose = :purpose AND day = :day', {
    brandId,
    purpose,
    day: dayText(now),
  }) ?? 0)

/**
 * In SQL, income that these limits leave out, by its source. Staff took a coupon or an order at the counter (`verify:`); a shop that
 * somebody runs accepted a receipt, paid for a task of its own or gave eggs at a code in its rooms (`scene-`). Rounds of games have
 * limits of their own, and other tries at one's luck (`draw:`) were paid for.
 */
const VOUCHED_FOR = `(source GLOB 'verify:*'
  OR (brand_id IN ${TENDED} AND (source GLOB 'receipt:*' OR source GLOB '${SHOP_REWARD}*' OR source GLOB 'scene-*'))
  OR (kind = 'game' AND source NOT GLOB '${LATER}*' AND (source NOT GLOB 'draw:*' OR ${IS_PAID_TRY})))`
/** In SQL: all of it went back, nothing is owed any more. Then others have its room. */
const HAS_GONE_BACK = 'EXISTS (SELECT 1 FROM egg_debt d WHERE d.source = ledger.source AND NOT d.owed)'
const UNSEEN = `FROM ledger WHERE member_id = :memberId AND bound <> 0 AND amount > 0
  AND kind IN ('activity', 'announcement', 'task', 'game') AND NOT ${VOUCHED_FOR} AND NOT ${HAS_GONE_BACK}`
/** Gifts that welcome a guest delay nothing in the week after them, but one phone can sit down at all tables of a city in a minute. */
const IS_GIFT = "source GLOB 'welcome-gift:*'"
/** What honours all that a member has done delays nothing on its day. */
const IS_HONOUR = "(source GLOB 'ladder:*' OR source GLOB 'relay:*')"
const MONTH = 30

/** With accounts that are closed by now: else the month would begin anew with each of them. A day and its eggs are one number. */
const FORMER = 'unseen-eggs'
const DAYS_PLACE = 1_000_000
const cameBefore = (db: Database, memberId: number, since: number): number =>
  allBefore(db, memberId, FORMER).reduce((sum, id) => sum + (Math.floor(id / DAYS_PLACE) * DAY >= since ? id % DAYS_PLACE : 0), 0)

/**
 * How much still fits into so many days. Sums that are promised to the egg, such as those for lighting up a place on the map, come
 * whole whatever else came, and count here.
 */
function leftIn(db: Database, memberId: number, days: number, now: number): number {
  const [since, isMonth] = [startOfDay(now) - (days - 1) * DAY, days === MONTH]
  const sql = `SELECT COALESCE(SUM(bound), 0) ${UNSEEN} AND created_at >= :since AND (:isMonth OR NOT ${IS_GIFT}) AND (:days > 1 OR NOT ${IS_HONOUR})`
  return days * MEMBER_DAY - db.value<number>(sql, { memberId, since, isMonth, days })! - (isMonth ? cameBefore(db, memberId, since) : 0)
}

/** For what can come in parts: a day on which more came leaves less to the next ones. */
const leftForParts = (db: Database, memberId: number, now: number): number =>
  Math.max(0, Math.min(...[1, 7, MONTH].map((days) => leftIn(db, memberId, days, now))))

const spend = (db: Database, brandId: number, purpose: For, eggs: number, now: number) =>
  db.run('INSERT INTO unseen_day VALUES (:brandId, :purpose, :day, :eggs) ON CONFLICT DO UPDATE SET eggs = eggs + excluded.eggs', {
    brandId,
    purpose,
    day: dayText(now),
    eggs,
  })

interface Task {
  brand_id: number
  reward: number
}
export const brandHasEggsFor = (db: Database, { brand_id, reward }: Task, now: number): boolean =>
  leftFromBrand(db, brand_id, 'tasks', now) >= Math.min(reward, BRAND_DAY)
/** Whether a member's work for a task can be accepted today; else it waits for tomorrow. */
export const hasEggsFor = (db: Database, task: Task, memberId: number, now: number): boolean =>
  brandHasEggsFor(db, task, now) && leftIn(db, memberId, 1, now) >= Math.min(task.reward, MEMBER_DAY)

/**
 * Takes the reward from what the brand has for today. It is booked when the member collects it. Belongs into the transaction that
 * accepts the work.
 */
export function takeForTask(db: Database, task: Task, memberId: number, now: number): boolean {
  if (!hasEggsFor(db, task, memberId, now)) return false
  spend(db, task.brand_id, 'tasks', task.reward, now)
  return true
}

interface Owed extends RowOf<typeof TABLES, 'unseen_work'> {
  kind: Kind
}

/**
 * What a creator gets in place of money, an egg for each fen, day by day as the brand and the member have room for it. Returns how
 * they are told.
 */
export function oweCreator(db: Database, work: Pick<Owed, 'source' | 'member_id' | 'brand_id' | 'title' | 'eggs'>, now: number): string {
  db.insert('unseen_work', { ...work, kind: 'announcement', rest: work.eggs, created_at: now })
  const today = Math.min(leftForParts(db, work.member_id, now), leftFromBrand(db, work.brand_id, 'creators', now))
  return `「${work.title}」得了 ${work.eggs} 枚金蛋，${work.eggs > today ? `每天最多到账 ${MEMBER_DAY} 枚，` : ''}只能用来兑换。`
}

const laterSource = (source: string, rest: number | '*') => `${LATER}${source}:${rest}`

/**
 * Books what somebody gets for a thing that only their phone has seen, and returns how much of it comes at once, which is what the
 * member is told. That is at least one egg: by it the book knows that this was paid. `least` is 0 where it knows otherwise.
 */
export function bookUnseen(db: Database, booking: Booking, now: number, least = 1): number {
  const { memberId: member_id, amount: eggs, kind, title, source, brandId: brand_id = 0 } = booking
  return db.transaction(() => {
    const amount = Math.max(least, Math.min(eggs, leftForParts(db, member_id, now)))
    if (amount) book(db, { ...booking, amount, bound: true }, now)
    if (amount === eggs) return amount
    const today = { member_id, since: startOfDay(now) }
    const isTold = db.has(
      "SELECT 1 FROM unseen_work WHERE member_id = :member_id AND kind <> 'announcement' AND created_at >= :since",
      today,
    )
    db.insert('unseen_work', { source, member_id, brand_id, kind, title, eggs, rest: eggs - amount, created_at: now })
    if (isTold) return amount
    const content = `参加活动得的金蛋每天最多到账 ${MEMBER_DAY} 枚，多出来的接下来几天自动到账，不用再领。`
    const notice = { title: '有些金蛋过几天到账', content, route: '/pages/user/integral', bizType: 'eggs_later' } as const
    notify(db, member_id, { ...notice, category: 'activity' }, now)
    return amount
  })
}

/** The same for what the app shows wherever the member is. */
export function bookUnseenReward(db: Database, booking: Booking, now: number, least = 1): number {
  const came = bookUnseen(db, booking, now, least)
  if (came) tellReward(db, booking.memberId, booking.title, came)
  return came
}

/** Its reason is gone: nothing more comes, and what came goes back. Once: what was earned anew since begins with the same name. */
export function takeBackUnseen(db: Database, source: string, title: string, now: number, givenSource = ''): void {
  if (isTakenBack(db, source)) return
  takeBack(db, source, title, now, givenSource)
  if (!db.run('UPDATE unseen_work SET rest = 0 WHERE source = :source', { source }).changes) return
  const came = 'SELECT source FROM ledger WHERE source GLOB :later AND amount > 0'
  for (const part of db.all<{ source: string }>(came, { later: laterSource(source, '*') })) takeBack(db, part.source, title, now)
}

/** How much an accepted work brings in all, and what of it is still to come. */
export const owedFor = (db: Database, source: string) =>
  db.one<Pick<Owed, 'eggs' | 'rest'>>('SELECT eggs, rest FROM unseen_work WHERE source = :source', { source })

/**
 * What was too much for one day. Runs after the tasks that wait for today's eggs, as those are paid whole or not at all; and the small
 * sums come before those for a creator's work. Else either could wait for weeks.
 */
export function payRests(db: Database, now: number): void {
  const day = dayText(now)
  const waiting = db.all<{ member_id: number }>('SELECT DISTINCT member_id FROM unseen_work WHERE rest > 0 AND tried <> :day', { day })
  for (const { member_id } of waiting)
    db.transaction(() => {
      payRestsOf(db, member_id, now)
      // Room only shrinks until midnight.
      db.run('UPDATE unseen_work SET tried = :day WHERE member_id = :member_id AND rest > 0', { member_id, day })
    })
}

function payRestsOf(db: Database, memberId: number, now: number): void {
  let room = leftForParts(db, memberId, now)
  const works = room
    ? db.all<Owed>("SELECT * FROM unseen_work WHERE member_id = :memberId AND rest > 0 ORDER BY kind = 'announcement', id", { memberId })
    : []
  for (const { id, brand_id: brandId, kind, title, source, rest } of works) {
    const isCreators = kind === 'announcement'
    const amount = Math.min(rest, room, isCreators ? leftFromBrand(db, brandId, 'creators', now) : rest)
    if (amount <= 0) continue
    room -= amount
    db.update('unseen_work', id, { rest: rest - amount })
    if (isCreators) spend(db, brandId, 'creators', amount, now)
    book(db, { memberId, amount, kind, title, source: laterSource(source, rest), brandId, bound: true }, now)
  }
}

// `unseen_work` holds all of which a part comes on later days: creators' work, which has the kind "announcement", and also prizes and
// check-ins.
const TABLES = `
  CREATE TABLE unseen_day (brand_id INTEGER NOT NULL, purpose TEXT NOT NULL, day TEXT NOT NULL, eggs INTEGER NOT NULL, PRIMARY KEY (brand_id, purpose, day));
  CREATE TABLE unseen_work (
    id INTEGER PRIMARY KEY, source TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL,
    kind TEXT NOT NULL DEFAULT 'announcement', title TEXT NOT NULL, eggs INTEGER NOT NULL, rest INTEGER NOT NULL CHECK (rest >= 0),
    tried TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX unseen_work_member ON unseen_work (member_id);
  CREATE INDEX unseen_work_rest ON unseen_work (id) WHERE rest > 0;
`

export default defineFamily({
  notices: { eggs_later: { tab: 'points' } },
  tables: TABLES,
  personal: { unseen_work: 'delete' },
  once: { [FORMER]: `SELECT created_at / ${DAY} * ${DAYS_PLACE} + SUM(bound) AS id ${UNSEEN} GROUP BY created_at / ${DAY}` },
})
