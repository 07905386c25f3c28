import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { balanceOf } from '../../eggs/ledger'
import { CREATOR, PLAIN_MEMBER, STUDENT } from '../../samples/members'
import { openServer, uploaded, type TestServer } from '../../testing'
import { MINUTE } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const report = {
  biz_type: 'platform',
  biz_id: 8,
  rating: 4,
  title: '背了一周',
  content: '背了一周，肩带一直不勒。',
  images: [uploaded('https://pembrik.example')],
}

it('takes one report for each trial, pays it once, and then one review', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const [before, commentCount] = [
    balanceOf(server.db, PLAIN_MEMBER),
    (await member.get('/trial/comments?biz_type=platform&biz_id=8')).pagination.total,
  ]
  await expect(server.logIn(CREATOR).post('/trial/comment', report)).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(member.post('/trial/comment', { ...report, images: ['https://elsewhere.example/a.png'] })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  const review = { application_id: 100008, rating: 5, content: '还在用。', scores: { effect: 4, exp: 9, other: 1 } }
  await expect(member.post('/trial/submit-report', review)).rejects.toMatchObject({ code: REFUSED.notNow })

  // The answer got lost: the same call gets it again.
  const sent = { ...report, idempotency_key: 'once' }
  const { id } = await member.post('/trial/comment', sent)
  expect(await member.post('/trial/comment', sent)).toEqual({ id })
  await expect(member.post('/trial/comment', report)).rejects.toMatchObject({ code: REFUSED.notNow })
  expect(await member.get('/trial/progress?product_id=8')).toMatchObject({ status: 'submitted', report_id: id })
  expect(await server.visitor.get(`/trial/report/detail?report_id=${id}`)).toMatchObject({ status: 0, product_id: 8, images: [uploaded()] })

  server.pass(MINUTE)
  await member.post('/trial/submit-report', review)
  await expect(member.post('/trial/submit-report', review)).rejects.toMatchObject({ code: REFUSED.notNow })
  expect(server.db.one('SELECT scores FROM trial_report ORDER BY id DESC LIMIT 1')).toEqual({ scores: '{"effect":4}' })
  expect(await member.get('/trial/comments?biz_type=platform&biz_id=8')).toMatchObject({
    pagination: { total: commentCount + 2 },
    my: { can_comment: 0, has_commented: 1 },
  })
  expect(balanceOf(server.db, PLAIN_MEMBER)).toBe(before + 50)
  const finished = await member.get('/trial/my/applications?status=completed')
  expect(finished.list).toContainEqual(expect.objectContaining({ type: 'online', id: 100008, reviewed: 1 }))
})

it('puts a report into the community when its writer wants that, and takes none before the parcel is there', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const shared = { ...report, biz_id: 10, sync_to_community: true }
  await expect(member.post('/trial/comment', shared)).rejects.toMatchObject({ code: REFUSED.notNow })
  server.pass(13 * 60 * MINUTE)
  await expect(member.post('/trial/comment', { ...shared, content: '好' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  const { id } = await member.post('/trial/comment', shared)
  const { reviews, reviewCount } = await server.visitor.get('/trial/product/detail?product_id=10')
  expect([reviewCount, reviews[0]]).toMatchObject([1, { id, isReport: true, syncToCommunity: true }])
  const { topic, posts } = await server.visitor.get('/trial/topics/7?sort=report')
  expect([topic.id, posts]).toMatchObject([7, [{ is_report: true, content: report.content }]])
  const all = await server.visitor.get('/trial/topics/7?sort=new')
  expect(all.posts.length).toBeGreaterThan(1)
})

it('takes a report for each sample that was fetched, also where one kind was fetched twice', async () => {
  const member = server.logIn(STUDENT)
  const drip = { ...report, biz_type: 'device', biz_id: 32 }
  const fetch = async () => {
    const { order_id } = await member.post('/devices/orders', { device_id: 7, product_id: drip.biz_id, quantity: 1 })
    await member.post(`/devices/orders/${order_id}/confirm`)
    return order_id as number
  }
  const [first, second] = [await fetch(), await fetch()]
  const { id: report_id } = await member.post('/trial/comment', { ...drip, order_id: first })
  const standing = async (id: number | string) => (await member.get(`/trial/comments?biz_type=device&biz_id=32&order_id=${id}`)).my
  expect([await standing(first), await standing(second)]).toMatchObject([{ can_comment: 0, report_id }, { can_comment: 1 }])
  await member.post('/trial/comment', drip)
  expect((await member.get('/trial/my/applications?status=4')).list).toHaveLength(2)
  await expect(member.post('/trial/comment', drip)).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('hears of a sample only from whoever has fetched it, and nothing while reviews are closed', async () => {
  const sample = { ...report, biz_type: 'device', biz_id: 35 }
  await expect(server.logIn(CREATOR).post('/trial/comment', sample)).rejects.toMatchObject({ code: REFUSED.notNow })
  const member = server.logIn(PLAIN_MEMBER)
  // Who works for its shop may taste it, but leaves the words to guests.
  server.db.run("INSERT INTO brand_staff (member_id, brand_id, store_id, role) SELECT 1, brand_id, 0, 'staff' FROM product WHERE id = 35")
  await expect(member.post('/trial/comment', sample)).rejects.toMatchObject({ code: REFUSED.notNow })
  const block_reason = '自己店里的商品，留给客人来评价'
  expect((await member.get('/trial/comments?biz_type=device&biz_id=35')).my).toMatchObject({ can_comment: 0, block_reason })
  server.db.run('DELETE FROM brand_staff WHERE member_id = 1')
  const { id: report_id } = await member.post('/trial/comment', sample)
  await expect(member.post('/trial/comment', sample)).rejects.toMatchObject({ code: REFUSED.notNow })
  expect((await member.get('/trial/my/applications?status=4')).list).toContainEqual(expect.objectContaining({ type: 'device', id: 35 }))
  await server.logIn(CREATOR).post('/trial/report/comment', { report_id, content: '冒头了吗？' })
  const { comments, type } = await server.visitor.get(`/trial/report/detail?report_id=${report_id}`)
  expect([type, comments]).toMatchObject(['device', [{ content: '冒头了吗？' }]])
  server.db.run("UPDATE ugc_config SET trial_review = 0, notice = '今天先歇一歇'")
  await expect(server.logIn(CREATOR).post('/trial/report/comment', { report_id, content: '在吗' })).rejects.toMatchObject({
    code: REFUSED.notOpen,
  })
})

it('says of an order whether it waits for its review', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const check = (id: number) => member.get(`/review/check?target_type=order&target_id=${id}`)
  expect([await check(1), await check(33), await check(5)]).toMatchObject([
    { eligible: 1 },
    { eligible: 0, reviewed: 1 },
    { eligible: 0, reviewed: 0 },
  ])
  expect(await member.get('/integral/orders/1')).toMatchObject({ order: { id: 1 } })
  await expect(server.logIn(CREATOR).get('/review/check?target_type=order&target_id=1')).rejects.toMatchObject({
    code: REFUSED.orderMissing,
  })
})
