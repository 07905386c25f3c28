/*
 * Leads one member from the check of the real name through the payment password to a withdrawal,
 * on a single test server. The steps build on each other: no password without the check, and no
 * withdrawal without the password.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { balanceOf } from '../domain/ledger'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/**
 * `integral` is unknown so that negative and broken numbers can be sent too.
 */
const wish = (integral: unknown, pay_password = '246810') => ({ integral, account_type: 'wechat', account_info: '微信零钱', pay_password })

it('lets a checked member take eggs out with the payment password, within the limits', async () => {
  const member = server.logIn(6)
  // Sets the sample member back to unchecked, whatever the first data says.
  server.db.update('member', 6, { verified: 0 })
  await expect(member.post('/user/pay-password/set', { pay_password: '246810', old_pay_password: '' })).rejects.toMatchObject({
    code: 20002,
  })

  const idNumber = '33010619900307211x'
  await member.post('/user/realname/submit', { real_name: '何知夏', id_card: idNumber })
  expect(await member.get('/user/realname/status')).toMatchObject({ status: 0, id_card: '3301**********211X' })
  // The birth date inside the number must not be readable in any stored row.
  expect(JSON.stringify(server.db.all('SELECT * FROM realname'))).not.toContain('19900307')
  server.pass(2 * 60_000)
  expect(await member.get('/user/realname/status')).toMatchObject({ status: 1 })
  await expect(server.logIn(7).post('/user/realname/submit', { real_name: '陈皮', id_card: idNumber })).rejects.toMatchObject({
    code: 20002,
  })

  await member.post('/user/pay-password/set', { pay_password: '246810', old_pay_password: '' })
  // Written past `book`, so the row must carry its own running balance: the old one plus 9000.
  server.db.insert('ledger', {
    member_id: 6,
    account: 'eggs',
    amount: 9000,
    balance: 9000 + balanceOf(server.db, 6),
    kind: 'system',
    title: '测试',
    source: 'test:6',
    created_at: server.now(),
  })
  const before = balanceOf(server.db, 6)
  // -5 and 1.5 are no valid amounts; 10 and 99999 are, but lie outside the limits of every level.
  for (const [body, code] of [
    [wish(2000, '111111'), 20005],
    [wish(-5), 400],
    [wish(1.5), 400],
    [wish(10), 30003],
    [wish(99999), 30003],
  ] as const)
    await expect(member.post('/wallet/withdraw', body)).rejects.toMatchObject({ code })
  expect(balanceOf(server.db, 6)).toBe(before)

  // The same key twice is one wish: the second answer equals the first, and 2000 eggs move, not
  // 4000.
  const take = () => member.post('/wallet/withdraw', { ...wish(2000), idempotency_key: 'a' })
  const taken = await take()
  expect([taken, await take()]).toMatchObject([{ withdraw_no: expect.stringMatching(/^W/) }, taken])
  expect([balanceOf(server.db, 6), balanceOf(server.db, 6, 'frozen')]).toEqual([before - 2000, 2000])
  // Without the key this is a new wish, and it meets the daily limit of one.
  await expect(member.post('/wallet/withdraw', wish(2000))).rejects.toMatchObject({ code: 30003 })
})
