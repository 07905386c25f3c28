/** Every way in, and the way out. A refused login answers without a token and says why in `message`. */
import { payFirstSteps } from '../../tasks/task-proof'
import type { authApi } from '@/api/modules/auth'
import type { userApi } from '@/api/modules/user'
import { isMobile } from '@/utils/phone'
import { asksForEnglish } from '../../answer-language'
import { answers, defineFamily, type Call } from '../../family'
import { keepHostSession, takeHostLogin, type Host } from '../host-accounts'
import { tellJoined } from '../../messages/invite-notices'
import { addMember, isMadeUp, memberBy, type LoginName, type Member } from '../members'
import { isPassword } from '../passwords'
import { endSession, refreshSession, startSession } from '../sessions'
import { codeProblem, sendCode } from '../sms'
import { tryPassword } from '../tries'
import { profileOf } from '../../tasks/profile'

function welcome({ db, mode, now }: Call, member: Member, isNew = false) {
  if (member.disabled_at || (mode === 'production' && isMadeUp(member))) return { message: '账号已被禁用' }
  payFirstSteps(db, member.id, now)
  return { ...startSession(db, member.id, now), user_info: profileOf(db, member.id, now), is_new_user: isNew }
}

/** Whoever proves a phone number or a host account for the first time becomes a member by that. */
function enter(call: Call, name: LoginName, value: string, nickname = '') {
  const knownMember = memberBy(call.db, name, value)
  if (knownMember) return welcome(call, knownMember)
  const isEnglish = asksForEnglish(call.headers['accept-language'])
  // Whatever a link has left on the phone: nobody is kept out for it.
  const invitation = call.input.raw('invite_code')
  const inviteCode = typeof invitation === 'string' ? invitation.trim() : ''
  const member = addMember(call.db, { [name]: value }, { nickname, inviteCode, isEnglish }, call.now)
  tellJoined(call.db, member, call.now)
  return welcome(call, member, true)
}

function hostLogin(call: Call, host: Host, code: string, nickname?: string) {
  const login = takeHostLogin(call, host, code)
  if (!login) return { message: '授权已失效，请重新登录' }
  const answer = enter(call, `${host}_id`, login.account, nickname)
  if (host === 'wechat' && 'user_info' in answer) keepHostSession(call.db, answer.user_info.id, login)
  return answer
}

export default defineFamily({
  routes: {
    'POST /auth/password-login': answers<typeof userApi.login>(async (call) => {
      const { db, input, now, ip } = call
      // In capitals it is the same address, and its wrong passwords count together.
      const account = input.text('account', input.text('phone', ''), 100).toLowerCase()
      const password = input.secret('password')
      const member = memberBy(db, isMobile(account) ? 'phone' : 'email', account)
      const check = async () => (await isPassword(ip, password, member?.password)) && !!member
      const passed = await tryPassword(db, `login:${account}`, check, now, ip)
      if (passed === 'locked') return { message: '密码错误次数过多，请15分钟后再试，或用验证码登录' }
      return passed ? welcome(call, member!) : { message: '账号或密码错误' }
    }),

    'POST /auth/send-sms-code': answers<typeof authApi.sendSmsCode>((call) => sendCode(call, call.input.text('phone'))),

    'POST /auth/phone-login': answers<typeof authApi.phoneLogin>((call) => {
      const phone = call.input.text('phone', undefined, 20)
      const message = codeProblem(call, phone, call.input.text('code'))
      return message ? { message } : enter(call, 'phone', phone)
    }),

    'POST /auth/wechat-login': (call) => hostLogin(call, 'wechat', call.input.text('code')),
    'POST /auth/apple-login': (call) => hostLogin(call, 'apple', call.input.text('identity_token'), call.input.text('full_name', '', 40)),

    'POST /auth/refresh-token': ({ db, input, now }) => {
      const { memberId, ...tokens } = refreshSession(db, input.text('refresh_token'), now)
      return { ...tokens, user_info: profileOf(db, memberId, now) }
    },

    'POST /auth/logout': answers<typeof userApi.logout>(({ db, token }) => endSession(db, token)),
  },
})
