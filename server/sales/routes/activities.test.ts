import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, POTTERY_ADMIN, POTTERY_MANAGER, POTTERY_OWNER, STUDENT, TEA_HOUSE_ANALYST } from '../../samples/members'
import { MEMBER_DAY } from '../../eggs/unseen-work'
import { closeShops } from '../../members/leaving'
import { addMember } from '../../members/members'
import { openServer, type TestServer } from '../../testing'
import { DAY, HOUR } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const words = { real_name: '阿青', phone: '13800000003', remark: '杯子' }
const eggs = async (id: number) => (await server.logIn(id).get('/integral/account')).available_integral ?? 0
const checkIn = async (code: string) =>
  (await server.app.inject({ method: 'POST', url: '/dev/activities/check-in', payload: { code } })).json()

it('gives the last place to one of all who want it, and to others once it is cancelled', async () => {
  const join = (id: number) => server.logIn(id).post('/activity-registrations', { activity_id: 2, ...words })
  await expect(server.logIn(CREATOR).post('/activity-registrations', { activity_id: 2, ...words, remark: ' ' })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  const tries = await Promise.allSettled([2, 3, 4, 5, 6].map(join))
  const winner = tries.findIndex(({ status }) => status === 'fulfilled') + 2
  expect(tries.filter(({ status }) => status === 'fulfilled')).toHaveLength(1)
  const { registration_id } = await join(winner)
  const detail = () => server.visitor.get('/activity/detail?activity_id=2')
  // Who brings a friend now gets nothing: there is no place for them.
  expect(await detail()).toMatchObject({ participants: 12, invite_config: { enabled: false } })

  const other = winner === 2 ? 3 : 2
  await expect(server.logIn(other).get(`/activity-registrations/${registration_id}/voucher`)).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
  await expect(server.logIn(other).post(`/activity-registrations/${registration_id}/cancel`)).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
  const voucher = () => server.logIn(winner).get(`/activity-registrations/${registration_id}/voucher`)
  const { verify_code } = await voucher()
  await server.logIn(winner).post(`/activity-registrations/${registration_id}/cancel`)
  await server.logIn(winner).post(`/activity-registrations/${registration_id}/cancel`)
  expect(await detail()).toMatchObject({ participants: 11, invite_config: { enabled: true } })
  expect(await voucher()).toMatchObject({ verify_code: '', status: 1 })
  expect(await checkIn(verify_code)).toMatchObject({ message: '这次报名已经取消' })
  await join(other)
})

it('keeps no name where only the number was asked for', async () => {
  server.db.run(`UPDATE activity SET fields = '{"phone":true}' WHERE id = 5`)
  const { registration_id } = await server.logIn(POTTERY_MANAGER).post('/activity-registrations', { activity_id: 5, ...words })
  const voucher = await server.logIn(POTTERY_MANAGER).get(`/activity-registrations/${registration_id}/voucher`)
  expect(voucher).toMatchObject({ real_name: '', phone: words.phone })
})

it("promises eggs to guests while there are places, and none to the shop's own people, but to the friends whom they ask", async () => {
  const promisesTo = async (who: Pick<typeof server.visitor, 'get'>) => {
    const { reward_text, friend_reward_text, rules } = await who.get('/activity/detail?activity_id=2')
    const { list } = await who.get('/brand-activity/list?brand_id=4')
    const { extra_text } = list.find(({ type }: { type: string }) => type === 'activity')
    const scanned = (await who.get('/h5/scan/activity?activity_id=2&type=')).data.activity
    expect(scanned.rules).toEqual(rules)
    const says = (words: string) => rules.some((rule: string) => rule.includes(words))
    return [reward_text, friend_reward_text, extra_text, says('到账'), says('朋友')]
  }
  const { taken, quota } = server.db.one<{ taken: number; quota: number }>('SELECT taken, quota FROM activity WHERE id = 2')!
  const take = (places: number) => server.db.run('UPDATE activity SET taken = :places WHERE id = 2', { places })
  const promise = '到场得 40 枚金蛋'
  take(quota - 1)
  expect(await promisesTo(server.visitor)).toEqual([promise, promise, '得 40 枚金蛋', true, true])
  expect(await promisesTo(server.logIn(POTTERY_MANAGER))).toEqual(['', promise, '', false, true])

  take(quota)
  expect(await promisesTo(server.visitor)).toEqual(['', '', '', true, false])
  take(taken)
})

it('pays at the door, once, also whoever brought the friend', async () => {
  const openLink = (who: number, inviter_user_id: number) =>
    server.logIn(who).post('/activity-invite/entry', { inviter_user_id, activity_type: 'marketing', activity_id: '1' })
  async function register(who: number) {
    const { registration_id: id } = await server.logIn(who).post('/activity-registrations', { activity_id: 1, ...words })
    return { id, code: server.db.value<string>('SELECT code FROM activity_registration WHERE id = :id', { id })! }
  }
  const first = await register(TEA_HOUSE_ANALYST)
  await openLink(STUDENT, TEA_HOUSE_ANALYST)
  const { id, code } = await register(STUDENT)
  // Friends open each other's links, also when they are going anyway.
  await openLink(TEA_HOUSE_ANALYST, CREATOR)
  const before = [await eggs(TEA_HOUSE_ANALYST), await eggs(STUDENT)]
  await checkIn(code)
  expect(await checkIn(code)).toMatchObject({ message: '这个码已经用过了' })
  expect([await eggs(TEA_HOUSE_ANALYST), await eggs(STUDENT)]).toEqual([before[0]! + 10, before[1]! + 35])
  await checkIn(first.code)
  expect([await eggs(TEA_HOUSE_ANALYST), await eggs(STUDENT)]).toEqual([before[0]! + 40, before[1]! + 35])
  await expect(server.logIn(STUDENT).post(`/activity-registrations/${id}/cancel`)).rejects.toMatchObject({
    code: REFUSED.notNow,
  })
})

it('tells of a beginning, pays online activities at their end, and then begins anew', async () => {
  const member = server.logIn(POTTERY_ADMIN)
  await expect(member.post('/activity-registrations', { activity_id: 3, ...words })).rejects.toMatchObject({ message: '报名还没有开始' })
  await member.post('/activity-reminders', { activity_id: 3 })
  const { registration_id } = await member.post('/activity-registrations', { activity_id: 7, phone: '' })
  server.pass(51 * HOUR)
  expect((await server.visitor.get('/activity/detail?activity_id=3')).time_status).toBe('ongoing')
  expect(server.db.all("SELECT title FROM notification WHERE member_id = 10 AND biz_type = 'activity'")).toEqual([
    { title: '你等的活动开始报名了' },
  ])
  server.pass(4 * DAY)
  expect(await server.logIn(POTTERY_ADMIN).get('/activity-registrations')).toMatchObject({
    list: [{ id: registration_id, status: 2 }],
    counts: { completed: 1 },
  })
  expect(
    server.db.all("SELECT amount FROM ledger WHERE source = 'registration:' || :registration_id", {
      registration_id: String(registration_id),
    }),
  ).toEqual([{ amount: 20 }])
  // Not in an empty room: many are back, and some of the sample members come first.
  const next = await server.logIn(POTTERY_ADMIN).get('/activity/detail?activity_id=7')
  expect(next).toMatchObject({ has_joined: false })
  expect(next.participants).toBeGreaterThan(20)

  // Nobody is sent to an activity that came and went while the server was off: they hear of the next one.
  await server.logIn(POTTERY_ADMIN).post('/activity-reminders', { activity_id: 3 })
  const newsAfter = async (hours: number) => {
    server.pass(hours * HOUR)
    const { time_status } = await server.visitor.get('/activity/detail?activity_id=3')
    const sql = "SELECT COUNT(*) FROM notification WHERE member_id = 10 AND title = '你等的活动开始报名了'"
    return [time_status, server.db.value(sql)]
  }
  expect([await newsAfter(6 * 24), await newsAfter(4 * 24)]).toEqual([
    ['upcoming', 1],
    ['ongoing', 2],
  ])
})

it('takes guests as having come where nobody stands at the door, and tells those of a shop that closes', async () => {
  const ownServer = await openServer()
  const guest = () => ownServer.logIn(CREATOR)
  const { db } = ownServer
  // Somebody runs the pottery.
  ownServer.logIn(POTTERY_OWNER)
  const [market, pottery] = await Promise.all(
    [5, 2].map(async (activity_id) => (await guest().post('/activity-registrations', { activity_id, ...words })).registration_id),
  )
  const isChecked = async (id: number) => (await guest().get(`/activity-registrations/${id}/voucher`)).needs_verify
  expect([await isChecked(market), await isChecked(pottery)]).toEqual([0, 1])
  closeShops(db, POTTERY_OWNER, ownServer.now())
  expect(await guest().get(`/activity-registrations/${pottery}/voucher`)).toMatchObject({ status: 1, verify_code: '' })
  // As data of an older version, in which nobody noted how far the clock had looked.
  db.run('DELETE FROM settled_ends')
  ownServer.pass(7 * DAY)
  expect(await guest().get(`/activity-registrations/${market}/voucher`)).toMatchObject({ checked_in: true })
  expect(db.all("SELECT amount, bound FROM ledger WHERE source GLOB 'registration:*'")).toEqual([{ amount: 20, bound: 20 }])
  expect(
    db.all("SELECT title FROM notification WHERE member_id = :CREATOR AND biz_type = 'registration' ORDER BY id", { CREATOR }),
  ).toEqual([{ title: '活动取消了' }, { title: '活动金蛋到账了' }])
  await ownServer.close()
})

it('pays nobody later who did not come while somebody stood at the door, nor for what ended before the clock looked', async () => {
  const ownServer = await openServer()
  const { db } = ownServer
  const lookIn = () => ownServer.logIn(POTTERY_OWNER).get('/merchant/dashboard')
  await lookIn()
  const join = async (activity_id: number) =>
    (await ownServer.logIn(STUDENT).post('/activity-registrations', { activity_id, ...words })).registration_id
  const [pottery, market] = [await join(2), await join(5)]
  for (let hours = 0; hours < 60; hours += 12) {
    ownServer.pass(12 * HOUR)
    await lookIn()
  }
  db.run('UPDATE activity_registration SET ends_at = :past WHERE id = :market', { market, past: ownServer.now() - 30 * DAY })
  ownServer.pass(2 * DAY + HOUR)
  for (const id of [pottery, market])
    expect(await ownServer.logIn(STUDENT).get(`/activity-registrations/${id}/voucher`)).toMatchObject({
      is_over: true,
      checked_in: false,
      reward_text: '',
    })
  await ownServer.close()
})

it('brings whoever invites friends to what nobody watches no more than a day may, however many they are', async () => {
  const ownServer = await openServer()
  const newcomer = (no: number) => addMember(ownServer.db, { phone: `1370000${1000 + no}` }, {}, ownServer.now()).id
  const inviter = newcomer(0)
  for (let no = 1; no <= 40; no++) {
    const friend = ownServer.logIn(newcomer(no))
    await friend.post('/activity-invite/entry', { inviter_user_id: inviter, activity_type: 'marketing', activity_id: '5' })
    await friend.post('/activity-registrations', { activity_id: 5, ...words })
  }
  const balances: number[] = []
  for (let day = 1; day <= 8; day++) {
    ownServer.pass(DAY)
    balances.push((await ownServer.logIn(inviter).get('/user/profile')).available_integral)
  }
  expect(balances.filter((sum) => sum > 0)[0]).toBe(MEMBER_DAY)
  expect(balances.at(-1)).toBe(400)
  await ownServer.close()
})
