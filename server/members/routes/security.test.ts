/*
 * Checks how login methods are bound, moved and removed, and how passwords are changed, mostly
 * through the HTTP routes, with a few direct looks into the database. All tests share one server,
 * whose clock moves on as they run. Codes for phones come from the outbox and codes for host
 * accounts from a development route, so no outside service is needed. Several tests send the same
 * request twice on purpose, because a repeated call has to succeed.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { balanceOf } from '../../eggs/ledger'
import { POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_ADMIN } from '../../samples/members'
import { isReturning } from '../former-logins'
import { addMember } from '../members'
import { outboxOf } from '../sms'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

/**
 * Stands in for the host's own login and returns a code for the named account. The same account
 * name leads to the same host account each time, which the tests about moving depend on.
 */
const hostCode = async (host: string, account: string): Promise<string> =>
  (await server.app.inject({ method: 'POST', url: '/dev/host-login', payload: { host, account } })).json().data.code

it('binds a phone only with the code sent to it, and to one member', async () => {
  const member = server.logIn()
  const codeFor = async (phone: string) => {
    await member.post('/auth/send-sms-code', { phone })
    // The newest text comes first in the outbox, so this must be read right after sending.
    return /\d{6}/.exec(outboxOf(server.db)[0]!.text)![0]
  }
  const sms_code = await codeFor('13911112222')
  // The code belongs to 13911112222, so it doesn't open another number. This failed try must not
  // spoil it for the right one.
  await expect(member.post('/user/bind-phone', { phone: '13911113333', sms_code })).rejects.toMatchObject({ code: REFUSED.badEntry })
  // The fixed key marks both calls as the same one, as when an app asks again after losing the
  // answer.
  const ownCall = { phone: '13911112222', sms_code, idempotency_key: 'own' }
  await member.post('/user/bind-phone', ownCall)
  await member.post('/user/bind-phone', ownCall)
  expect(await member.get('/user/security-info')).toMatchObject({ phone: '139****2222', phone_full: '13911112222' })
  // The code is right this time; the refusal comes from the number already belonging to another
  // member.
  await expect(member.post('/user/bind-phone', { phone: '13800000002', sms_code: await codeFor('13800000002') })).rejects.toMatchObject({
    code: ACCOUNT_REFUSED.inUse,
  })
})

it('moves an Apple account only from a member who never used theirs', async () => {
  const member = server.logIn()
  // Logging in with an unknown Apple account creates a member for it, so the returned id shows who
  // holds the account at that moment.
  const enter = async () =>
    (await server.visitor.post('/auth/apple-login', { identity_token: await hostCode('apple', 'mimi'), full_name: 'Mi Mi' })).user_info.id
  const other = await enter()

  // One token serves both calls. The refused bind must not use it up, or the transfer after it
  // would fail.
  const identity_token = await hostCode('apple', 'mimi')
  await expect(member.post('/user/bind-apple', { identity_token })).rejects.toMatchObject({
    code: ACCOUNT_REFUSED.taken,
    data: { conflict_label: 'Mi Mi', can_transfer: true },
  })
  await member.post('/user/apple-transfer', { identity_token })
  // The same Apple account now leads to member 1, who took it over.
  expect(await enter()).toBe(1)
  expect(other).not.toBe(1)
  await member.post('/user/unbind-apple')

  // After the unbinding nobody holds the account, so this login makes a fresh member. Signing in
  // for the day counts as use, and from then on the account can't be moved.
  const used = server.logIn(await enter())
  server.pass(1000)
  await used.post('/signin')
  await expect(member.post('/user/apple-transfer', { identity_token: await hostCode('apple', 'mimi') })).rejects.toMatchObject({
    code: ACCOUNT_REFUSED.taken,
    data: { can_transfer: false },
  })
  // This member has neither a phone nor another host account, so unbinding would leave no way in.
  await expect(used.post('/user/unbind-apple')).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('gives a person everything once, however often their Apple account changes hands', async () => {
  const main = server.logIn(TEA_HOUSE_ADMIN)
  const token = () => hostCode('apple', 'again')
  const enter = async () => {
    const { token: session, user_info } = await server.visitor.post('/auth/apple-login', { identity_token: await token() })
    return { id: user_info.id as number, member: server.as(session) }
  }
  const take = ({ member }: Awaited<ReturnType<typeof enter>>) => member.post('/brand-benefit/claim', { batch_id: 4 })
  // Each move asks for a token of its own, so a refusal can't come from a used one.
  const move = async () => main.post('/user/apple-transfer', { identity_token: await token() })

  // Looked around, and taken over: whoever comes with the same login again is no newcomer, and the taker loses nothing.
  const first = await enter()
  server.pass(1000)
  await first.member.get('/exchanges/products/105')
  await move()
  // The emptied member keeps its row, but gives up the Apple id and gets the name of a closed
  // account.
  expect(server.db.one('SELECT nickname, apple_id FROM member WHERE id = :id', first)).toEqual({ nickname: '已注销用户', apple_id: null })
  // Taking over an account must not make the taker look like somebody who has been here before;
  // the claim of batch 4 below shows that they still get what they are due.
  expect(isReturning(server.db, TEA_HOUSE_ADMIN)).toBe(false)
  await main.post('/brand-benefit/claim', { batch_id: 4 })
  await main.post('/user/unbind-apple')
  expect(isReturning(server.db, TEA_HOUSE_ADMIN)).toBe(false)

  const second = await enter()
  // The same Apple login makes a new member again, but one known as returning: no eggs to start
  // with, and batch 4 is refused.
  expect([isReturning(server.db, second.id), balanceOf(server.db, second.id)]).toEqual([true, 0])
  await expect(take(second)).rejects.toMatchObject({ code: REFUSED.notClaimable })
  // A treat is held, and so the account stays.
  await second.member.post('/brand-benefit/claim', { batch_id: 3 })
  // The claim of batch 3 makes this account a used one, so it can't be taken over as the first
  // was.
  await expect(move()).rejects.toMatchObject({ code: ACCOUNT_REFUSED.taken, data: { can_transfer: false } })
})

it('counts a trial that still waits when a phone number changes hands', async () => {
  const { db, now } = server
  const apply = (id: number) =>
    server
      .logIn(id)
      .post('/trial/apply', { trial_id: 8, receiver_name: '周以安', receiver_phone: '13800000005', receiver_address: '江南大道 1 号' })
  // The first member applies, then moves to another number. The next one registers with the number
  // given up, and must still be refused as having applied already.
  const { id } = addMember(db, { phone: '13922220001' }, {}, now())
  await apply(id)
  await server.logIn(id).post('/auth/send-sms-code', { phone: '13922220002' })
  const sms_code = /\d{6}/.exec(outboxOf(db)[0]!.text)![0]
  await server.logIn(id).post('/user/bind-phone', { phone: '13922220002', sms_code })
  await expect(apply(addMember(db, { phone: '13922220001' }, {}, now()).id)).rejects.toThrow('已经申请过')
})

it('changes a password and logs the other devices out', async () => {
  // Two sessions of the same member, to tell the device that makes the change from the others.
  const [here, there] = [server.logIn(POTTERY_ANALYST), server.logIn(POTTERY_ANALYST)]
  const change = (old_password: string, password: string) => here.post('/user/set-password', { old_password, password })
  await expect(change('wrong', 'better456')).rejects.toMatchObject({ code: ACCOUNT_REFUSED.wrongPassword })
  // The old password is right here, so the refusal is for the new one, which has no digit.
  await expect(change('pembrik123', 'onlyletters')).rejects.toMatchObject({ code: REFUSED.badEntry })
  await expect(change('pembrik123', 'pembrik123')).rejects.toMatchObject({ code: ACCOUNT_REFUSED.samePassword })
  // The second, identical call no longer has a valid old password; it passes because the new one
  // matches what is stored.
  await change('pembrik123', 'better456')
  // Whoever never got the answer asks the same again.
  await change('pembrik123', 'better456')
  expect(await here.get('/user/security-info')).toMatchObject({ has_password: true })
  await expect(there.get('/user/security-info')).rejects.toMatchObject({ status: 401 })
})

it('locks the payment password after five wrong tries, also when they come at once', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const set = (pay_password: string, old_pay_password = '') => member.post('/user/pay-password/set', { pay_password, old_pay_password })
  // Member 4 is the one logged in above. The state is set directly to show that a payment password
  // needs a finished real-name check.
  server.db.update('member', 4, { verified: 0 })
  await expect(set('123456')).rejects.toMatchObject({ code: REFUSED.applicationState })
  server.db.update('member', 4, { verified: 2 })
  await set('123456')
  // Each also tries the new one.
  await Promise.allSettled(Array.from({ length: 3 }, () => set('654321', '000000')))
  // Three calls with two passwords each make up to six wrong tries, more than the five allowed.
  // Now even the right old password is refused until the 15 minutes are over.
  await expect(set('654321', '123456')).rejects.toMatchObject({ message: expect.stringContaining('15分钟') })
  server.pass(15 * 60_000)
  await set('654321', '123456')
  // The old password is out of date by now, yet the repeat passes because `654321` is already the
  // stored one.
  await set('654321', '123456')
})
