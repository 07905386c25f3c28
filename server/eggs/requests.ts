/** What is asked for twice because its answer got lost on the way is done once, and answered again. */
import { defineFamily, type Call } from '../family'
import { paymentStands } from './payments'
import { tellAgain } from './reward-news'
import { DAY } from '../time'

type Asked = Pick<Call, 'db' | 'memberId' | 'input' | 'now' | 'address'>

/**
 * Where what was done has been undone since, its answer no longer `stands`, and whoever asks again wants it anew: so it is with a
 * payment that came too late for its order.
 */
export function answerOnce<Answer extends object>(
  { db, memberId, input, now, address }: Asked,
  work: () => Answer,
  stands: (answer: Answer) => boolean = (answer) => paymentStands(db, answer, now),
): Answer {
  const sent = input.text('idempotency_key', '', 200) || input.text('request_id', '', 200)
  // A key belongs to what it was sent with: the answer of one game is none for another.
  const request = { memberId, key: sent && `${address} ${sent}` }
  const formerAnswer =
    request.key &&
    db.one<{ answer: string; created_at: number }>(
      'SELECT answer, created_at FROM answered_request WHERE member_id = :memberId AND request_key = :key',
      request,
    )
  const answer = formerAnswer && (JSON.parse(formerAnswer.answer) as Answer)
  if (answer && stands(answer)) {
    tellAgain(db, memberId, formerAnswer.created_at)
    // This answer may get lost as well.
    db.run('UPDATE answered_request SET created_at = :now WHERE member_id = :memberId AND request_key = :key', { ...request, now })
    return answer
  }
  return db.transaction(() => {
    if (formerAnswer) db.run('DELETE FROM answered_request WHERE member_id = :memberId AND request_key = :key', request)
    const answer = work()
    if (request.key) db.insert('answered_request', { member_id: memberId, request_key: request.key, answer, created_at: now })
    return answer
  })
}

export default defineFamily({
  tables: `
    CREATE TABLE answered_request (
      member_id INTEGER NOT NULL, request_key TEXT NOT NULL, answer TEXT NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, request_key));
  `,
  personal: { answered_request: 'delete' },
  passTime(db, now) {
    // Answers name people and places. Nobody asks again after a day.
    db.run('DELETE FROM answered_request WHERE created_at < :since', { since: now - DAY })
  },
})
