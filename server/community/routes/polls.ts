/** Polls: the app asks, and each member answers once, while the poll runs. */
import { REFUSED } from '@/api/codes'
import type { communityApi, VoteRecord } from '@/api/modules/community'
import { page } from '../../messages/assistant-topic'
import { book, isBooked, hadReward } from '../../eggs/ledger'
import { SEEN, seenComment } from '../posts'
import { answers, defineFamily, listPage, refuse, type Call } from '../../family'
import { pollRows } from '../../samples/polls'
import { timeText } from '../../time'

const REWARD = 5

/**
 * One row of the query below: the post, its poll, the counts and the reader's own choice, read in
 * one go.
 */
interface Poll {
  id: number
  title: string
  note: string
  created_at: number
  ends_at: number
  votes: number
  comments: number
  /** The option that the reader `:me` chose, 0 before that. */
  mine: number
}

/** A poll is a post as well: comments lie under it. */
const POLLS = `
  SELECT p.id, p.title, p.created_at, q.note, q.ends_at, (SELECT COUNT(*) FROM poll_vote v WHERE v.post_id = p.id) AS votes,
    (SELECT COUNT(*) FROM comment x WHERE x.post_id = p.id AND ${seenComment('x')}) AS comments,
    COALESCE((SELECT option_id FROM poll_vote v WHERE v.post_id = p.id AND v.member_id = :me), 0) AS mine
  FROM post p JOIN poll q ON q.post_id = p.id WHERE ${SEEN}`

/**
 * Each text ends the WHERE of the list query, with filter and order in one. A poll that ends
 * exactly now already counts as ended, the same as in the status and when voting.
 */
const TABS: Record<string, string> = {
  hot: 'ends_at > :now ORDER BY votes DESC, id DESC',
  new: 'ends_at > :now ORDER BY created_at DESC, id DESC',
  joined: 'mine > 0 ORDER BY created_at DESC, id DESC',
  ended: 'ends_at <= :now ORDER BY ends_at DESC, id DESC',
}

/** "2 天 12:30", and nothing once it is over. */
function remainingText(ms: number): string {
  if (ms <= 0) return ''
  // Rounded up, so a running poll never shows 00:00: 90 seconds left give 00:02.
  const minutes = Math.ceil(ms / 60_000)
  // 3630 minutes are 2 days; 60 full hours modulo 24 leave 12, and 30 minutes remain, which gives
  // "2 天 12:30".
  const [days, hours] = [Math.floor(minutes / 1440), Math.floor(minutes / 60) % 24]
  return `${days ? `${days} 天 ` : ''}${[hours, minutes % 60].map((part) => String(part).padStart(2, '0')).join(':')}`
}

/**
 * The key of the reward in the ledger, such as vote:7:3 for member 3 on poll 7. Showing and paying
 * the reward both build it here, so they can't drift apart.
 */
const sourceOf = (postId: number, memberId: number) => `vote:${postId}:${memberId}`

/** The same person is paid once, whatever the account. */
function rewardFor({ db, visitorId }: Pick<Call, 'db' | 'visitorId'>, postId: number): number {
  // Without login nobody can be looked up, so the full reward is shown.
  if (!visitorId) return REWARD
  const source = sourceOf(postId, visitorId)
  // Once this member was paid for this poll, the 5 stays on show. It turns to 0 only when the
  // reward was had but not booked under this member's own key.
  return isBooked(db, source) || !hadReward(db, visitorId, source) ? REWARD : 0
}

/**
 * Turns a row into what the app shows, reading the options with their counts. Each percent is
 * rounded by itself, so three options with one vote each show 33 and add up to 99. Before the
 * first vote they are 0, which avoids dividing by zero.
 */
const record = (
  { db, visitorId, now }: Pick<Call, 'db' | 'visitorId' | 'now'>,
  { id, title, note, created_at, ends_at, votes, comments, mine }: Poll,
): VoteRecord => ({
  id,
  title,
  desc: note,
  description: note,
  created_at: timeText(created_at),
  status: Number(ends_at > now),
  remainTime: remainingText(ends_at - now),
  options: db
    .all<{ id: number; name: string; votes: number }>(
      'SELECT id, name, (SELECT COUNT(*) FROM poll_vote v WHERE v.option_id = o.id) AS votes FROM poll_option o WHERE post_id = :id ORDER BY id',
      { id },
    )
    .map((option) => ({ ...option, percent: votes ? Math.round((100 * option.votes) / votes) : 0, voted: option.id === mine })),
  total_votes: votes,
  comment_count: comments,
  my_option_id: mine,
  reward: rewardFor({ db, visitorId }, id),
})

/**
 * The query ends in its WHERE, so the id can simply be added. A visitor reads as member 0 and so
 * has no choice of their own.
 */
const pollOf = ({ db, input, visitorId }: Call): Poll =>
  db.one<Poll>(`${POLLS} AND p.id = :id`, { id: input.id(), me: visitorId ?? 0 }) ?? refuse(REFUSED.notThere, '这个投票已经不在了')

/** The same answer once more, whose first confirmation may have got lost, is no second vote. */
function vote(call: Call): VoteRecord {
  const { db, memberId, input, now } = call
  const optionId = input.id('option_id')
  // The check, the vote and the payment belong together: if booking fails, the vote isn't kept
  // either.
  return db.transaction(() => {
    const { id: post_id, ends_at, mine } = pollOf(call)
    // The same option skips all checks and goes straight to the result, even when the poll has
    // ended in the meantime.
    if (mine !== optionId) {
      // Asked before the end of the poll, so a member who has voted hears that, not that it is
      // over.
      if (mine) refuse(REFUSED.badRequest, '你已经投过票了')
      if (ends_at <= now) refuse(REFUSED.badRequest, '投票已经结束了')
      // The option id comes from the input, so it has to belong to this very poll; otherwise a
      // vote would count for an option of another.
      if (!db.has('SELECT 1 FROM poll_option WHERE id = :optionId AND post_id = :post_id', { optionId, post_id }))
        refuse(REFUSED.badRequest, '这个选项已经不在了')
      // The primary key over poll and member also keeps a second row out, should the check above
      // ever be passed.
      db.insert('poll_vote', { post_id, member_id: memberId, option_id: optionId })
      const source = sourceOf(post_id, memberId)
      // A vote without a reward still counts; only the booking is left out.
      if (!hadReward(db, memberId, source)) book(db, { memberId, amount: REWARD, kind: 'activity', title: '参与投票', source }, now)
    }
    // The poll is read again, since the row from above has neither the new vote in its count nor
    // the member's choice.
    return record(call, pollOf(call))
  })
}

export default defineFamily({
  tables: `
    CREATE TABLE poll (post_id INTEGER PRIMARY KEY, note TEXT NOT NULL, ends_at INTEGER NOT NULL);
    CREATE TABLE poll_option (id INTEGER PRIMARY KEY, post_id INTEGER NOT NULL, name TEXT NOT NULL);
    CREATE TABLE poll_vote (post_id INTEGER NOT NULL, member_id INTEGER NOT NULL, option_id INTEGER NOT NULL, PRIMARY KEY (post_id, member_id));
    CREATE INDEX poll_vote_option ON poll_vote (option_id);
  `,
  personal: { poll_vote: 'delete' },
  renews: { poll: 'ends_at > :now' },
  firstData: (now) => pollRows(now),
  topics: [
    {
      place: 620,
      asked: ['在哪里投票？', 'Where can I vote?'],
      named: /投票|投一票|\bvot(?:e|es|ing)\b|\bpolls?\b/,
      answer: [
        '“投票”里点一个答案就投好了，结果马上看得到。投过的都在“我投过的”里。',
        'Under "Polls", tap an answer and your vote is cast. The results are there at once, and yours stay under "Mine".',
      ],
      page: page('community/vote', '去投票', 'Polls'),
    },
  ],
  spoken: { '/votes': 'title desc description remainTime options.name', '/vote/': 'title desc description remainTime options.name' },
  routes: {
    'GET /votes': answers<typeof communityApi.getVotes>((call) => {
      const { db, input, visitorId, now } = call
      // The tab only selects one of the fixed texts; an unknown one gets the hot tab. The query is
      // wrapped so that filter and order can use its computed columns, such as votes and mine.
      const sql = `SELECT * FROM (${POLLS}) WHERE ${input.pick('tab', TABS) ?? TABS.hot}`
      return listPage(db, sql, { me: visitorId ?? 0, now }, input.page(), (poll: Poll) => record(call, poll))
    }),
    'GET /vote/:id': answers<typeof communityApi.getVoteDetail>((call) => record(call, pollOf(call))),
    'POST /vote/:id/submit': answers<typeof communityApi.submitVote>(vote),
  },
})
