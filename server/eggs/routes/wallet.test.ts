import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { CREATOR, POTTERY_ANALYST, TEA_HOUSE_MANAGER, TEA_HOUSE_OWNER } from '../../samples/members'
import { balanceOf } from '../ledger'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const wish = (integral: unknown, pay_password = '246810') => ({ integral, account_type: 'wechat', account_info: '微信零钱', pay_password })

it('lets a checked member take eggs out with the payment password, within the limits', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  server.db.update('member', 6, { verified: 0 })
  await expect(member.post('/user/pay-password/set', { pay_password: '246810', old_pay_password: '' })).rejects.toMatchObject({
    code: REFUSED.applicationState,
  })

  const idNumber = '33010619900307228x'
  await member.post('/user/realname/submit', { real_name: '何知夏', id_card: idNumber })
  expect(await member.get('/user/realname/status')).toMatchObject({ status: 0, id_card: '3301**********228X' })
  expect(JSON.stringify(server.db.all('SELECT * FROM realname'))).not.toContain('19900307')
  await expect(server.logIn(TEA_HOUSE_OWNER).post('/user/realname/submit', { real_name: '陈皮', id_card: idNumber })).rejects.toMatchObject(
    {
      code: REFUSED.applicationState,
    },
  )
  server.pass(2 * 60_000)
  expect(await member.get('/user/realname/status')).toMatchObject({ status: 1 })

  await member.post('/user/pay-password/set', { pay_password: '246810', old_pay_password: '' })
  server.db.insert('ledger', {
    member_id: TEA_HOUSE_MANAGER,
    account: 'eggs',
    amount: 9000,
    balance: 9000 + balanceOf(server.db, TEA_HOUSE_MANAGER),
    kind: 'task',
    title: '测试',
    source: 'test:6',
    created_at: server.now(),
  })
  const before = balanceOf(server.db, TEA_HOUSE_MANAGER)
  for (const [body, code] of [
    [wish(2000, '111111'), ACCOUNT_REFUSED.wrongPassword],
    [wish(-5), 400],
    [wish(1.5), 400],
    [wish(10), REFUSED.overLimit],
    [wish(99999), REFUSED.overLimit],
  ] as const)
    await expect(member.post('/wallet/withdraw', body)).rejects.toMatchObject({ code })
  expect(balanceOf(server.db, TEA_HOUSE_MANAGER)).toBe(before)

  const take = () => member.post('/wallet/withdraw', { ...wish(2000), idempotency_key: 'a' })
  const taken = await take()
  expect([taken, await take()]).toMatchObject([{ withdraw_no: expect.stringMatching(/^W/) }, taken])
  expect([balanceOf(server.db, TEA_HOUSE_MANAGER), balanceOf(server.db, TEA_HOUSE_MANAGER, 'frozen')]).toEqual([before - 2000, 2000])
  await expect(member.post('/wallet/withdraw', wish(2000))).rejects.toMatchObject({ code: REFUSED.overLimit })
})

async function memberWithPassword(id: number) {
  server.db.update('member', id, { verified: 2 })
  const member = server.logIn(id)
  await member.post('/user/pay-password/set', { pay_password: '246810', old_pay_password: '' })
  return member
}

it('pays after a review, and gives back exactly what a refused withdrawal took, with its share of the limits', async () => {
  const member = await memberWithPassword(CREATOR)
  const [balance, rules] = [balanceOf(server.db, CREATOR), await member.get('/wallet/withdraw-rules')]
  const review = (approve: boolean) =>
    server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind: 'withdrawal', id: newest(), approve, reason: '名字不一致' } })
  const newest = () => server.db.value<number>('SELECT MAX(id) AS id FROM withdrawal')!

  await member.post('/wallet/withdraw', wish(1000))
  expect(await member.get('/wallet/withdraw-rules')).toMatchObject({
    withdrawable_integral: balance - 1000,
    month_withdrawn: 1000,
    today_left: rules.today_left - rules.rules.max_integral,
  })
  expect([(await review(false)).statusCode, (await review(false)).json().code]).toEqual([200, 404])
  expect(await member.get('/wallet/withdraw-rules')).toEqual(rules)
  expect([balanceOf(server.db, CREATOR), balanceOf(server.db, CREATOR, 'frozen')]).toEqual([balance, 0])

  await member.post('/wallet/withdraw', wish(1000))
  for (const status of [0, 1, 3, 3]) {
    expect((await member.get('/wallet/withdraw-records')).list).toMatchObject([
      { status, integral: 1000 },
      { status: 2, audit_remark: '名字不一致' },
    ])
    server.pass(61_000)
  }
  expect([balanceOf(server.db, CREATOR), balanceOf(server.db, CREATOR, 'frozen')]).toEqual([balance - 1000, 0])
})

it('keeps to the limit of the month', async () => {
  const member = await memberWithPassword(POTTERY_ANALYST)
  const { month_limit_integral: most } = await member.get('/wallet/withdraw-rules')
  const taken = { member_id: POTTERY_ANALYST, amount: most - 999, fee: 0, account_type: 'wechat', account_info: '', status: 3 }
  server.db.insert('withdrawal', { ...taken, created_at: server.now(), moved_at: server.now() })
  await expect(member.post('/wallet/withdraw', wish(1000))).rejects.toMatchObject({ message: `这个月最多提现 ${most} 枚` })
})
