/** How members become distributors. */
import { REFUSED } from '@/api/codes'
import type { distributionApi } from '@/api/modules/distribution'
import { isCallbackPhone } from '@/utils/phone'
import { answers, defineFamily, membersOnly, refuse, type Call, type Database, type RowOf } from '../../family'
import { samplePhone, SAMPLE_MEMBERS } from '../../samples/members'
import { SAMPLE_APPLICATIONS } from '../../samples/distribution'
import { notify } from '../../messages/notifications'
import { defineReview } from '../../shared/reviews'
import { DAY } from '../../time'
import { distributorOf, joinTeam } from '../distributors'

/** Nobody sits at the desk here. */
const ANSWER_TIME = 2 * 60_000

/**
 * Starts as "pending" and is decided once. A rejected one stays as it is, and applying again adds
 * another row.
 */
interface Application extends RowOf<typeof TABLES, 'distributor_application'> {
  state: 'pending' | 'approved' | 'rejected'
}

/**
 * The highest id is the newest application, and the one that counts; older rejected ones remain
 * below it.
 */
const latestOf = (db: Database, memberId: number) =>
  db.one<Application>('SELECT * FROM distributor_application WHERE member_id = :memberId ORDER BY id DESC', { memberId })

/**
 * Being a distributor goes before what any application says, so somebody who is one without ever
 * having applied is "approved" as well. Who is none and never applied gets an empty status.
 */
function standing({ db, memberId, now }: Pick<Call, 'db' | 'memberId' | 'now'>) {
  if (distributorOf(db, memberId, now)) return { status: 'approved', reject_reason: '' } as const
  const { state = '', answer = '' } = latestOf(db, memberId) ?? {}
  return { status: state, reject_reason: answer } as const
}

/** Whoever has applied already, or is one, hears how it stands. */
function apply(call: Call) {
  const { db, memberId, input, now } = call
  // Name, phone and WeChat have no default to fall back on, and blank ones are refused; the reason
  // may stay empty.
  const application = {
    real_name: input.text('real_name', undefined, 20),
    phone: input.text('phone', undefined, 11),
    wechat: input.text('wechat', undefined, 30),
    reason: input.text('reason', '', 200),
  }
  if (!isCallbackPhone(application.phone)) refuse(REFUSED.badRequest, '手机号不对，请核对一下')
  // The comparison in SQL minds upper and lower case, so "egg001" has to become "EGG001" to find
  // its member.
  const code = input.text('invite_code', '', 20).toUpperCase()
  return db.transaction(() => {
    // Looked up in the same transaction as the insert, so that a second tap finds the first
    // application and gets its standing back instead of adding a row. After a rejection, or with
    // no application yet, it goes on.
    const before = standing(call)
    if (before.status === 'pending' || before.status === 'approved') return before
    // Three outcomes: 0 when no code was given, undefined when no enabled member has it, otherwise
    // the inviter's id. The 0 is stored as above_id and later means that no team is joined.
    const inviter = code ? db.value<number>('SELECT id FROM member WHERE invite_code = :code AND disabled_at IS NULL', { code }) : 0
    if (inviter === undefined) refuse(REFUSED.badRequest, '没有这个邀请码，核对一下，或者不填')
    if (inviter === memberId) refuse(REFUSED.badRequest, '这是你自己的邀请码，填朋友的，或者不填')
    db.insert('distributor_application', {
      ...application,
      member_id: memberId,
      above_id: inviter,
      state: 'pending',
      due_at: now + ANSWER_TIME,
      created_at: now,
    })
    return standing(call)
  })
}

/**
 * Both the review and the passing of time end here. State, distributor row, team and message
 * change in one transaction, so nobody is approved without becoming a distributor. Callers must
 * pass a pending application, as the state isn't looked at again.
 */
function decide(db: Database, { id, member_id, above_id }: Application, approve: boolean, reason: string, now: number): void {
  db.transaction(() => {
    db.update('distributor_application', id, { state: approve ? 'approved' : 'rejected', answer: reason })
    const tell = (title: string, content: string, route: string) =>
      notify(db, member_id, { category: 'system', title, content, route, bizType: 'distribution', bizId: id }, now)
    // The message falls back on a general text when no reason was given, while the stored answer
    // stays empty.
    if (!approve) return tell('分销申请没有通过', reason || '可以改一改，再申请一次。', '/pages/distribution/apply')
    db.insert('distributor', { member_id, joined_at: now })
    if (above_id) joinTeam(db, member_id, above_id)
    tell('你是分销员了', '把链接发给朋友，他们买东西，你就有佣金。', '/pages/distribution/index')
  })
}

// Asking for "pending" in the query makes a second decision on the same application end in "not
// there", whichever way the first one went.
defineReview('distribution', (db, id, approve, reason, now) => {
  const application = db.one<Application>("SELECT * FROM distributor_application WHERE id = :id AND state = 'pending'", { id })
  decide(db, application ?? refuse(REFUSED.notThere, '没有这份等着审核的申请'), approve, reason, now)
})

const TABLES = `
  CREATE TABLE distributor_application (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, real_name TEXT NOT NULL, phone TEXT NOT NULL, wechat TEXT NOT NULL,
    reason TEXT NOT NULL, above_id INTEGER NOT NULL, state TEXT NOT NULL, answer TEXT NOT NULL DEFAULT '', due_at INTEGER NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX distributor_application_member ON distributor_application (member_id);
  CREATE INDEX distributor_application_due ON distributor_application (due_at) WHERE state = 'pending';
`

export default defineFamily({
  tables: TABLES,
  personal: { distributor_application: 'delete' },
  spoken: { '/distribution/application-status': 'reject_reason', '/distribution/apply': 'reject_reason' },
  // The name is found by place, member 5 at index 4, so the sample members must stay in the order
  // of their ids. An answer makes an application rejected, none leaves it pending.
  firstData: (now) => ({
    distributor_application: SAMPLE_APPLICATIONS.map(([member_id, days, answer]) => ({
      member_id,
      real_name: SAMPLE_MEMBERS[member_id - 1]!.nickname,
      phone: samplePhone(member_id),
      wechat: `pembrik${member_id}`,
      reason: '',
      above_id: 0,
      answer: answer ?? '',
      state: answer ? 'rejected' : 'pending',
      created_at: now - days * DAY,
      // One goes on waiting, to be looked at.
      due_at: now + 365 * DAY,
    })),
  }),
  // Approves whatever nobody has reviewed by its due time, two minutes after applying. A reviewed
  // one is no longer pending and is passed over.
  passTime(db, now) {
    for (const application of db.all<Application>("SELECT * FROM distributor_application WHERE state = 'pending' AND due_at <= :now", {
      now,
    }))
      decide(db, application, true, '', now)
  },
  routes: {
    'GET /distribution/application-status': answers<typeof distributionApi.getApplication>(membersOnly(standing)),
    'POST /distribution/apply': answers<typeof distributionApi.apply>(membersOnly(apply)),
  },
})
