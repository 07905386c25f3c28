import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, NEWCOMER, POTTERY_ADMIN, TEA_HOUSE_CLERK } from '../../samples/members'
import { openServer, uploaded, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('ranks tasks by those who joined, and members by what they finished in the period', async () => {
  const { visitor } = server
  const tasks = (await visitor.get('/task/ranking?type=popular')).list as { participants: number; title: string }[]
  expect(tasks.map(({ participants }) => participants)).toEqual(tasks.map(({ participants }) => participants).sort((a, b) => b - a))
  const ever = (await visitor.get('/task/ranking?type=completion')).list as { completed_tasks: number }[]
  const week = (await visitor.get('/task/ranking?type=completion&period=week')).list as { completed_tasks: number }[]
  expect(ever[0]!.completed_tasks).toBeGreaterThan(week[0]?.completed_tasks ?? 0)
  await expect(visitor.get('/task/ranking?type=constructor')).rejects.toMatchObject({ code: REFUSED.badRequest })
})

it('puts members without tasks last on the boards, and tells everybody their own place', async () => {
  const member = await server.logIn(NEWCOMER)
  const { top3, list, myRank, my_entry } = await member.get('/task/ranking?type=total')
  expect([...top3, ...list].map(({ rank }: { rank: number }) => rank)).toEqual([...top3, ...list].map((_, i) => i + 1))
  expect(my_entry).toMatchObject({ id: 12, completed_tasks: 0 })
  expect(myRank).toBeGreaterThan(3)
})

it('counts followers of a topic once, and leaves topics to their category', async () => {
  const member = await server.logIn()
  await member.post('/content-topic/1/follow')
  expect(await member.post('/content-topic/1/follow')).toEqual({ is_followed: true, followers_count: 3 })
  expect((await member.get('/topics?category=browse')).list).toMatchObject([{ id: 1, is_followed: true, followers_count: 3 }])
  expect(await member.delete('/content-topic/1/follow')).toEqual({ is_followed: false, followers_count: 2 })
  expect((await server.visitor.get('/topics?category=ad')).list).toEqual([])
  // A topic belongs to a kind of task; first steps are of several.
  expect((await server.visitor.get('/topics?category=newbie')).list).toMatchObject([{ id: 1 }])
})

it('tells why somebody may not comment, and keeps a visit with its photos and place', async () => {
  expect(await server.visitor.get('/tasks/1/comment-permission')).toMatchObject({ can_comment: false, reason: 'login_required' })
  const member = await server.logIn(POTTERY_ADMIN)
  expect(await member.get('/tasks/1/comment-permission')).toMatchObject({ reason: 'task_not_completed' })
  // The tea house's own people can't do its task, so nobody sends them there.
  expect(await server.logIn(TEA_HOUSE_CLERK).get('/tasks/22/comment-permission')).toMatchObject({ can_comment: false, reason: '' })
  const guest = server.logIn(CREATOR)
  expect(await guest.get('/tasks/22/comment-permission')).toMatchObject({ can_comment: true })
  server.db.insert('brand_staff', { member_id: CREATOR, brand_id: 7, store_id: 0, role: 'staff' })
  expect(await guest.get('/tasks/22/comment-permission')).toMatchObject({ can_comment: false, reason: '' })
  await expect(guest.post('/tasks/22/comments', { content: '我们店真好' })).rejects.toMatchObject({ code: REFUSED.barred })
  await member.post('/tasks/1/submit', { content: '喝到了', photos: [uploaded()], location: '湖滨' })
  const proof = server.db.value<string>('SELECT proof FROM participation WHERE id = 29')!
  expect(JSON.parse(proof)).toMatchObject({ images: [uploaded()], location: '湖滨' })
  await expect(member.post('/review/store', { store_id: 1, rating: 6, content: '坐下就不想走' })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  const review = (images: string[]) => member.post('/review/store', { store_id: 1, rating: 5, content: '坐下就不想走', images })
  await expect(review([])).rejects.toMatchObject({ code: REFUSED.barred })
  // The member works in store 8.
  for (const store_id of [1, 8])
    server.db.insert('check_in', { member_id: POTTERY_ADMIN, store_id, day: `2026-01-0${store_id}`, points: 0, created_at: server.now() })
  const { store_ids, reward } = await member.get('/review/store/visits')
  expect([store_ids.includes(1), store_ids.includes(8), reward]).toEqual([true, false, 100])
  await expect(member.post('/review/store', { store_id: 8, rating: 5, content: '自己家真好' })).rejects.toMatchObject({
    code: REFUSED.barred,
  })
  const answer = await server.app.inject(
    server.signed('POST', '/api/v1/review/store', { store_id: 1, rating: 5, content: '坐下就不想走', images: [uploaded()] }, member.token),
  )
  expect(answer.json().rewards).toContainEqual({ message: '晒图评价门店', amount: reward, coin: 'eggs' })
  await expect(review([])).rejects.toMatchObject({ code: REFUSED.barred })
})
