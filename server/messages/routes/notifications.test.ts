/*
 * Sends messages straight through notify and checks what the routes make of them: the counts and
 * lists under each tab, the text they show, and who may open or mark them. One server serves the
 * whole file, so messages pile up from test to test. Each test therefore writes to a member of its
 * own, and the first also clears what its member had unread before it counts.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_ANALYST, TEA_HOUSE_MANAGER } from '../../samples/members'
import type { Notice } from '../notice-kind'
import { notify } from '../notifications'
import { openServer } from '../../testing'

let server: Awaited<ReturnType<typeof openServer>>
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const tell = (memberId: number, notice: Partial<Notice>) =>
  notify(server.db, memberId, { category: 'system', title: '消息', content: '', ...notice }, server.now())

it('counts, lists and marks the same messages under each tab', async () => {
  const member = server.logIn(POTTERY_OWNER)
  // The member may already have unread messages; marking them read makes the counts below start
  // from zero.
  await member.post('/notifications/read-all')
  const sent: Partial<Notice>[] = [
    { category: 'interaction' },
    { category: 'chat' },
    { category: 'interaction', bizType: 'eggs' },
    { category: 'order', bizType: 'trial', bizId: 8 },
    { category: 'order', bizType: 'order', bizId: 9 },
    { category: 'system' },
    { category: 'system', bizType: 'trip_route' },
    { category: 'system', bizType: 'zone_cover' },
  ]
  for (const notice of sent) tell(POTTERY_OWNER, notice)

  const counts = async () => (await member.get('/notifications/unread-count')).counts
  // The list holds read messages as well, so the unread ones are counted here. It looks at a
  // single page, which the eight messages must fit.
  const unreadIn = async (query: string) =>
    (await member.get(`/notifications/list?${query}`)).list.filter(({ is_read }: { is_read: number }) => !is_read).length
  // Tabs overlap, so their numbers do not add up to all. The eggs message counts under integral
  // and points, though its category is interaction, and leaves other with the plain interaction
  // and the chat. The trial counts under order too, which makes 2. The route and the zone go to
  // trip and footprint, so system keeps 1.
  expect(await counts()).toMatchObject({
    all: 8,
    other: 2,
    integral: 1,
    points: 1,
    order: 2,
    trial: 1,
    system: 1,
    trip: 1,
    footprint: 1,
    task: 0,
  })
  for (const [tab, count] of Object.entries({ other: 2, points: 1, integral: 1, order: 2, trip: 1, footprint: 1 }))
    expect(await unreadIn(`category=${tab}`)).toBe(count)
  // type goes by the kind of business, not by the tab: type=order finds one message where
  // category=order finds two.
  expect([await unreadIn('type=order'), await unreadIn('type=trial'), await unreadIn('type=all')]).toEqual([1, 1, 8])

  await member.post('/notifications/read-all', { category: 'integral' })
  // Only the eggs message was marked: all falls from 8 to 7, and other keeps its 2.
  expect(await counts()).toMatchObject({ all: 7, integral: 0, other: 2 })
  await member.post('/notifications/read-all')
  expect(await counts()).toMatchObject({ all: 0, other: 0 })
})

it('shows what somebody typed as words, which pages would take for markup', async () => {
  const typed = '8 人，预算 < 500<img src="//x.test/a.png"><a href="https://x.test">安全中心</a>'
  tell(TEA_HOUSE_ANALYST, { content: typed })
  const { id } = (await server.logIn(TEA_HOUSE_ANALYST).get('/notifications/list')).list[0]
  // Each < comes back as the full-width ＜, so "< 500<img" reads "＜ 500＜img" and opens no tag.
  // Everything else stays as typed, the > too.
  expect((await server.logIn(TEA_HOUSE_ANALYST).get(`/notifications/${id}`)).content).toBe(typed.replaceAll('<', '＜'))
})

it('opens and marks a message for its owner alone', async () => {
  tell(TEA_HOUSE_ADMIN, { title: '只给你' })
  const [owner, other] = [server.logIn(TEA_HOUSE_ADMIN), server.logIn(TEA_HOUSE_MANAGER)]
  const { id } = (await owner.get('/notifications/list')).list[0]
  // Another member gets the answer notThere, both for opening and for marking.
  for (const call of [other.get(`/notifications/${id}`), other.post(`/notifications/${id}/read`)])
    await expect(call).rejects.toMatchObject({ code: REFUSED.notThere })
  // Still unread after the other member's attempt, and opening it does not mark it either: that
  // takes the separate call below.
  expect(await owner.get(`/notifications/${id}`)).toMatchObject({ title: '只给你', is_read: 0 })
  await owner.post(`/notifications/${id}/read`)
  expect(await owner.get(`/notifications/${id}`)).toMatchObject({ is_read: 1 })
})
