/** Tips: gold eggs that members gave each other, for a post or just so. */
import { defineFamily } from '../family'
import { hasCome } from '../members/sample-members'
import { SAMPLE_MEMBERS } from '../samples/members'
import { tipBookings, tipRows } from '../samples/tips'
import { renameBookings } from './ledger'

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
