import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import { laddersOf } from '../../sales/ladders'
import { balanceOf, book, earnedSince } from '../../eggs/ledger'
import { CREATOR, POTTERY_CLERK, POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_OWNER } from '../../samples/members'
import { erase } from '../../members/leaving'
import { addMember } from '../../members/members'
import { ladderOf } from '../../tasks/welfare'
import { dayAfter, dayText } from '../../time'
import { openServer, uploaded, type TestServer } from '../../testing'

const DAY = 24 * 3600_000
const [TEA, POTTERY, GUEST] = [TEA_HOUSE_OWNER, POTTERY_OWNER, CREATOR]

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Here all members are somebody's: the clock acts for no shop, and everybody can win.
  server.db.run('DELETE FROM sample_member')
})
afterAll(() => server.close())

const eggs = (memberId: number) => balanceOf(server.db, memberId)
const publish = (fields: object = {}) =>
  server.logIn(TEA).post('/merchant/tasks', { taskType: 'checkin', title: '喝一盏白茶', points: '30', quantity: '3', ...fields })

it('pays all places at once, each accepted work out of them, and gives back what is left', async () => {
  const merchant = server.logIn(TEA)
  const guest = server.logIn(GUEST)
  // What the owner may only spend on goods pays no reward.
  book(server.db, { memberId: TEA, amount: 500, kind: 'activity', title: '签到', source: 'bound' }, server.now())
  const before = eggs(TEA)
  const endDate = dayAfter(dayText(server.now()), 3)
  const [{ id }] = await Promise.all([1, 2].map(() => publish({ endDate, idempotency_key: 'once' })))
  expect(eggs(TEA)).toBe(before - 90)

  const admin = server.logIn(TEA_HOUSE_ADMIN)
  await expect(admin.post(`/tasks/${id}/claim`)).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
  // Learns before publishing whether the owner's eggs are enough, not how many there are.
  for (const [more, is_short] of [
    [0, false],
    [1, true],
  ] as const)
    expect(await admin.get(`/merchant/task-agreement?total_budget=${eggs(TEA) - 500 + more}`)).toEqual({
      content: expect.any(String),
      is_short,
      most_reward: 10_000,
      most_reason: '',
    })
  const { record_id } = await guest.post(`/tasks/${id}/claim`)
  await guest.post(`/tasks/${id}/proof`, { images: [uploaded()], content: '很香' })
  server.pass(DAY)
  expect(await merchant.get(`/tasks/detail/${id}`)).toMatchObject({ is_own: true, waiting_work: 1 })
  expect(await merchant.get(`/merchant/task-applications/${record_id}`)).toMatchObject({
    application: { status: 0, submission_content: '很香', reward_amount: 30 },
  })

  const answers = await Promise.allSettled(
    [1, 2].map(() => merchant.post(`/merchant/task-applications/${record_id}/approve`, { notes: '拍得真好' })),
  )
  expect(answers.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  expect(await guest.get(`/tasks/detail/${id}`)).toMatchObject({ approval_note: '拍得真好', reject_reason: '' })
  expect(
    server.db.one('SELECT content FROM notification WHERE member_id = :GUEST AND biz_id = :id ORDER BY id DESC', { GUEST, id }),
  ).toMatchObject({
    content: expect.stringContaining('拍得真好'),
  })
  server.pass(4 * DAY)
  await merchant.get('/merchant/tasks')
  server.pass(DAY)
  await merchant.get('/merchant/tasks')
  const paid = 'SELECT SUM(amount) FROM ledger WHERE member_id = :GUEST AND title = :title'
  expect(server.db.value(paid, { GUEST, title: '喝一盏白茶' })).toBe(30)
  expect(eggs(TEA)).toBe(before - 30)
  expect(server.db.all("SELECT content FROM notification WHERE member_id = :TEA AND title = '任务结束了'", { TEA })).toEqual([
    { content: '「喝一盏白茶」没用完的 60 枚金蛋退回来了。' },
  ])
})

it('gives nobody eggs back for places that no owner has paid', async () => {
  const task = server.db.one<{ id: number; ends_at: number }>(
    `SELECT t.id, t.ends_at FROM task t JOIN task_budget b ON b.task_id = t.id
      WHERE b.payer_id = ${POTTERY} AND b.rest > 0 AND t.ends_at > :now`,
    { now: server.now() },
  )!
  const owner = server.logIn(POTTERY)
  const before = eggs(POTTERY)
  expect(await owner.get('/integral/account')).toMatchObject({ frozen_integral: 0 })
  server.db.update('task', task.id, { ends_at: server.now() - DAY })
  server.pass(6000)
  await owner.get('/merchant/tasks')
  expect(eggs(POTTERY)).toBe(before)
  server.db.update('task', task.id, { ends_at: task.ends_at })
})

/** Taken part in, and handed in. */
async function work(memberId: number, id: number): Promise<number> {
  const member = server.logIn(memberId)
  const { record_id } = await member.post(`/tasks/${id}/claim`)
  await member.post(`/tasks/${id}/proof`, { images: [uploaded()] })
  return record_id as number
}
const accept = (record: number) => server.logIn(TEA).post(`/merchant/task-applications/${record}/approve`)

it('brings what the shop pays and nothing else, to one person no more in a day than gifts may', async () => {
  book(server.db, { memberId: TEA, amount: 30_000, kind: 'task', title: '', source: 'test' }, server.now())
  const standing = () => [
    server.db.one('SELECT growth FROM member WHERE id = :GUEST', { GUEST }),
    laddersOf(server.db, GUEST)[1]!.current_value,
    ladderOf(server.db, GUEST, server.now())[0]!.done,
    earnedSince(server.db, GUEST, 0),
  ]
  const before = standing()
  const records: number[] = []
  for (const points of ['6000', '4001']) records.push(await work(GUEST, (await publish({ points, quantity: '1' })).id))
  await accept(records[0]!)
  expect(standing()).toEqual(before)
  expect(await server.logIn(TEA).get('/integral-transfer/settings')).toMatchObject({ today_amount_remaining: 4000 })

  await expect(accept(records[1]!)).rejects.toMatchObject({ code: REFUSED.overLimit })
  server.pass(DAY)
  await accept(records[1]!)
})

it('lets a new owner pay one person no more in a day than new members may tip', async () => {
  const growth = server.db.value<number>('SELECT growth FROM member WHERE id = :TEA', { TEA })!
  server.db.update('member', TEA, { growth: 0 })
  server.pass(DAY)
  await expect(publish({ points: '51' })).rejects.toMatchObject({ code: REFUSED.overLimit })
  const records: number[] = []
  for (const member of [GUEST, GUEST, 12]) records.push(await work(member, (await publish({ points: '40', quantity: '1' })).id))
  await accept(records[0]!)
  await expect(accept(records[1]!)).rejects.toMatchObject({ code: REFUSED.overLimit })
  await accept(records[2]!)
  server.pass(DAY)
  await accept(records[1]!)
  server.db.update('member', TEA, { growth })
})

it('keeps the reward of work that waits when an appeal is accepted after the end', async () => {
  const { id } = await publish({ quantity: '2', endDate: dayText(server.now()) })
  const [waiting, rejected] = [await work(GUEST, id), await work(POTTERY_CLERK, id)]
  await server.logIn(TEA).post(`/merchant/task-applications/${rejected}/reject`, { notes: '看不清' })
  server.pass(2 * DAY)
  await server.logIn(TEA).get('/merchant/tasks')
  await server.logIn(POTTERY_CLERK).post('/task/appeal', { record_id: rejected, task_id: id, reason: '照片很清楚，请再看一次' })
  const had = eggs(TEA)
  await accept(rejected)
  expect(eggs(TEA)).toBe(had - 30)
  await accept(waiting)
  expect(eggs(TEA)).toBe(had - 30)
  server.pass(DAY)
  await server.logIn(TEA).get('/merchant/tasks')
})

it('frees the place of whoever closes their account before the shop has looked at their work', async () => {
  const { id: leaving } = addMember(server.db, {}, {}, server.now())
  server.db.insert('upload', { member_id: leaving, path: uploaded() })
  const before = eggs(TEA)
  const { id } = await publish({ points: '40', quantity: '1', endDate: dayAfter(dayText(server.now()), 3) })
  await work(leaving, id)
  await expect(server.logIn(GUEST).post(`/tasks/${id}/claim`)).rejects.toMatchObject({ code: TASK_REFUSED.full })
  erase(server.db, leaving, server.now())
  await server.logIn(GUEST).post(`/tasks/${id}/claim`)
  server.pass(5 * DAY)
  for (let look = 0; look < 2; look++) {
    await server.logIn(TEA).get('/merchant/tasks')
    server.pass(6000)
  }
  expect(eggs(TEA)).toBe(before)
})

it('refuses what cannot be paid or makes no sense, and takes nothing for it', async () => {
  const before = eggs(TEA)
  for (const fields of [
    { points: '12.5' },
    { points: '0' },
    { quantity: '-2' },
    { points: '90000', quantity: '90000' },
    { endDate: '2020-01-01' },
    { startDate: '2099-02-03', endDate: '2099-02-02' },
    { title: ' ' },
  ])
    await expect(publish(fields), JSON.stringify(fields)).rejects.toThrow()
  expect(eggs(TEA)).toBe(before)
})

it('shows and decides nothing of another merchant, and all of a batch or none', async () => {
  const [tea, pottery] = [server.logIn(TEA), server.logIn(POTTERY)]
  const { list } = await tea.get('/merchant/quick-audit/list?type=all')
  const ownTaskIds = (list as { id: number }[]).map(({ id }) => id)
  const [foreign] = (await pottery.get('/merchant/quick-audit/list')).list as { id: number }[]
  expect(ownTaskIds.length).toBeGreaterThan(1)
  expect(ownTaskIds).not.toContain(foreign!.id)

  await expect(tea.post('/merchant/quick-audit/batch-approve', { ids: [] })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(tea.get(`/merchant/task-applications/${foreign!.id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(tea.post('/merchant/quick-audit/batch-approve', { ids: [...ownTaskIds, foreign!.id] })).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
  await expect(server.logIn(GUEST).get('/merchant/task-applications')).rejects.toMatchObject({ code: REFUSED.notAllowed })
  expect(await tea.get('/merchant/quick-audit/stats')).toMatchObject({ pending: ownTaskIds.length })

  await tea.post('/merchant/quick-audit/batch-reject', { ids: ownTaskIds, reason: '' })
  expect(await tea.get('/merchant/quick-audit/stats')).toMatchObject({ pending: 0, today: ownTaskIds.length })
})

it('hides a paused task, and one that has not begun, from everybody else', async () => {
  const member = server.logIn(GUEST)
  const found = async (title: string) =>
    ((await member.get(`/tasks?limit=100&keyword=${encodeURIComponent(title)}`)).list as { title: string }[]).filter(
      (task) => task.title === title,
    ).length
  const { id } = await publish({ title: '等一等的任务', paused: true })
  expect(await found('等一等的任务')).toBe(0)
  await expect(member.post(`/tasks/${id}/claim`)).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
  for (const path of [`/tasks/detail/${id}`, `/geo/square/task/${id}`, `/tasks/${id}/verify-assets`]) {
    await expect(member.get(path)).rejects.toThrow('暂停')
    await server.logIn(TEA).get(path)
  }
  const post = { content: '看看这个', related_content: JSON.stringify({ type: 'task', target_id: id }) }
  await expect(member.post('/community/posts', post)).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(server.logIn(POTTERY).post(`/merchant/tasks/${id}/resume`)).rejects.toMatchObject({ code: REFUSED.notThere })
  await server.logIn(TEA).post(`/merchant/tasks/${id}/resume`)
  expect(await found('等一等的任务')).toBe(1)

  await publish({ title: '后天开始的任务', startDate: dayAfter(dayText(server.now()), 2) })
  expect(await found('后天开始的任务')).toBe(0)
  server.pass(2 * DAY)
  expect(await found('后天开始的任务')).toBe(1)
})

it('counts each task under one kind', async () => {
  const { core_metrics, type_distribution } = await server.logIn(TEA).get('/merchant/task-statistics?period=7d')
  expect(type_distribution.reduce((sum: number, { count }: { count: number }) => sum + count, 0)).toBe(core_metrics.total_tasks)
})
