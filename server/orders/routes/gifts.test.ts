import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, POTTERY_OWNER } from '../../samples/members'
import { HOUR } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const umbrella = {
  product_id: 2,
  cover: 'cv2',
  blessing: ' 晴雨都好 ',
  sender_name: '小满',
  sku_name: '湖蓝',
  sku_key: '颜色',
  use_points: 520,
}
const receiver = {
  consignee_name: '阿青',
  consignee_phone: '13800000003',
  consignee_address: '杭州市小河路 8 号',
  detail_address: '小河路 8 号',
}
const stockOf = async (id: number) =>
  (await server.visitor.get(`/exchanges/products/${id}`)).skus.map(({ stock }: { stock: number }) => stock)
const eggsOf = async (memberId: number) => (await server.logIn(memberId).get('/integral/account')).available_integral

it('goes to the one friend who claims first, who never sees its price', async () => {
  const [giver, friend] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_ANALYST)]
  const [eggs, stock] = [await eggsOf(PLAIN_MEMBER), await stockOf(2)]
  // It was cheaper a moment ago.
  for (const shown of [{ use_points: 450 }, { cash_amount: 9.9 }])
    await expect(giver.post('/exchanges/gifts', { ...umbrella, ...shown })).rejects.toMatchObject({ code: REFUSED.priceChanged })
  const { gift_token: token } = await giver.post('/exchanges/gifts', umbrella)
  expect(await eggsOf(PLAIN_MEMBER)).toBe(eggs - 520)

  expect(await giver.get(`/exchanges/gifts/${token}`)).toMatchObject({
    status: 1,
    is_owner: true,
    blessing: '晴雨都好',
    remain_seconds: 86400,
    amount: { points: 520, cash: 0 },
  })
  await expect(giver.post(`/exchanges/gifts/${token}/remind`)).rejects.toMatchObject({ message: '先把礼物卡片发给好友吧' })
  await giver.post(`/exchanges/gifts/${token}/sent`)
  expect(await server.visitor.get(`/exchanges/gifts/${token}`)).not.toHaveProperty('amount')
  expect(await friend.get(`/exchanges/gifts/${token}`)).toMatchObject({
    is_owner: false,
    status_text: '等待好友收下',
    product: { sku_text: '湖蓝', can_swap: true },
  })
  expect((await giver.get('/exchanges/gifts/sent')).list[0]).toMatchObject({ gift_token: token, receiver_id: true })
  await giver.post(`/exchanges/gifts/${token}/remind`)
  const reminders = () => server.db.value("SELECT COUNT(*) FROM notification WHERE member_id = 3 AND title = '有一份礼物在等你'")
  await expect(giver.post(`/exchanges/gifts/${token}/remind`)).rejects.toMatchObject({ message: '刚刚提醒过，过一会儿再试' })
  server.pass(3_600_000)
  await giver.post(`/exchanges/gifts/${token}/remind`)
  expect(reminders()).toBe(1)

  const claim = (memberId: number, more = {}) => server.logIn(memberId).post(`/exchanges/gifts/${token}/claim`, { ...receiver, ...more })
  await expect(claim(PLAIN_MEMBER)).rejects.toMatchObject({ message: '不能领取自己送出的礼物' })
  await expect(claim(POTTERY_ANALYST, { consignee_phone: '138-0000' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  // The first friend asks twice, having heard no answer.
  const longest = { consignee_name: 'Christopher Montgomery-Li 老周', consignee_address: '广'.repeat(180) }
  const first = () => claim(POTTERY_ANALYST, { ...longest, sku_text: '黑', idempotency_key: 'a' })
  const claims = await Promise.allSettled([first(), claim(POTTERY_OWNER), first()])
  expect(claims.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled'])
  expect(reminders()).toBe(0)
  expect(await stockOf(2)).toEqual([stock[0], stock[1], stock[2] - 1])

  const [received] = (await friend.get('/exchanges/gifts/received')).list
  expect(received).toMatchObject({ gift_token: token, sku_text: '黑', status: 2, sender_name: '小满' })
  expect(received).not.toHaveProperty('amount')
  // No price tells it: whoever calls the order off must read who gets the eggs.
  expect((await friend.get('/exchanges/orders')).list[0]).toMatchObject({ is_gift: 1, total_points: 0 })
  const sent = await giver.get('/exchanges/gifts/sent')
  expect(sent.list[0]).toMatchObject({ gift_token: token, receiver_id: POTTERY_ANALYST, receiver_name: '老周', amount: { points: 520 } })
  expect(JSON.stringify([sent, await giver.get(`/exchanges/gifts/${token}`)])).not.toContain('小河路')

  server.pass(2 * HOUR)
  const parcel = { company: '普通快递', latest_status: '快件已揽收' }
  expect((await friend.get('/exchanges/gifts/received')).list[0]).toMatchObject({ status_text: '待收货', parcel })
  expect(await friend.get(`/exchanges/gifts/${token}`)).toMatchObject({ order_id: received.id, parcel })
  expect(await giver.get(`/exchanges/gifts/${token}`)).not.toHaveProperty('order_id')
  // The card had gone out before the parcel did: both pages name the same one.
  const { tracking_number } = await friend.get(`/orders/${received.id}/logistics`)
  expect((await giver.get(`/exchanges/gifts/${token}`)).parcel.tracking_number).toBe(tracking_number)
})

it('comes back to the giver when nobody claims it in time, or is never paid for', async () => {
  const giver = server.logIn(CREATOR)
  const eggs = await eggsOf(CREATOR)
  const { gift_token: token } = await giver.post('/exchanges/gifts', umbrella)
  const { gift_token: unpaid, order_id } = await giver.post('/exchanges/gifts', {
    ...umbrella,
    product_id: 110,
    sku_name: '',
    use_points: undefined,
  })
  // Whoever pays later, from the list of orders, finds the card too.
  expect(await giver.get(`/orders/${order_id}`)).toMatchObject({ status: 0, gift_token: unpaid })
  expect(await giver.get(`/exchanges/gifts/${unpaid}`)).toMatchObject({ order_id, status_text: '待付款' })
  expect(await server.visitor.get(`/exchanges/gifts/${unpaid}`)).toMatchObject({ status: 0, remain_seconds: 0 })
  await expect(server.logIn(POTTERY_ANALYST).post(`/exchanges/gifts/${unpaid}/claim`, receiver)).rejects.toMatchObject({
    message: '好友还未完成支付',
  })

  server.pass(24 * HOUR)
  await expect(server.logIn(POTTERY_ANALYST).post(`/exchanges/gifts/${token}/claim`, receiver)).rejects.toMatchObject({
    message: '礼物已过期',
  })
  expect(await giver.get(`/exchanges/gifts/${token}`)).toMatchObject({ status: 3, status_text: '已退回' })
  await expect(giver.get(`/exchanges/gifts/${unpaid}`)).rejects.toMatchObject({ code: REFUSED.orderMissing })
  expect((await giver.get('/exchanges/gifts/sent')).list.map((gift: { gift_token: string }) => gift.gift_token)).not.toContain(unpaid)
  expect(await eggsOf(CREATOR)).toBe(eggs)
})

it('waits for the money where the giver has seen no price, and takes no eggs unseen', async () => {
  const giver = server.logIn(CREATOR)
  const unseen = { ...umbrella, use_points: 0, cash_amount: 0 }
  await expect(giver.post('/exchanges/gifts', unseen)).rejects.toMatchObject({ code: REFUSED.priceChanged })
  const { order_id } = await giver.post('/exchanges/gifts', { ...unseen, product_id: 7, sku_name: '' })
  expect(await giver.get(`/orders/${order_id}`)).toMatchObject({ status: 0 })
})

it('offers words that fit on the card, in English too', async () => {
  const { token, post } = server.logIn(PLAIN_MEMBER)
  const request = server.signed('GET', '/api/v1/exchanges/gifts/config', undefined, token)
  const { data } = (await server.app.inject({ ...request, headers: { ...request.headers, 'accept-language': 'en' } })).json()
  expect(data.blessing_presets).toContain('This made me think of you')
  // The words are read first: whatever is wrong then is the price.
  for (const blessing of data.blessing_presets)
    await expect(post('/exchanges/gifts', { ...umbrella, blessing, use_points: 450 }), blessing).rejects.toMatchObject({
      code: REFUSED.priceChanged,
    })
})
