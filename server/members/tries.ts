/**
 * Wrong passwords are counted: five, then a pause. Checks of one password take turns, since hashing takes time: otherwise
 * many guesses sent at once would all be looked at before the first is counted.
 */
import { REFUSED } from '@/api/codes'
import { isMobile } from '@/utils/phone'
import { defineFamily, refuse, type Call, type Database } from '../family'
import { DAY, dayText, startOfDay } from '../time'

const MOST = 5
/** From all addresses together, for what anybody may try. */
const MOST_OF_ALL = 20
export const PAUSE = 15 * 60_000
/** Phone numbers that nobody was found by: enough for a busy counter. */
const MOST_NUMBERS = 30
const MOST_NUMBERS_A_DAY = 200

const turns = new Map<string, Promise<unknown>>()

function inTurn<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  const turn = (turns.get(name) ?? Promise.resolve()).then(work)
  const settled = turn.catch(() => {}).then(() => void (turns.get(name) === settled && turns.delete(name)))
  turns.set(name, settled)
  return turn
}

/** How often in a row it went wrong. A pause forgets it. */
export function wrongTries(db: Database, subject: string, now: number): number {
  db.run('DELETE FROM wrong_try WHERE last_at <= :since', { since: now - PAUSE })
  return db.value<number>('SELECT tries FROM wrong_try WHERE subject = :subject', { subject }) ?? 0
}

export function noteTry(db: Database, subject: string, passed: boolean, now: number): void {
  if (passed) db.run('DELETE FROM wrong_try WHERE subject = :subject', { subject })
  else db.run('INSERT OR REPLACE INTO wrong_try VALUES (:subject, :tries, :now)', { subject, tries: wrongTries(db, subject, now) + 1, now })
}

type Asker = Pick<Call, 'db' | 'memberId' | 'now'>

/** Each counts once, however often a page asks again by itself. */
const triedLately = (db: Database, subject: string, now: number) =>
  db.value<number>('SELECT COUNT(*) FROM wrong_try WHERE subject GLOB :own AND last_at > :since', {
    own: `${subject}*`,
    since: now - PAUSE,
  })!

/**
 * For answers that tell whether somebody has this phone number: whoever could try one after the other would learn which belong to
 * members, and the digits that lists hide.
 */
export function noteNumber({ db, memberId, now }: Asker, phone: string, isFound: boolean): void {
  if (!isMobile(phone)) return
  const subject = `number:${memberId}:`
  if (triedLately(db, subject, now) >= MOST_NUMBERS) refuse(REFUSED.overLimit, '找不到的手机号太多了，过 15 分钟再试')
  const today = `numbers:${memberId}:${dayText(now)}`
  if (wrongTries(db, today, now) >= MOST_NUMBERS_A_DAY) refuse(REFUSED.overLimit, '今天找不到的手机号太多了，明天再试')
  if (isFound) return
  if (!wrongTries(db, subject + phone, now))
    // Kept until the day is over.
    db.run('INSERT INTO wrong_try VALUES (:today, 1, :end) ON CONFLICT (subject) DO UPDATE SET tries = tries + 1', {
      today,
      end: startOfDay(now) + DAY,
    })
  noteTry(db, subject + phone, false, now)
}

/** The same for an address that somebody wants as theirs: that it is free tells as much as that it is taken. */
export function noteAddress({ db, memberId, now }: Asker, email: string): void {
  const subject = `email:${memberId}:`
  if (triedLately(db, subject, now) >= MOST) refuse(REFUSED.overLimit, '邮箱换得太频繁了，过 15 分钟再试')
  noteTry(db, subject + email, false, now)
}

/**
 * "locked" while the pause lasts, else whether `check` was passed. Where anybody may try, `ip` is theirs: a stranger elsewhere
 * locks nobody out.
 */
export function tryPassword(
  db: Database,
  subject: string,
  check: () => Promise<boolean>,
  now: number,
  ip = '',
): Promise<boolean | 'locked'> {
  const here = ip ? `${subject}:${ip}` : subject
  return inTurn(subject, async () => {
    if (wrongTries(db, here, now) >= MOST || wrongTries(db, subject, now) >= MOST_OF_ALL) return 'locked'
    const passed = await check()
    for (const counted of new Set([here, subject])) noteTry(db, counted, passed, now)
    return passed
  })
}

export default defineFamily({
  tables: 'CREATE TABLE wrong_try (subject TEXT PRIMARY KEY, tries INTEGER NOT NULL, last_at INTEGER NOT NULL)',
})
