/** The second password, which members set for their money. */
import { REFUSED } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { defineFamily, refuse, type Database } from '../family'
import { tryEach } from './passwords'

/** Stands before whatever moves money, and before a change: `tryEach` says why that takes two. */
export async function checkPayPassword(db: Database, memberId: number, passwords: string[], now: number): Promise<void> {
  const { hash } =
    db.one<{ hash: string }>('SELECT hash FROM pay_password WHERE member_id = :memberId', { memberId }) ??
    refuse(REFUSED.applicationState, '请先设置支付密码')
  const passed = await tryEach(db, `pay:${memberId}`, memberId, passwords, hash, now)
  if (passed !== true) refuse(ACCOUNT_REFUSED.wrongPassword, passed === 'locked' ? '支付密码错误次数过多，请15分钟后再试' : '支付密码错误')
}

export default defineFamily({
  tables: 'CREATE TABLE pay_password (member_id INTEGER PRIMARY KEY, hash TEXT NOT NULL)',
  personal: { pay_password: 'delete' },
})
