/** Leaving for good: asked for with the last digits of the phone, carried out after a time to think it over. */
import { REFUSED } from '@/api/codes'
import type { userApi } from '@/api/modules/user'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { answers, defineFamily, refuse, type Database, type RowOf } from '../../family'
import { DAY, dayText } from '../../time'
import { pauseShops, reopenShops } from '../../in-store/pauses'
import { erase, mayLeave, mustHoldNothing } from '../leaving'
import { memberById } from '../members'
import { removeFiles, uploadsOf } from '../uploads'

const TIME_TO_THINK = 15 * DAY

type Wish = RowOf<typeof TABLES, 'account_deletion'>

const openWish = (db: Database, memberId: number) =>
  db.one<Wish>('SELECT * FROM account_deletion WHERE member_id = :memberId AND ended_at = 0', { memberId })
const record = ({ id, due_at, created_at }: Wish) => ({
  request_no: `D${dayText(created_at).replaceAll('-', '')}${String(id).padStart(4, '0')}`,
  expected_complete_date: dayText(due_at),
})

function checkTail(db: Database, memberId: number, tail: string): void {
  const { phone, disabled_at } = memberById(db, memberId)
  if (disabled_at) refuse(ACCOUNT_REFUSED.closed, '账号已注销')
  if (!phone) refuse(ACCOUNT_REFUSED.phoneMissing, '请先绑定手机号')
  if (phone.slice(-4) !== tail) refuse(ACCOUNT_REFUSED.phoneDiffers, '手机号后四位不对，请再看看')
}

const TABLES = `CREATE TABLE account_deletion (
  id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, due_at INTEGER NOT NULL, created_at INTEGER NOT NULL, ended_at INTEGER NOT NULL DEFAULT 0,
  was_open TEXT NOT NULL DEFAULT '')`

export default defineFamily({
  tables: TABLES,
  personal: {
    // Tells that and when it was done.
    account_deletion: 'keep',
  },
  passTime: (db, now, folder) => {
    for (const { id, member_id } of db.all<Wish>('SELECT * FROM account_deletion WHERE ended_at = 0 AND due_at <= :now', { now })) {
      // Paid in or earned since: the account waits until that money is spent or withdrawn.
      if (!mayLeave(db, member_id, now)) continue
      db.transaction(() => {
        db.update('account_deletion', id, { ended_at: now })
        const files = uploadsOf(db, member_id)
        erase(db, member_id, now)
        // Last, since they don't come back if anything fails.
        removeFiles(folder, files)
      })
    }
  },
  routes: {
    'POST /user/account/delete': answers<typeof userApi.deleteAccount>(({ db, memberId, input, now }) => {
      if (!input.flag('confirm')) refuse(REFUSED.badEntry, '请先确认注销')
      checkTail(db, memberId, input.text('phone_tail'))
      mustHoldNothing(db, memberId, now)
      return db.transaction(() => {
        if (!openWish(db, memberId)) {
          const was_open = pauseShops(db, memberId, now)
          db.insert('account_deletion', { member_id: memberId, due_at: now + TIME_TO_THINK, created_at: now, was_open })
        }
        return record(openWish(db, memberId)!)
      })
    }),
    'GET /user/account/delete/status': answers<typeof userApi.getDeleteAccountStatus>(({ db, memberId }) => {
      const wish = openWish(db, memberId)
      return { pending: !!wish, has_refunds: true, ...(wish && record(wish)) }
    }),
    'POST /user/account/delete/cancel': answers<typeof userApi.cancelDeleteAccount>(({ db, memberId, input, now }) => {
      checkTail(db, memberId, input.text('phone_tail'))
      const wish = openWish(db, memberId) ?? refuse(REFUSED.notThere, '没有进行中的注销申请')
      db.transaction(() => {
        db.update('account_deletion', wish.id, { ended_at: now })
        reopenShops(db, wish.was_open, now)
      })
      return { message: '已撤回注销申请' }
    }),
  },
})
