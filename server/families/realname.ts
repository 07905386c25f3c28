/** The real-name check. The ID number itself is never kept: only how it looks and a keyed trace that finds doubles. */
import { createHmac, randomBytes } from 'node:crypto'
import type { userApi } from '@/api/modules/user'
import { memberById } from '../domain/members'
import { notify } from '../domain/notifications'
import { answers, defineFamily, refuse, type Database } from '../family'
import { timeText } from '../time'

/**
 * Takes a name and an ID number, approves the submission after a minute, and tells the member how
 * it stands. The realname row and the member's verified flag move together: submitting writes a
 * checking row and sets the flag to 1, passTime approves the row and sets it to 2. The status
 * route trusts the newest row first and falls back on the flag where there is no row.
 */
const STATUS = { checking: 0, approved: 1, rejected: 2 } as const
/** Nobody sits at the desk here, so a submission is approved after a short while. */
const CHECK_TIME = 60_000
/**
 * Looks at the form alone: a first digit other than 0, a date with a year from 1800 to 2099, three
 * digits, and a digit or capital X at the end.
 */
const ID_NUMBER = /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/

interface Row {
  id: number
  member_id: number
  name: string
  id_mask: string
  /**
   * A hex HMAC of the number. Equal numbers give equal traces, which is what the search for
   * doubles relies on.
   */
  id_trace: string
  status: number
  reason: string
  created_at: number
  updated_at: number
}

/**
 * The highest id wins, so a new try hides an earlier rejected one.
 */
const latest = (db: Database, memberId: number) =>
  db.one<Row>('SELECT * FROM realname WHERE member_id = :memberId ORDER BY id DESC LIMIT 1', { memberId })

/**
 * The key has to stay the same for as long as traces are kept. With another key the same number
 * would give another trace, and doubles would go unnoticed.
 */
function traceOf(db: Database, idNumber: string): string {
  const stored = db.one<{ secret: string }>('SELECT secret FROM realname_key WHERE id = 1')
  const secret = stored?.secret ?? randomBytes(32).toString('hex')
  // The first call makes the key and stores it as row 1; later calls read it from there.
  if (!stored) db.insert('realname_key', { id: 1, secret })
  return createHmac('sha256', secret).update(idNumber).digest('hex')
}

export default defineFamily({
  tables: `
    CREATE TABLE realname_key (id INTEGER PRIMARY KEY, secret TEXT NOT NULL);
    CREATE TABLE realname (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, name TEXT NOT NULL, id_mask TEXT NOT NULL, id_trace TEXT NOT NULL,
      status INTEGER NOT NULL, reason TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL, updated_at INTEGER NOT NULL)`,
  passTime: (db, now) => {
    // A row is due once 60,000 ms have passed, the last one included. Approving it takes it out of
    // status 0, so a later run doesn't notify the member again.
    for (const { id, member_id } of db.all<Row>('SELECT * FROM realname WHERE status = 0 AND created_at <= :before', {
      before: now - CHECK_TIME,
    })) {
      db.update('realname', id, { status: STATUS.approved, updated_at: now })
      db.update('member', member_id, { verified: 2 })
      notify(db, member_id, { category: 'system', title: '实名认证已通过', content: '现在可以设置支付密码和提现了。' }, now)
    }
  },
  routes: {
    'GET /user/realname/status': answers<typeof userApi.getRealnameStatus>(({ db, memberId }) => {
      const row = latest(db, memberId)
      if (row) {
        const { name, id_mask, status, reason, created_at, updated_at } = row
        // is_authenticated says here that a submission exists. Whether it is being checked,
        // approved or rejected stands in status.
        return {
          is_authenticated: true,
          status,
          real_name: name,
          id_card: id_mask,
          reject_reason: reason,
          created_at: timeText(created_at),
          updated_at: timeText(updated_at),
        }
      }
      // Without a row the flag decides. The name shown is then the first character of the nickname
      // with two stars, and the ID number is a fixed text.
      const { verified, nickname, created_at } = memberById(db, memberId)
      // Sample members were checked before this record existed.
      return verified === 2
        ? {
            is_authenticated: true,
            status: STATUS.approved,
            real_name: `${nickname.slice(0, 1)}**`,
            id_card: '3301**********0000',
            created_at: timeText(created_at),
            updated_at: timeText(created_at),
          }
        : { is_authenticated: false }
    }),
    'POST /user/realname/submit': answers<typeof userApi.submitRealname>(({ db, memberId, input, now }) => {
      const name = input.text('real_name', undefined, 30)
      // Upper case makes a final x equal to X, for the pattern and for the trace alike.
      const idNumber = input.secret('id_card').toUpperCase()
      if (!ID_NUMBER.test(idNumber)) refuse(80004, '身份证号码不正确，请再看看')
      const open = latest(db, memberId)
      // A rejected newest row passes this test and the next, so the member can submit again.
      if (memberById(db, memberId).verified === 2 || open?.status === STATUS.approved) refuse(20002, '已经通过实名认证')
      if (open?.status === STATUS.checking) refuse(20002, '正在审核中，请稍等')
      const id_trace = traceOf(db, idNumber)
      // Approved rows of other members block the number. The member's own earlier tries don't.
      if (db.one('SELECT 1 FROM realname WHERE id_trace = :id_trace AND status = 1 AND member_id <> :memberId', { id_trace, memberId }))
        refuse(20002, '这个身份证号码已用于其他账号')
      // Row and flag are written together, so a failure can't leave a checking row beside an
      // unchanged flag.
      db.transaction(() => {
        db.insert('realname', {
          member_id: memberId,
          name,
          id_mask: `${idNumber.slice(0, 4)}**********${idNumber.slice(-4)}`,
          id_trace,
          status: STATUS.checking,
          created_at: now,
          updated_at: now,
        })
        db.update('member', memberId, { verified: 1 })
      })
      return { message: '已提交，等待审核' }
    }),
  },
})
