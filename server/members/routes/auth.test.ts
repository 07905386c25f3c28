import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLAIN_MEMBER, samplePhone } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { outboxOf } from '../sms'
import { addMember } from '../members'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const logIn = (account: string, password: string) => server.visitor.post('/auth/password-login', { account, phone: account, password })

async function codeFor(phone: string): Promise<string> {
  await server.visitor.post('/auth/send-sms-code', { phone })
  const { data } = (await server.app.inject('/dev/outbox')).json()
  return /\d{6}/.exec(data[0].text)![0]
}

it('lets the sample member in by password, and nobody after five wrong ones', async () => {
  const { token, user_info } = await logIn(samplePhone(1), 'pembrik123')
  expect(user_info).toMatchObject({ id: 1, nickname: '林小满', phone: '13800000001' })
  expect(JSON.parse(Buffer.from(token.split('.')[1], 'base64url').toString())).toMatchObject({ user_id: PLAIN_MEMBER })
  expect(await server.as(token).get('/user/profile')).toMatchObject({ id: 1 })

  const together = await Promise.all(Array.from({ length: 7 }, () => logIn(samplePhone(1), 'pembrik123')))
  expect(together.every(({ token }) => token)).toBe(true)
  const guesses = await Promise.all(Array.from({ length: 6 }, () => logIn(samplePhone(2), 'wrong-password')))
  expect(guesses.filter(({ message }) => message === '账号或密码错误')).toHaveLength(5)
  expect((await logIn(samplePhone(2), 'pembrik123')).token).toBeUndefined()
  // The member is somewhere else, and no stranger keeps them out.
  const request = server.signed('POST', '/api/v1/auth/password-login', { account: samplePhone(2), password: 'pembrik123' })
  expect((await server.app.inject({ ...request, remoteAddress: '10.0.0.2' })).json().data.token).toBeTruthy()
  expect((await logIn(samplePhone(2), 'pembrik123')).token).toBeUndefined()
  server.pass(16 * 60_000)
  expect((await logIn(samplePhone(2), 'pembrik123')).token).toBeTruthy()
})

it('takes a code once, soon, and from the number it was sent to', async () => {
  const phone = '13912345678'
  // Whatever a link has left on the phone keeps nobody out.
  const invite_code = 'A'.repeat(6000)
  const enter = (code: string, from = phone) => server.visitor.post('/auth/phone-login', { phone: from, code, invite_code })

  const code = await codeFor(phone)
  await expect(server.visitor.post('/auth/send-sms-code', { phone })).rejects.toMatchObject({ code: REFUSED.tooOften })
  expect((await enter(code, '13912345679')).token).toBeUndefined()
  expect(await enter(code)).toMatchObject({ is_new_user: true, user_info: { phone, available_integral: 25 } })
  expect((await enter(code)).token).toBeUndefined()

  server.pass(61_000)
  const late = await codeFor(phone)
  server.pass(5 * 60_000)
  expect((await enter(late)).token).toBeUndefined()

  const guessed = await codeFor(phone)
  for (let i = 0; i < 5; i++) await enter('wrong!')
  expect((await enter(guessed)).token).toBeUndefined()

  // New codes give no endless new guesses.
  server.pass(61_000)
  await codeFor(phone)
  const answers = []
  for (let i = 0; i < 10; i++) answers.push((await enter('wrong!')).message)
  expect(answers.at(-1)).toBe('错误次数太多，请15分钟后再试')
  server.pass(15 * 60_000)
  expect((await enter(await codeFor(phone))).token).toBeTruthy()
})

it('lets a newcomer whose answer got lost in with the same call, and nobody else with that code', async () => {
  const phone = '13912340001'
  const code = await codeFor(phone)
  const enter = async (idempotency_key?: string) =>
    (await server.visitor.post('/auth/phone-login', { phone, code, idempotency_key })).user_info?.id as number | undefined
  const id = await enter('own')
  expect([id, await enter('own'), await enter('other'), await enter()]).toEqual([expect.any(Number), id, undefined, undefined])
  server.pass(5 * 60_000)
  expect(await enter('own')).toBeUndefined()
})

it('believes only host codes that the host gave out', async () => {
  const enter = (code: string) => server.visitor.post('/auth/wechat-login', { code, platform: 'app', invite_code: 'EGG002' })
  const { code } = (
    await server.app.inject({ method: 'POST', url: '/dev/host-login', payload: { host: 'wechat', account: 'mimi' } })
  ).json().data
  expect((await enter('invented')).token).toBeUndefined()
  const { user_info } = await enter(code)
  expect(server.db.one('SELECT invited_by FROM member WHERE id = :id', { id: user_info.id })).toEqual({ invited_by: 2 })
  expect((await enter(code)).token).toBeUndefined()
})

it('lets nobody come by the link of an account that is closed: they may still join somebody else', async () => {
  server.db.insert('member', { nickname: '已注销用户', invite_code: 'GONE22', created_at: 0, disabled_at: 1 })
  expect(addMember(server.db, { phone: '13912340022' }, { inviteCode: 'GONE22' }, server.now()).invited_by).toBeNull()
})

it('refreshes from two places at once, and ends all of it with the logout', async () => {
  const { token, refresh_token } = await logIn(samplePhone(1), 'pembrik123')
  const refresh = (refresh_token: string) => server.visitor.post('/auth/refresh-token', { refresh_token })
  const [first, second] = await Promise.all([refresh(refresh_token), refresh(refresh_token)])
  expect(first).toMatchObject({ expires_in: 604800, user_info: { id: 1 } })
  expect(await server.as(token).get('/user/profile')).toMatchObject({ id: 1 })
  await server.app.inject({ method: 'POST', url: '/test/expire-tokens', payload: { member_id: PLAIN_MEMBER } })
  await expect(server.as(token).get('/user/profile')).rejects.toMatchObject({ status: 401, message: '登录已过期，请重新登录' })
  server.pass(61_000)
  await expect(refresh(refresh_token)).rejects.toMatchObject({ status: 401 })

  await server.as(first.token).post('/auth/logout')
  for (const { token, refresh_token } of [first, second]) {
    await expect(server.as(token).get('/user/profile')).rejects.toMatchObject({ status: 401, code: REFUSED.loginMissing })
    await expect(refresh(refresh_token)).rejects.toMatchObject({ status: 401 })
  }
})

it('keeps nobody out because somebody else tries many passwords at once', async () => {
  const enter = async (account: string, remoteAddress: string) => {
    const request = server.signed('POST', '/api/v1/auth/password-login', { account, password: 'pembrik123' })
    return (await server.app.inject({ ...request, remoteAddress })).json()
  }
  // All of them are addresses of one connection.
  const flood = Array.from({ length: 30 }, (_, index) => enter(String(13700000000 + index), `2001:db8::${index}`))
  expect((await enter(samplePhone(3), '10.0.0.9')).data).toHaveProperty('token')
  const codes = (await Promise.all(flood)).map(({ code }) => code as number)
  // Where the first is done before the last one asks, one more finds room.
  expect(codes.filter((code) => code === 200).length).toBeGreaterThanOrEqual(11)
  expect(codes).toContain(REFUSED.busy)
})

it('lets no machine that asks for codes, and guesses at them, keep newcomers on its network out', async () => {
  const phoneOf = (index: number) => String(13700000000 + index)
  const from = async (path: string, body: object) => {
    const request = server.signed('POST', `/api/v1/auth/${path}`, body)
    return (await server.app.inject({ ...request, remoteAddress: '10.0.0.7' })).json()
  }
  const send = async (index: number) => (await from('send-sms-code', { phone: phoneOf(index) })).code as number
  const enter = async (index: number, code: string) => (await from('phone-login', { phone: phoneOf(index), code })).data
  const answers = await Promise.all(Array.from({ length: 301 }, (_, index) => send(index)))
  expect(answers.filter((code) => code !== 200)).toEqual([REFUSED.tooOften])
  for (let index = 0; index < 301; index++) await enter(index, 'wrong!')

  server.pass(3000)
  // Whoever gets in makes room for the next one at once.
  for (const newcomer of [500, 501]) {
    expect(await send(newcomer)).toBe(200)
    expect(await send(999)).toBe(REFUSED.tooOften)
    expect(await enter(newcomer, /\d{6}/.exec(outboxOf(server.db)[0]!.text)![0])).toHaveProperty('token')
  }
  // One try is left for each code there.
  expect(await send(502)).toBe(200)
  await enter(502, 'wrong!')
  expect(await enter(502, /\d{6}/.exec(outboxOf(server.db)[0]!.text)![0])).not.toHaveProperty('token')
})

it('lets nobody who guesses keep others out, neither on the same network nor a member elsewhere', async () => {
  const [ownPhone, other] = ['13922223333', '13922224444']
  const enter = async (phone: string, code: string, remoteAddress = '127.0.0.1') => {
    const request = server.signed('POST', '/api/v1/auth/phone-login', { phone, code })
    return (await server.app.inject({ ...request, remoteAddress })).json().data
  }
  const code = await codeFor(ownPhone)
  for (let guess = 0; guess < 16; guess++) await enter(ownPhone, 'wrong!', '10.0.0.9')
  expect(await enter(ownPhone, code, '10.0.0.9')).toEqual({ message: '错误次数太多，请15分钟后再试' })
  expect(await enter(other, await codeFor(other), '10.0.0.9')).toHaveProperty('token')
  expect(await enter(ownPhone, code)).toHaveProperty('token')

  // Many addresses make no more tries.
  server.pass(61_000)
  const next = await codeFor(ownPhone)
  for (let guess = 0; guess < 20; guess++) await enter(ownPhone, 'wrong!', `10.0.1.${guess}`)
  expect(await enter(ownPhone, next)).toEqual({ message: '错误次数太多，请重新获取验证码' })
})
