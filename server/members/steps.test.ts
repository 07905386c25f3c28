import { afterAll, beforeAll, expect, it } from 'vitest'
import { STEPS_REFUSED } from '@/api/codes/steps'
import { CREATOR, POTTERY_ANALYST, POTTERY_OWNER } from '../samples/members'
import { giveHostCode } from './host-accounts'
import { openServer, type TestServer } from '../testing'
import { DAY } from '../time'
import { sealSteps } from './steps'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const TASK = 36
const sealed = (account: string, steps: number) => {
  const { encryptedData: encrypted_data, iv } = sealSteps(server.db, account, steps, server.now())
  return { encrypted_data, iv }
}
/** The phone's host logs in, and the server learns the key. */
const renew = (member: ReturnType<TestServer['logIn']>, account: string) =>
  member.post('/auth/session-refresh', { code: giveHostCode(server.db, 'wechat', account, server.now()), allow_unbound: 1 })

it('believes what the host sealed for today alone, and lets it finish the step task', async () => {
  const member = server.logIn(CREATOR)
  const verify = () => member.post(`/tasks/${TASK}/verify`, { verify_mode: 'step_auto', step_count: 99_999 })
  await member.post(`/tasks/${TASK}/claim`)
  await expect(member.post('/steps/sync', sealed('one', 12_000))).rejects.toMatchObject({ code: STEPS_REFUSED.sessionOver })
  await renew(member, 'one')
  expect(await member.get('/steps/today')).toMatchObject({ step_count: 0, synced: false })
  expect(await member.post('/steps/sync', sealed('one', 9000))).toMatchObject({ step_count: 9000, step_date: '2026-05-01' })
  expect(await verify()).toMatchObject({ verified: false, message: '还差 1000 步，同步后再来看看' })

  const later = sealed('one', 10_000)
  await member.post('/steps/sync', later)
  expect(await verify()).toMatchObject({ verified: true, reward_integral: 10 })
  expect(server.db.value("SELECT bound FROM ledger WHERE member_id = 2 AND title = '今天走满一万步'")).toBe(10)
  // The steps of one phone count for one member.
  const other = server.logIn(POTTERY_ANALYST)
  await renew(other, 'one')
  await expect(other.post('/steps/sync', sealed('one', 12_000))).rejects.toMatchObject({ code: STEPS_REFUSED.taken })
  // Nobody has to join before walking.
  await renew(other, 'three')
  await other.post('/steps/sync', sealed('three', 12_000))
  expect(await other.post(`/tasks/${TASK}/verify`, { verify_mode: 'step_auto' })).toMatchObject({ verified: true, reward_integral: 10 })

  server.pass(DAY)
  await renew(member, 'one')
  expect(await member.get('/steps/today')).toMatchObject({ step_count: 0, synced: false })
  await expect(member.post('/steps/sync', later)).rejects.toMatchObject({ code: STEPS_REFUSED.sessionOver })
})

it("takes no other day's steps for today's", async () => {
  const member = server.logIn(POTTERY_OWNER)
  await renew(member, 'two')
  const yesterday = sealed('two', 12_000)
  // Without the key its first letters can be changed: here a field is called "suepInfoList".
  const start = Buffer.from(yesterday.iv, 'base64')
  start[3]! ^= 1
  const changed = { ...yesterday, iv: start.toString('base64') }
  server.pass(DAY)
  await expect(member.post('/steps/sync', yesterday)).rejects.toMatchObject({ code: STEPS_REFUSED.notYet })
  await expect(member.post('/steps/sync', changed)).rejects.toMatchObject({ code: STEPS_REFUSED.sessionOver })
})

it('offers the step task in the mini program alone', async () => {
  const idsFor = async (headers: Record<string, string>) => {
    const request = server.signed('GET', '/api/v1/tasks?page_size=100', undefined, server.logIn().token)
    const { data } = (await server.app.inject({ ...request, headers: { ...request.headers, ...headers } })).json()
    return data.list.map(({ id }: { id: number }) => id)
  }
  expect(await idsFor({})).not.toContain(TASK)
  expect(await idsFor({ 'x-client-host': 'mini-program' })).toContain(TASK)
})
