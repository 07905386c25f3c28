/** Tips: gold eggs that members gave each other, for a post or just so. */
import { defineFamily, type Database } from '../family'
import { memberById } from '../members/members'
import { hasCome } from '../members/sample-members'
import { SAMPLE_MEMBERS } from '../samples/members'
import { tipRows } from '../samples/tips'
import { book, renameBookings } from './ledger'

interface Tip {
  member_id: number
  to_id: number
  amount: number
}

/** Both sides of a tip, as the book of gold eggs says them. A giver without a name stays without one there, too. */
const tipBookings = ({ id, member_id, to_id, amount }: Tip & { id: number }, nameOf: (id: number) => string, anonymous = false) =>
  [
    { memberId: member_id, amount: -amount, kind: 'tip', title: `打赏给${nameOf(to_id)}`, source: `tip:${id}` },
    { memberId: to_id, amount, kind: 'tip', title: anonymous ? '匿名打赏' : `${nameOf(member_id)}的打赏`, source: `tip:${id}:in` },
  ] as const

/** Returns the giver's balance. `postId` is 0 where it is for no post. */
export function giveTip(db: Database, tip: Tip, anonymous: boolean, postId: number, now: number): number {
  return db.transaction(() => {
    const id = db.insert('tip', { ...tip, anonymous, post_id: postId, created_at: now })
    const [givenEggs, got] = tipBookings({ id, ...tip }, (person) => memberById(db, person).nickname, anonymous)
    const balance = book(db, givenEggs, now)
    book(db, got, now)
    return balance
  })
}

export default defineFamily({
  gives: 'SELECT amount FROM tip WHERE member_id = :memberId AND created_at >= :since',
  tables: `
    CREATE TABLE tip (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, to_id INTEGER NOT NULL, amount INTEGER NOT NULL CHECK (amount > 0),
      anonymous INTEGER NOT NULL DEFAULT 0, post_id INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
    CREATE INDEX tip_time ON tip (created_at);
    CREATE INDEX tip_post ON tip (post_id, member_id);
  `,
  personal: {
    tip: (db, memberId) => {
      renameBookings(db, memberId, "'打赏给已注销用户'", "'tip:' || id FROM tip WHERE to_id = :memberId")
      renameBookings(db, memberId, "'已注销用户的打赏'", "'tip:' || id || ':in' FROM tip WHERE member_id = :memberId AND anonymous = 0")
    },
  },
  openingEggs: (now) =>
    tipRows(now).flatMap((tip) =>
      tipBookings(tip, (id) => SAMPLE_MEMBERS.find((member) => member.id === id)!.nickname).map(({ memberId, ...event }) => ({
        ...event,
        member_id: memberId,
        created_at: tip.created_at,
      })),
    ),
  renews: { tip: `${hasCome()} OR ${hasCome('to_id')}` },
  firstData: (now, _, begun) => ({ tip: tipRows(now, begun) }),
})
