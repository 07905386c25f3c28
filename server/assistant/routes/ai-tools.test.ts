/*
 * Talks to the assistant and its tools over the server's routes: chat, checks of content, written
 * texts, figures and the report. Most tests do something as one member and then read it back, some
 * of them also as another member, to show that it stays with its owner. The figures are compared
 * with each other rather than with fixed numbers, so that the samples can change. One server
 * serves all tests, and the month that passes in the first is over for the rest.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_ADMIN } from '../../samples/members'
import { openServer, type TestServer, uploaded } from '../../testing'
import { DAY } from '../../time'
import { inEnglish } from '../../translation'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

/**
 * One day more than the thirty that the statistics look back.
 */
const MORE_THAN_A_MONTH = 31 * DAY

it('keeps a conversation for the member alone, and counts what was asked lately', async () => {
  const [member, other] = [server.logIn(POTTERY_ANALYST), server.logIn(POTTERY_OWNER)]
  // No session is sent, so this starts a new conversation and returns its name.
  const { reply, session_id } = await member.post('/ai/chat', { message: '我有多少金蛋' })
  expect(reply).toContain('枚金蛋')
  expect((await member.post('/ai/chat', { message: '今天天气怎么样', session_id })).session_id).toBe(session_id)
  // Somebody else's conversation is not gone on with.
  expect((await other.post('/ai/chat', { message: '怎么得到金蛋', session_id })).session_id).not.toBe(session_id)

  // There are four messages by now and three are asked for: the oldest, the first question, falls
  // away. The rest come in reading order, and the other member's are not among them.
  const messages = (await member.get('/ai/conversations?limit=3')) as { role: string; content: string }[]
  expect(messages.map(({ role, content }) => [role, content])).toEqual([
    ['assistant', reply],
    ['user', '今天天气怎么样'],
    ['assistant', ''],
  ])
  // Two questions count as two chats; the two replies are not counted.
  expect(await member.get('/ai/statistics?days=30')).toEqual({ chat_count: 2, review_count: 0, analysis_count: 0 })
  server.pass(MORE_THAN_A_MONTH)
  expect(await server.logIn(POTTERY_ANALYST).get('/ai/statistics?days=30')).toMatchObject({ chat_count: 0 })
})

it('checks texts, own pictures and own videos', async () => {
  const member = server.logIn()
  const check = (body: object) => member.post('/ai/review-content', { content: '', images: [], ...body })
  // Words alone are enough to fail here, while the contact details beside a picture below are a
  // medium risk.
  expect(await check({ type: 'text', content: '稳赚不赔' })).toMatchObject({ passed: false, risk: 'high' })
  expect(await check({ type: 'image', images: [uploaded()], content: '加微信 13800000000' })).toMatchObject({ risk: 'medium' })
  // It has the form of an upload, 32 hexadecimal digits and a known ending, but no row says whose
  // it is, so it is refused.
  const video = `/uploads/${'b'.repeat(32)}.mp4`
  await expect(check({ type: 'video', video })).rejects.toMatchObject({ code: REFUSED.badRequest })
  // With this row the video belongs to member 1, who is logged in here, and the same path is
  // accepted.
  server.db.run('INSERT INTO upload (member_id, path) VALUES (1, :video)', { video })
  // Sent with a host in front, as a page may hold it; only the path is compared with the uploads.
  expect(await check({ type: 'video', video: `http://localhost:3100${video}` })).toMatchObject({ passed: true, points: [] })
})

it('writes from what it was told, and keeps it for the member', async () => {
  const member = server.logIn()
  const form = {
    product_type: 'goods',
    product_name: '粗陶小杯',
    experience: '握着很稳',
    style: 'plain',
    length: 'long',
    keywords: ['做工好'],
  }
  const { content } = await member.post('/ai/generate-review', form)
  // Name, experience and keywords each make a line, and the experience gets its full stop. What a
  // long review adds after them is not compared.
  expect(content.split('\n').slice(0, 3)).toEqual(['说说“粗陶小杯”。', '握着很稳。', '我的印象：做工好。'])
  expect((await member.get('/ai/texts?kind=review')).list[0]).toMatchObject({ title: '粗陶小杯', content })
  // Another member's list stays empty, as the texts are found by member.
  expect((await server.logIn(CREATOR).get('/ai/texts?kind=review')).list).toEqual([])

  const copy = { tool_type: 'message', product_name: '粗陶小杯', brand_name: '', product_features: '手作，不烫手', style: 'plain' }
  expect((await member.post('/ai-advanced/marketing/generate', copy)).content).toBe('你好，粗陶小杯来了：手作、不烫手。点开看看详情')
})

it('counts nothing as spent that came back, and says the same of a month on both pages', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  // Some of these orders were refunded.
  server.db.run('UPDATE purchase SET paid_at = :now WHERE payer_id = 1 AND paid_at IS NOT NULL', { now: server.now() })
  // All paid orders were moved to now, so that they surely fall into the month, the refunded ones
  // too.
  const { totals, expense } = await member.get('/ai/figures?time_range=month')
  // The expenses by kind must add up to the total; a refund left out in only one of the two places
  // would show here.
  expect(expense.reduce((all: number, { amount }: { amount: number }) => all + amount, 0)).toBe(totals.spent)
  const { figures } = await member.get('/ai-advanced/user-portrait')
  const value = (name: string) => figures.find(({ key }: { key: string }) => key === name).value
  // Both pages count for themselves, so this breaks when the rule for one is changed and the other
  // forgotten.
  expect([value('earned'), value('spent'), value('orders')]).toEqual([totals.earned, totals.spent, totals.orders])
})

it('sums up what the member did, and sends it as a report', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  // Signing in earns eggs, so today has something to show.
  await member.post('/signin')
  const { totals, columns, income, shop } = await member.get('/ai/figures?time_range=week')
  expect(columns).toHaveLength(7)
  // The last column is today, where the eggs of the sign-in must be.
  expect(columns.at(-1).earned).toBeGreaterThan(0)
  const sum = (list: Record<string, number>[], field: string) => list.reduce((all, each) => all + each[field]!, 0)
  // The same sum split in two ways, by day and by source, has to give the same total.
  expect([sum(columns, 'earned'), sum(income, 'amount')]).toEqual([totals.earned, totals.earned])
  expect(shop.brand).toBe('一盏茶社')
  // Who runs no shop gets no such field at all, not an empty one.
  expect(await server.logIn(CREATOR).get('/ai/figures')).not.toHaveProperty('shop')

  const { notice_id } = await member.post('/ai/analyze-data', { type: 'report', time_range: 'week' })
  const { list } = await member.get('/notifications/list')
  // The newest notification comes first, so the report just sent heads the list.
  expect(list[0]).toMatchObject({
    title: '你的数据报告',
    content: expect.stringContaining(`得到金蛋：${totals.earned}（`),
    redirect_url: `/pages/user/notification/detail?id=${notice_id}`,
  })
  const report = await member.get(`/notifications/${notice_id}`)
  expect(report).toMatchObject({ action_url: '/pages/ai/analysis/analysis?range=week' })
  // The stored text is Chinese, and this checks that its lines can be put into English, with the
  // shop's name left as it is. The [^] also matches line breaks, which a dot would not.
  expect(inEnglish(report.content)).toMatch(/^\d{4}-\d\d-\d\d to \d{4}-\d\d-\d\d, 7 days\n[^]*\nShop: 一盏茶社\nRevenue/)
})
