/** How a member gets in: phone, password and host accounts, and the second password for money. */
import { REFUSED } from '@/api/codes'
import { payFirstSteps } from '../../tasks/task-proof'
import type { userApi } from '@/api/modules/user'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { isMobile, maskPhone } from '@/utils/phone'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { takeHostAccount, type Host } from '../host-accounts'
import { rememberMember } from '../former-logins'
import { erase, isUnused } from '../leaving'
import { memberBy, memberById } from '../members'
import { hashPassword, tryEach } from '../passwords'
import { checkPayPassword } from '../pay-password'
import { endOtherSessions } from '../sessions'
import { codeProblem } from '../sms'
import { removeFiles, uploadsOf } from '../uploads'

const HOST_NAMES: Record<Host, string> = { wechat: '微信', apple: 'Apple' }
/**
 * The request field in which each host's app sends its proof of login.
 */
const CODES: Record<Host, string> = { wechat: 'code', apple: 'identity_token' }

/**
 * Binds a host account to the caller. If another member holds it, the refusal says through
 * `can_transfer` whether it could be moved; only a call with `mayMove` then does it, and only from
 * an unused member. An account that is already the caller's is simply written again, so repeating
 * is harmless.
 */
function bind(call: Call, host: Host, mayMove = false) {
  const { db, memberId, input, now } = call
  // Filled inside the transaction but used after it, so files are removed only once the database
  // changes stand.
  const files: string[] = []
  // A refusal also takes back the use of the code: the member may answer the question with the same one.
  db.transaction(() => {
    const account = takeHostAccount(call, host, input.text(CODES[host])) ?? refuse(REFUSED.badEntry, '授权已失效，请重新授权')
    // The column name is built from `host`, which the routes below fix as `wechat` or `apple`; it
    // never comes from the request.
    const owner = memberBy(db, `${host}_id`, account)
    if (owner && owner.id !== memberId) {
      const can_transfer = isUnused(db, owner)
      if (!can_transfer || !mayMove)
        refuse(ACCOUNT_REFUSED.taken, `该${HOST_NAMES[host]}已绑定其他账号`, 200, {
          conflict_label: owner.nickname,
          conflict_phone: maskPhone(owner.phone ?? ''),
          can_transfer,
        })
      // The list is made before `erase` changes anything about the owner.
      files.push(...uploadsOf(db, owner.id))
      erase(db, owner.id, now, memberId)
    }
    // Must come before the update, while the member's row still holds the former login.
    rememberMember(db, memberId, now, memberId)
    db.update('member', memberId, { [`${host}_id`]: account })
  })
  // Last, since they don't come back if anything fails.
  removeFiles(call.folder, files)
}

/**
 * Removes a host account unless it is the last way in. With no phone, removing `apple` needs a
 * `wechat_id` and the other way round; a password alone doesn't count.
 */
function unbind({ db, memberId, now }: Call, host: Host) {
  const { phone, wechat_id, apple_id } = memberById(db, memberId)
  if (!phone && !(host === 'wechat' ? apple_id : wechat_id)) refuse(REFUSED.notNow, '这是唯一的登录方式，请先绑定手机号')
  rememberMember(db, memberId, now, memberId)
  db.update('member', memberId, { [`${host}_id`]: null })
}

export default defineFamily({
  routes: {
    'GET /user/security-info': answers<typeof userApi.getSecurityInfo>(({ db, memberId }) => {
      const { phone, password, wechat_id, apple_id, verified } = memberById(db, memberId)
      return {
        phone: maskPhone(phone ?? ''),
        phone_full: phone ?? '',
        has_password: !!password,
        has_wechat: !!wechat_id,
        has_apple: !!apple_id,
        has_pay_password: db.has('SELECT 1 FROM pay_password WHERE member_id = :memberId', { memberId }),
        real_name_verified: verified === 2,
      }
    }),

    'POST /user/bind-phone': answers<typeof userApi.bindPhone>((call) => {
      const { db, memberId, input } = call
      const phone = input.text('phone')
      if (!isMobile(phone)) refuse(REFUSED.badEntry, '请输入正确的手机号')
      // The code is checked against the number being bound, so one sent to another phone doesn't
      // pass.
      const problem = codeProblem(call, phone, input.text('sms_code'))
      if (problem) refuse(REFUSED.badEntry, problem)
      const owner = memberBy(db, 'phone', phone)
      // The member's own number is let through, so binding it again is no conflict.
      if (owner && owner.id !== memberId) refuse(ACCOUNT_REFUSED.inUse, '这个手机号已经绑定其他账号')
      // Called while the row still has the old number, which the next line overwrites.
      rememberMember(db, memberId, call.now, memberId)
      db.update('member', memberId, { phone })
      payFirstSteps(db, memberId, call.now)
    }),

    'POST /user/set-password': answers<typeof userApi.setPassword>(async ({ db, memberId, input, token, now }) => {
      const { password: old } = memberById(db, memberId)
      const [former, password] = [input.secret('old_password'), input.secret('password')]
      // A member without a password sets the first one freely. Otherwise the old and the new are
      // both tried against the stored hash, so a repeat of a change that already went through
      // passes on the new one. Anything but `true` is a refusal, and `locked` only changes its
      // wording.
      const passed = !old || (await tryEach(db, `change:${memberId}`, memberId, [former, password], old, now))
      if (passed !== true)
        refuse(ACCOUNT_REFUSED.wrongPassword, passed === 'locked' ? '密码错误次数过多，请15分钟后再试' : '当前密码不正确')
      if (password.length < 6 || !/\d/.test(password) || !/[a-z]/i.test(password))
        refuse(REFUSED.badEntry, '新密码至少 6 位，要有字母和数字')
      // Comes after the old password was accepted, so a wrong one that equals the new is reported
      // as wrong, not as the same.
      if (old && password === former) refuse(ACCOUNT_REFUSED.samePassword, '新密码不能和当前密码相同')
      db.update('member', memberId, { password: await hashPassword(memberId, password) })
      // Ends the other sessions after the new hash is stored; the one with this token goes on.
      endOtherSessions(db, memberId, token)
    }),

    'POST /user/pay-password/set': answers<typeof userApi.setPayPassword>(async ({ db, memberId, input, now }) => {
      if (memberById(db, memberId).verified !== 2) refuse(REFUSED.applicationState, '请先完成实名认证')
      const password = input.secret('pay_password')
      if (!/^\d{6}$/.test(password)) refuse(REFUSED.badEntry, '支付密码必须为 6 位数字')
      // Only a change needs the old password. As above, the new one is tried too, so a repeated
      // call passes. The result isn't looked at, so `checkPayPassword` has to throw to stop the
      // change.
      if (db.has('SELECT 1 FROM pay_password WHERE member_id = :memberId', { memberId }))
        await checkPayPassword(db, memberId, [input.secret('old_pay_password'), password], now)
      // Covers both the first password and a change: an existing row of the member is replaced,
      // not joined by a second.
      db.run('INSERT OR REPLACE INTO pay_password VALUES (:memberId, :hash)', { memberId, hash: await hashPassword(memberId, password) })
    }),

    'POST /user/bind-wechat': answers<typeof userApi.bindWechat>((call) => bind(call, 'wechat')),
    'POST /user/bind-apple': answers<typeof userApi.bindApple>((call) => bind(call, 'apple')),
    'POST /user/apple-transfer': answers<typeof userApi.appleTransfer>((call) => bind(call, 'apple', true)),
    'POST /user/unbind-wechat': answers<typeof userApi.unbindWechat>((call) => unbind(call, 'wechat')),
    'POST /user/unbind-apple': answers<typeof userApi.unbindApple>((call) => unbind(call, 'apple')),
  },
})
