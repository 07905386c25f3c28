import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CUSTOMER_KNOWN } from '@/api/codes/customer'
import { balanceOf } from '../../eggs/ledger'
import { issuePass } from '../../memberships/brand-passes'
import { CREATOR, PLAIN_MEMBER, POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_CLERK, TEA_HOUSE_OWNER, samplePhone } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const [TEA, POTS] = [TEA_HOUSE_OWNER, POTTERY_OWNER]
const SCAN = { channel_id: 71, scene_type: 'qrcode' }
const names = async (query: string, member = TEA) => {
  const { list } = await server.logIn(member).get(`/private-domain/customers?per_page=100&${query}`)
  return list.map(({ name }: { name: string }) => name)
}

it('shows merchants their own customers alone, without the numbers of members', async () => {
  const merchant = server.logIn(TEA)
  const before = (await merchant.get('/private-domain/statistics?period=week')).customers.total
  const card = { name: '新来的客人', phone: '13900001111', wechat_id: 'Guest1', notes: '' }
  await merchant.post('/private-domain/customers', card)
  for (const again of [
    { ...card, wechat_id: '' },
    { ...card, phone: '(+86) 139-0000 1111', wechat_id: '' },
    { ...card, phone: '', wechat_id: 'guest1' },
  ])
    await expect(merchant.post('/private-domain/customers', again)).rejects.toMatchObject({ code: CUSTOMER_KNOWN })
  for (const wrong of [{ name: ' ' }, { phone: '', wechat_id: '' }, { phone: 'abc' }])
    await expect(merchant.post('/private-domain/customers', { ...card, ...wrong })).rejects.toMatchObject({ code: REFUSED.badRequest })

  const { customers, recent_activities } = await merchant.get('/private-domain/statistics?period=recent&limit=4')
  expect([customers.total, recent_activities.length]).toEqual([before + 1, 4])
  expect(recent_activities[0]).toMatchObject({ name: '新来的客人', phone: '139****1111' })
  for (const keyword of ['GUEST', '139 0000-1111']) expect(await names(`keyword=${keyword}`)).toEqual(['新来的客人'])
  expect(await names('keyword=' + samplePhone(2).slice(-6))).toEqual([])
  expect(await names('', POTS)).not.toContain('新来的客人')
  // A word of the tea house's own.
  expect([(await names('tag_id=1001')).length > 0, await names('tag_id=1001', POTS)]).toEqual([true, []])
  await expect(server.logIn(PLAIN_MEMBER).get('/private-domain/customers')).rejects.toMatchObject({ code: REFUSED.notAllowed })
})

it('finds them by level, time and tag on the server, as the counters count them', async () => {
  const merchant = server.logIn(TEA)
  const all = await merchant.get('/private-domain/customers?per_page=100')
  for (const { id, name, customer_count } of (await merchant.get('/private-domain/tags')).list) {
    const found = await names(`tag_id=${id}`)
    expect([name, found.length]).toEqual([name, customer_count])
    expect(all.list.filter(({ tags }: { tags: { id: number }[] }) => tags.some((tag) => tag.id === id))).toHaveLength(customer_count)
  }
  for (const level of [1, 3, 6])
    expect(await names(`level=${level}`)).toHaveLength(
      all.list.filter(({ member_level }: { member_level?: number }) => member_level === level).length,
    )
  expect(await names('time=week')).toContain('许老师')
  expect(await names('time=week')).not.toContain('吴阿姨')
})

it('gives the last place of a group to one member, and eggs once', async () => {
  const [first, second] = [server.logIn(PLAIN_MEMBER), server.logIn(14)]
  const eggs = balanceOf(server.db, PLAIN_MEMBER)
  const answers = await Promise.all([
    first.post('/channel/scan', SCAN),
    second.post('/channel/scan', SCAN),
    first.post('/channel/scan', SCAN),
  ])
  expect(answers).toMatchObject([
    { success: true, joined_group: true, current_members: 7, max_members: 7, added_tags: ['茶友群'] },
    { success: false, message: expect.stringContaining('群满了'), full_group_of: TEA },
    { success: true, joined_group: true, added_tags: [] },
  ])
  expect([balanceOf(server.db, PLAIN_MEMBER) - eggs, await names('keyword=林小满')]).toEqual([10, ['林小满']])
  expect(await names('tag_id=1004')).toHaveLength(7)

  for (const channel_id of [999, 41]) expect(await first.post('/channel/scan', { channel_id })).toMatchObject({ success: false })
  expect(await first.post('/channel/scan', { code: '72-a' })).toMatchObject({ success: true, channel_name: '茶叶盒里的卡片' })
})

it('knows a guest once they come back to buy, and two things in one cart are one time', async () => {
  const guest = server.logIn(TEA_HOUSE_ADMIN)
  const name = server.db.value<string>('SELECT nickname FROM member WHERE id = :TEA_HOUSE_ADMIN', { TEA_HOUSE_ADMIN })!
  const buy = async (...products: number[]) => {
    const items = products.map((product_id) => ({ product_id, quantity: 1 }))
    const { order_id } = await guest.post('/exchanges/brand-orders/batch', { items })
    const { payment_no } = await guest.post('/payment/create', { order_id, order_type: 'merchant' })
    await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  }
  server.db.run('UPDATE product SET points = 0 WHERE id IN (103, 104)')
  await buy(103, 104)
  expect(await names('', POTS)).not.toContain(name)
  server.pass(DAY)
  await buy(103)
  expect(await names('', POTS)).toContain(name)
})

it('counts what customers did, and forgets who has left', async () => {
  const merchant = server.logIn(TEA)
  const [growth, source, hours] = await Promise.all(
    ['growth?period=30d', 'source?period=30d', 'heatmap?period=30d'].map((path) => merchant.get(`/private-domain/statistics/${path}`)),
  )
  const sum = (list: { value: number }[]) => list.reduce((all, { value }) => all + value, 0)
  expect([growth.list.length, sum(growth.list)]).toEqual([30, sum(source.list)])
  expect(Math.max(...hours.list.map(({ intensity }: { intensity: number }) => intensity))).toBe(1)
  expect((await merchant.get('/private-domain/statistics/growth?period=1d')).list).toHaveLength(24)

  server.pass(61 * DAY)
  expect(await server.logIn(TEA).get('/private-domain/statistics?time_range=7d')).toMatchObject({ activeRate: 0, conversionRate: 0 })
  expect(await names('tag_id=2')).toContain('林小满')

  // Whoever lives on stored value brings no new money, but comes and buys.
  const away = async () => (await server.logIn(TEA).get('/ai-advanced/churn-warnings?level=all'))[0].count as number
  const before = await away()
  const code = issuePass(server.db, 7, CREATOR, server.now()).qr
  await server.logIn(TEA_HOUSE_CLERK).post('/staff/brand/verify', { brand_id: 7, code, action: 'stored_value_consume', amount: 20 })
  expect(await names('tag_id=2')).not.toContain(server.db.value('SELECT nickname FROM member WHERE id = :CREATOR', { CREATOR }))
  expect(await away()).toBe(before - 1)
  expect(await server.logIn(TEA).get('/merchant/dashboard')).toMatchObject({ today_revenue: 0, today_visitors: 1 })
})
