/**
 * Two members compare a year: whoever is ahead in more of its five figures wins. Once the year is over, a pair settles it one time,
 * whichever of them begins, and both see the same result.
 */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import type { AnnualPk, AnnualPkHistory, PkItem, PkResult, TitleDimension } from '@/api/modules/footprint'
import { areFriends } from '../friends/follows'
import { book, hadReward } from '../eggs/ledger'
import { tellReward } from '../eggs/reward-news'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { memberById } from '../members/members'
import { dayText, momentOf } from '../time'
import { annualReport } from './annual-report'
import { hasBlocked } from '../friends/blocks'

const REWARD = 200
/** Wins that pay in a calendar year, whichever years were compared. */
const PAID_WINS = 3
/**
 * Looked up at the moment of a win, so becoming a VIP during the year opens three more paid wins.
 */
const PAID_WINS_VIP = 6
const MOST_SHOWN = 50

/**
 * The row type is derived from the text of TABLES, so a column added there also has to be filled
 * where `settle` builds its row.
 */
type Settled = RowOf<typeof TABLES, 'annual_pk'>
/** `created_at` is 0 until it is settled. */
type Match = Omit<Settled, 'id'>
/**
 * `one` always belongs to the member with the lower id, whoever asked. Only `compareYears` turns
 * this into mine and theirs.
 */
interface Figure extends Pick<TitleDimension, 'key' | 'label'> {
  one: number
  other: number
}

const resultOf = (mine: number, theirs: number): PkResult => (mine > theirs ? 'win' : mine < theirs ? 'lose' : 'tie')
const yearOf = (now: number) => dayText(now).slice(0, 4)
const startOfYear = (now: number) => momentOf(`${yearOf(now)}-01-01`)

/** Longer than any id, and not to be guessed. */
const newNumber = () => randomInt(100_000_000, 1_000_000_000)
/** Whose number this is. */
const playerBy = (db: Database, number: number) =>
  db.value<number>('SELECT member_id FROM annual_pk_player WHERE number = :number', { number })

/** Pays the winner, or says why not. */
function payWin(db: Database, winner: number, { one_id, other_id }: Pick<Settled, 'one_id' | 'other_id'>, now: number) {
  // Goes by when the pair settled, not by the year compared: a pair paid in 2027 for 2026 gets
  // nothing more in 2027 for settling 2025.
  const wasPaid = db.has(
    'SELECT 1 FROM annual_pk WHERE one_id = :one_id AND other_id = :other_id AND reward > 0 AND created_at >= :since',
    { one_id, other_id, since: startOfYear(now) },
  )
  if (wasPaid) return { reward: 0, reward_note: '同一对好友一年只发一次金蛋' }
  const wins = memberById(db, winner).vip_ends_at > now ? PAID_WINS_VIP : PAID_WINS
  // Each paid win takes a numbered slot, such as annual-pk:900:2027:1, and the first one without a
  // reward is used. The ledger thus keeps the count itself, and the numbering starts afresh each
  // calendar year.
  const free = Array.from({ length: wins }, (_, index) => `annual-pk:${winner}:${yearOf(now)}:${index + 1}`).find(
    (source) => !hadReward(db, winner, source),
  )
  if (!free) return { reward: 0, reward_note: '今年得金蛋的胜场已满' }
  // Booking under the free source is what uses up the slot, so the next win finds the following
  // one.
  book(db, { memberId: winner, amount: REWARD, kind: 'activity', title: '足迹年报 PK 获胜', source: free, bound: true }, now)
  return { reward: REWARD, reward_note: '' }
}

/**
 * Nothing when one of the two has no report for the year. Strangers need the number that a member has given them: ids stand
 * everywhere, and a year tells where somebody has been.
 */
function settle(db: Database, memberId: number, friend: number, year: number, now: number): Match | undefined {
  // The input may be a number passed on or a plain member id. Numbers are tried first, and whether
  // one matched decides below which permission is needed.
  const invitedBy = playerBy(db, friend)
  const friendId = invitedBy ?? friend
  // Checked after the number is resolved, so one's own id and one's own number are both caught.
  // The pair would otherwise break the table's rule that one_id is less than other_id.
  if (friendId === memberId) refuse(REFUSED.badRequest, '这是你自己的 ID，填好友的那一串')
  // Sorting the ids gives both directions the same key: 901 challenging 900 and 900 challenging
  // 901 both look for (900, 901).
  const pair = { one_id: Math.min(memberId, friendId), other_id: Math.max(memberId, friendId), year }
  // Looking for a former result, paying and storing belong together: a payment must not stand
  // without the row that stops the next one.
  return db.transaction(() => {
    const formerResult = db.one<Settled>('SELECT * FROM annual_pk WHERE one_id = :one_id AND other_id = :other_id AND year = :year', pair)
    // Looked at again, it brings nothing new.
    if (formerResult?.reward) return { ...formerResult, reward: 0, reward_note: `赢得的 ${formerResult.reward} 金蛋已经给过了` }
    // Covers draws and wins that were not paid. They keep the note they were stored with, and a
    // later free slot does not pay them after all.
    if (formerResult) return formerResult
    // With a number it is enough that its owner has not blocked the asker; with an id both have to
    // be friends. Either failure gives the same answer, so it does not reveal a block.
    if (!(invitedBy ? !hasBlocked(db, friendId, memberId) : areFriends(db, memberId, friendId)))
      refuse(REFUSED.notThere, '没有找到这位好友，请 TA 把「好友 PK」里的那串数字发给你')
    const [one, other] = [pair.one_id, pair.other_id].map((id) => annualReport(db, id, year, now))
    if (!one || !other) return undefined

    // Matching by index works because both reports list their figures in the same fixed order.
    const figures = one.data.dims.map(({ key, label, value }, index): Figure => ({
      key,
      label,
      one: value,
      other: other.data.dims[index]!.value,
    }))
    // Equal figures count for neither side: 3 lights against 0 and four equal figures make 1 to 0.
    const [one_wins, other_wins] = [figures.filter((each) => each.one > each.other), figures.filter((each) => each.one < each.other)].map(
      ({ length }) => length,
    ) as [number, number]
    const titles = { one_title: one.title_name, other_title: other.title_name }
    // The figures are stored as text with the titles, so a settled result no longer depends on
    // what the reports say later.
    const match = { ...pair, ...titles, one_wins, other_wins, figures: JSON.stringify(figures), reward: 0, reward_note: '', created_at: 0 }
    // Whoever is behind can still catch up.
    if (year >= Number(yearOf(now))) return match

    // 0 stands for a draw, which is stored like any other result but pays nobody.
    const winner = one_wins === other_wins ? 0 : one_wins > other_wins ? pair.one_id : pair.other_id
    const paid = winner ? payWin(db, winner, pair, now) : { reward: 0, reward_note: '' }
    // The page of whoever asked says it itself.
    if (paid.reward && winner !== memberId) tellReward(db, winner, '足迹年报 PK 获胜', REWARD)
    // `paid` comes after `match` so that it replaces the zero reward and the empty note.
    const settled = { ...match, ...paid, created_at: now }
    db.insert('annual_pk', settled)
    return settled
  })
}

/**
 * Turns the neutral row into the view of whoever asks. For 901 in the pair (900, 901), a stored 1
 * to 0 becomes win 0, lose 1, and so a loss.
 */
export function compareYears(db: Database, memberId: number, friendId: number, year: number, now: number): AnnualPk | undefined {
  const settled = settle(db, memberId, friendId, year, now)
  if (!settled) return undefined
  const isOne = settled.one_id === memberId
  const [win, lose] = isOne ? [settled.one_wins, settled.other_wins] : [settled.other_wins, settled.one_wins]
  const [my_title, their_title] = isOne ? [settled.one_title, settled.other_title] : [settled.other_title, settled.one_title]
  const result = resultOf(win, lose)
  // The row holds the winner's reward, so the loser gets 0 and an empty note instead. A draw never
  // reports `already`, even when it is stored.
  return {
    items: (JSON.parse(settled.figures) as Figure[]).map(({ key, label, one, other }): PkItem => {
      const [mine, theirs] = isOne ? [one, other] : [other, one]
      return { key, label, result: resultOf(mine, theirs), mine, theirs }
    }),
    result,
    my_title,
    their_title,
    win,
    lose,
    reward: result === 'win' ? settled.reward : 0,
    reward_note: result === 'win' ? settled.reward_note : '',
    already: result !== 'tie' && settled.created_at > 0,
  }
}

/** What was settled this year, and the number by which friends challenge this member. */
export function pkHistory(db: Database, memberId: number, now: number): AnnualPkHistory {
  // The first look at the history gives the member a number. Later looks draw one too, but
  // COALESCE keeps the existing number, so what a friend was told stays valid.
  const my_user_id = db.value<number>(
    `INSERT INTO annual_pk_player VALUES (:memberId, :number)
    ON CONFLICT (member_id) DO UPDATE SET number = COALESCE(number, excluded.number) RETURNING number`,
    { memberId, number: newNumber() },
  )!
  // The member may stand on either side of a pair, so the second half swaps the columns. No row
  // appears twice, because one_id and other_id always differ.
  const played = `(SELECT id, other_id AS peer_id, one_wins AS my_score, other_wins AS peer_score, created_at FROM annual_pk WHERE one_id = :memberId
    UNION ALL SELECT id, one_id, other_wins, one_wins, created_at FROM annual_pk WHERE other_id = :memberId)`
  const values = { memberId, since: startOfYear(now) }
  const rows = db.all<{ peer_name: string; my_score: number; peer_score: number }>(
    `SELECT m.nickname AS peer_name, my_score, peer_score FROM ${played} p JOIN member m ON m.id = peer_id
    WHERE p.created_at >= :since ORDER BY p.id DESC LIMIT ${MOST_SHOWN}`,
    values,
  )
  // A comparison gives 1 or 0 in SQLite, so the sums count wins and losses; over no rows SUM is
  // NULL, hence COALESCE. The totals cover the whole year, not just the rows shown.
  const { win, lose, total } = db.one<Record<'win' | 'lose' | 'total', number>>(
    `SELECT COALESCE(SUM(my_score > peer_score), 0) AS win, COALESCE(SUM(my_score < peer_score), 0) AS lose, COUNT(*) AS total
    FROM ${played} WHERE created_at >= :since`,
    values,
  )!
  return { items: rows.map((row) => ({ ...row, result: resultOf(row.my_score, row.peer_score) })), win, lose, total, my_user_id }
}

/**
 * Searches by one_id can use the index behind the UNIQUE rule, which begins with that column;
 * other_id needs the index of its own.
 */
const TABLES = `
  CREATE TABLE annual_pk (
    id INTEGER PRIMARY KEY, one_id INTEGER NOT NULL, other_id INTEGER NOT NULL, year INTEGER NOT NULL, one_title TEXT NOT NULL,
    other_title TEXT NOT NULL, one_wins INTEGER NOT NULL, other_wins INTEGER NOT NULL, figures TEXT NOT NULL, reward INTEGER NOT NULL,
    reward_note TEXT NOT NULL, created_at INTEGER NOT NULL, UNIQUE (one_id, other_id, year), CHECK (one_id < other_id));
  CREATE INDEX annual_pk_other ON annual_pk (other_id);
  CREATE TABLE annual_pk_player (member_id INTEGER PRIMARY KEY, number INTEGER UNIQUE);
`

export default defineFamily({
  tables: TABLES,
  personal: {
    // The friend's record too.
    annual_pk: 'keep',
    annual_pk_player: 'delete',
  },
})
