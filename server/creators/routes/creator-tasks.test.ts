import { afterAll, beforeAll, expect, it } from 'vitest'
import { CREATOR, POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_MANAGER } from '../../samples/members'
import { openServer, uploaded, type TestServer } from '../../testing'
import { DAY, timeText } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('is for creators alone: nobody else finds, reads or joins one', async () => {
  const [other, task_id] = [server.logIn(TEA_HOUSE_MANAGER), 205]
  expect(await other.get('/daren/tasks')).toMatchObject({ list: [], total: 0, is_daren: false })
  expect((await other.get('/daren/recommend-tasks')).list).toEqual([])
  await expect(other.get(`/tasks/detail/${task_id}`)).rejects.toThrow('不存在')
  await expect(other.post('/daren/tasks/claim', { task_id })).rejects.toThrow('不存在')
  await expect(other.post(`/tasks/${task_id}/claim`)).rejects.toThrow('不存在')
  for (const path of ['/tasks?per_page=100', '/geo/square/tasks?per_page=100', '/task/ranking?per_page=100'])
    expect((await server.visitor.get(path)).list.filter(({ id }: { id: number }) => id > 200)).toEqual([])
})

it('is done and paid like every task, and its place is kept', async () => {
  const [creator, task_id] = [server.logIn(TEA_HOUSE_ADMIN), 205]
  const find = async (path: string) => (await creator.get(path)).list.find(({ id }: { id: number }) => id === task_id)
  expect(await find('/daren/recommend-tasks?type=promotion')).toMatchObject({ status: 'available', reward_integral: 150 })
  await creator.post('/daren/tasks/claim', { task_id })
  const { record_id, end_time } = await creator.get(`/tasks/detail/${task_id}`)
  const { duration } = await find('/daren/tasks?per_page=50')
  expect(timeText(server.now() + duration * DAY).slice(0, 10)).toBe(end_time.slice(0, 10))
  // Its brand is run by member 4. Whoever takes part goes on while it is paused; nobody else finds it.
  const shop = server.logIn(POTTERY_OWNER)
  await shop.post(`/merchant/tasks/${task_id}/pause`)
  const others = (await server.logIn(CREATOR).get('/daren/tasks?per_page=50')).list
  expect(others.some(({ id }: { id: number }) => id === task_id)).toBe(false)
  server.pass(2 * DAY)
  expect(await find('/daren/recommend-tasks?status=')).toMatchObject({ status: 'in_progress', progress: 33 })
  expect(await find('/daren/recommend-tasks')).toBeUndefined()
  await creator.post(`/tasks/${task_id}/submit`, { images: [uploaded()] })
  await shop.post(`/merchant/task-applications/${record_id}/approve`)
  expect(await find('/daren/tasks?status=completed')).toMatchObject({ remain_count: 10 })
})
