/**
 * Rewards that paid themselves, until the member has heard of them. The next answer to any call of theirs brings the news, and
 * the app shows it on whatever page they are.
 */
import { defineFamily, type Database, type RowOf } from '../family'
import { DAY } from '../time'
import { book, type Booking } from './ledger'

type News = RowOf<typeof TABLES, 'reward_news'>

export const tellReward = (db: Database, memberId: number, message: string, amount: number, coin: 'eggs' | 'ad' = 'eggs') =>
  void db.insert('reward_news', { member_id: memberId, message, amount, coin })

/** For what a member did: no page need say that it has brought something. */
export function bookReward(db: Database, booking: Booking, now: number): void {
  book(db, booking, now)
  tellReward(db, booking.memberId, booking.title, booking.amount)
}

/** Each of them once. */
export function takeRewardNews(db: Database, memberId: number, now: number): Pick<News, 'message' | 'amount' | 'coin'>[] {
  const news = db.all<News>('SELECT * FROM reward_news WHERE member_id = :memberId AND told_at = 0 ORDER BY id', { memberId })
  if (news.length) db.run('UPDATE reward_news SET told_at = :now WHERE member_id = :memberId AND told_at = 0', { now, memberId })
  return news.map(({ message, amount, coin }) => ({ message, amount, coin }))
}

/** An answer of that time got lost, and with it what it told. */
export const tellAgain = (db: Database, memberId: number, at: number) =>
  void db.run('UPDATE reward_news SET told_at = 0 WHERE member_id = :memberId AND told_at = :at', { memberId, at })

const TABLES = `
  CREATE TABLE reward_news (id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, message TEXT NOT NULL, amount INTEGER NOT NULL, coin TEXT NOT NULL,
    told_at INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX reward_news_member ON reward_news (member_id);
`

export default defineFamily({
  tables: TABLES,
  personal: { reward_news: 'delete' },
  passTime: (db, now) => void db.run('DELETE FROM reward_news WHERE told_at > 0 AND told_at < :since', { since: now - DAY }),
})
