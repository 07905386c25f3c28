import { afterAll, beforeAll, expect, it } from 'vitest'
import { balanceOf } from '../domain/ledger'
import { dayAfter, dayText } from '../time'
import { openServer, uploaded, type TestServer } from '../testing'

const DAY = 24 * 3600_000
const [TEA, POTTERY, GUEST] = [7, 4, 2]

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const eggs = (memberId: number) => balanceOf(server.db, memberId)
const publish = (fields: object = {}) =>
  server.logIn(TEA).post('/merchant/tasks', { taskType: 'checkin', title: '喝一盏白茶', points: '30', quantity: '3', ...fields })

it('pays all places at once, each accepted work out of them, and gives back what is left', async () => {
  const merchant = server.logIn(TEA)
  const guest = server.logIn(GUEST)
  const [before, had] = [eggs(TEA), eggs(GUEST)]
  const endDate = dayAfter(dayText(server.now()), 3)
  const [{ id }] = await Promise.all([1, 2].map(() => publish({ endDate, idempotency_key: 'once' })))
  expect(eggs(TEA)).toBe(before - 90)

  await expect(server.logIn(5).post(`/tasks/${id}/claim`)).rejects.toMatchObject({ code: 40006 })
  const { record_id } = await guest.post(`/tasks/${id}/claim`)
  await guest.post(`/tasks/${id}/proof`, { images: [uploaded()], content: '很香' })
  server.pass(DAY)
  expect(await merchant.get(`/merchant/task-applications/${record_id}`)).toMatchObject({
    application: { status: 0, submission_content: '很香', reward_amount: 30 },
  })

  const answers = await Promise.allSettled([1, 2].map(() => merchant.post(`/merchant/task-applications/${record_id}/approve`)))
  expect(answers.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  await guest.post(`/unified/records/${record_id}/claim-reward`)
  server.pass(4 * DAY)
  await merchant.get('/merchant/tasks')
  server.pass(DAY)
  await merchant.get('/merchant/tasks')
  expect(eggs(GUEST)).toBe(had + 30)
  expect(eggs(TEA)).toBe(before - 30)
})

it('refuses what cannot be paid or makes no sense, and takes nothing for it', async () => {
  const before = eggs(TEA)
  for (const fields of [
    { points: '12.5' },
    { points: '0' },
    { quantity: '' },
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
  const own = (list as { id: number }[]).map(({ id }) => id)
  const [foreign] = (await pottery.get('/merchant/quick-audit/list')).list as { id: number }[]
  expect(own.length).toBeGreaterThan(1)
  expect(own).not.toContain(foreign!.id)

  await expect(tea.get(`/merchant/task-applications/${foreign!.id}`)).rejects.toMatchObject({ code: 404 })
  await expect(tea.post('/merchant/quick-audit/batch-approve', { ids: [...own, foreign!.id] })).rejects.toMatchObject({ code: 404 })
  await expect(server.logIn(GUEST).get('/merchant/task-applications')).rejects.toMatchObject({ code: 403 })
  expect(await tea.get('/merchant/quick-audit/stats')).toMatchObject({ pending: own.length })

  await tea.post('/merchant/quick-audit/batch-reject', { ids: own, reason: '' })
  expect(await tea.get('/merchant/quick-audit/stats')).toMatchObject({ pending: 0, today: own.length })
})

it('hides a paused task, and one that has not begun, from everybody else', async () => {
  const member = server.logIn(GUEST)
  const found = async (title: string) =>
    ((await member.get(`/tasks?limit=100&keyword=${encodeURIComponent(title)}`)).list as { title: string }[]).filter(
      (task) => task.title === title,
    ).length
  const { id } = await publish({ title: '等一等的任务', paused: true })
  expect(await found('等一等的任务')).toBe(0)
  await expect(member.post(`/tasks/${id}/claim`)).rejects.toMatchObject({ code: 40006 })
  await expect(server.logIn(POTTERY).post(`/merchant/tasks/${id}/resume`)).rejects.toMatchObject({ code: 404 })
  await server.logIn(TEA).post(`/merchant/tasks/${id}/resume`)
  expect(await found('等一等的任务')).toBe(1)

  await publish({ title: '后天开始的任务', startDate: dayAfter(dayText(server.now()), 2) })
  expect(await found('后天开始的任务')).toBe(0)
  server.pass(2 * DAY)
  expect(await found('后天开始的任务')).toBe(1)
})
