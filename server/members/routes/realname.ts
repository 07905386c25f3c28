/** The real-name check. */
import { REFUSED } from '@/api/codes'
import { payFirstSteps } from '../../tasks/task-proof'
import type { userApi } from '@/api/modules/user'
import { memberById } from '../members'
import { notify } from '../../messages/notifications'
import { isIdNumber, REALNAME, traceOf } from '../realname'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { timeText } from '../../time'

/** Nobody sits at the desk here, so a submission is approved after a short while. */
const CHECK_TIME = 60_000

/**
 * One submission. The full number is not kept: `id_mask` is for showing and `id_trace` for finding
 * the same number again. Times are in milliseconds.
 */
interface Row {
  id: number
  member_id: number
  name: string
  id_mask: string
  id_trace: string
  status: number
  reason: string
  created_at: number
  updated_at: number
}

/**
 * A member may have several rows, as a new one can follow a rejection. The highest id is the one
 * that counts.
 */
const latest = (db: Database, memberId: number) =>
  db.one<Row>('SELECT * FROM realname WHERE member_id = :memberId ORDER BY id DESC LIMIT 1', { memberId })

/**
 * A submission sets the member's `verified` to 1 and waits as a row; `passTime` later turns the
 * row to approved and `verified` to 2, which is the value other routes ask for.
 */
export default defineFamily({
  // Something submitted at 100000 is approved on the first run at 160000 or later. Approved rows
  // no longer match `status = 0`, so the steps are paid and the notice sent once per row. That
  // literal has to agree with `REALNAME.checking`, or submissions would wait forever.
  passTime: (db, now) => {
    for (const { id, member_id } of db.all<Row>('SELECT * FROM realname WHERE status = 0 AND created_at <= :before', {
      before: now - CHECK_TIME,
    })) {
      db.update('realname', id, { status: REALNAME.approved, updated_at: now })
      db.update('member', member_id, { verified: 2 })
      // Comes after `verified` is set, so the member row already shows the approval when the first
      // steps are looked at.
      payFirstSteps(db, member_id, now)
      const route = '/pages/account-security/pay-password'
      notify(db, member_id, { category: 'system', title: '实名认证已通过', content: '现在可以设置支付密码和提现了。', route }, now)
    }
  },
  routes: {
    'GET /user/realname/status': answers<typeof userApi.getRealnameStatus>(({ db, memberId }) => {
      const row = latest(db, memberId)
      // Any row gives this answer, also one still being checked or rejected; `status` tells which.
      if (row) {
        const { name, id_mask, status, reason, created_at, updated_at } = row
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
      // Without a row, `verified` decides. The name is made from the nickname's first character,
      // so 大橘 is shown as 大**.
      const { verified, nickname, created_at } = memberById(db, memberId)
      // Sample members were checked before this record existed.
      return verified === 2
        ? {
            is_authenticated: true,
            status: REALNAME.approved,
            real_name: `${nickname.slice(0, 1)}**`,
            id_card: '3301**********0000',
            created_at: timeText(created_at),
            updated_at: timeText(created_at),
          }
        : { is_authenticated: false }
    }),
    'POST /user/realname/submit': answers<typeof userApi.submitRealname>(({ db, memberId, input, now }) => {
      const name = input.text('real_name', undefined, 30)
      // The last character of such a number may be an X. Upper case makes x and X give the same
      // trace, so one number can't pass as two.
      const idNumber = input.secret('id_card').toUpperCase()
      if (!isIdNumber(idNumber)) refuse(REFUSED.badEntry, '身份证号码不正确，请再看看')
      const open = latest(db, memberId)
      // Both are asked, since a sample member can be verified without having a row. A latest row
      // that was rejected passes here and below, which allows another try.
      if (memberById(db, memberId).verified === 2 || open?.status === REALNAME.approved)
        refuse(REFUSED.applicationState, '已经通过实名认证')
      if (open?.status === REALNAME.checking) refuse(REFUSED.applicationState, '正在审核中，请稍等')
      // Numbers are compared by trace. Rejected rows don't hold on to a number, and the member's
      // own rows are left out so that they can submit it again.
      const id_trace = traceOf(db, idNumber)
      // Also one that is being checked, or two accounts could hand it in at once.
      if (
        db.has(`SELECT 1 FROM realname WHERE id_trace = :id_trace AND status <> ${REALNAME.rejected} AND member_id <> :memberId`, {
          id_trace,
          memberId,
        })
      )
        refuse(REFUSED.applicationState, '这个身份证号码已用于其他账号')
      // The row and the member's state are stored together or not at all. The mask keeps four
      // characters at each end around ten stars, 18 in all.
      db.transaction(() => {
        db.insert('realname', {
          member_id: memberId,
          name,
          id_mask: `${idNumber.slice(0, 4)}**********${idNumber.slice(-4)}`,
          id_trace,
          status: REALNAME.checking,
          created_at: now,
          updated_at: now,
        })
        db.update('member', memberId, { verified: 1 })
      })
      return { message: '已提交，等待审核' }
    }),
  },
})
