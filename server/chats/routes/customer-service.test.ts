import { afterEach, beforeEach, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

const GUEST = CREATOR
/** Somebody runs it, and nobody runs the other. */
const [RUN, ALONE] = [7, 3]
const DUMPLINGS = 13
let server: TestServer
beforeEach(async () => {
  server = await openServer()
})
afterEach(() => server.close())

let keys = 0
const ask = (brand_id: number, message: string, more: object = {}) =>
  server.logIn(GUEST).post('/customer-service/chat', { brand_id, message, idempotency_key: `k${++keys}`, ...more })

it('answers from what is true, about the product that was shown or is named', async () => {
  const { id, name, stock } = server.db.one<{ id: number; name: string; stock: number }>(
    "SELECT * FROM product WHERE brand_id = :ALONE AND on_shelf AND stock > 3 AND way = 'express' ORDER BY id",
    { ALONE },
  )!
  expect((await ask(ALONE, '几点营业？')).reply).toContain('10:00-21:30 · ')
  expect((await ask(ALONE, '店在哪里')).reply).toContain('桥弄街 34 号')
  expect((await ask(ALONE, '还有货吗')).reply).toContain('你问的是哪一件')
  expect((await ask(ALONE, `${name}还有吗`)).reply).toBe(`「${name}」还有 ${stock} 件。`)
  const shown = await ask(ALONE, '', { msg_type: 'product', extra_data: { product_id: id, name: '假的', integral: 1 } })
  expect(shown).toMatchObject({ status: 'received', reply: '' })
  expect((await ask(ALONE, '', { msg_type: 'product', extra_data: { product_id: id } })).message_id).toBe(shown.message_id)
  expect((await ask(ALONE, '兑 3 件一起发货吗？', { extra_data: { tip_kind: 'stock', tip_value: '3' } })).reply).toContain(
    '3 件下在同一单里',
  )
  const { list } = await server.logIn(GUEST).get(`/customer-service/messages?merchant_id=${ALONE}&limit=50`)
  expect(list.find(({ msg_type }: { msg_type: string }) => msg_type === 'product').extra_data.name).toBe(name)
})

it('passes on what it does not know, once, or says that nobody is there', async () => {
  expect(await ask(ALONE, '能教我装订吗')).toMatchObject({ status: 'answered', reply: expect.stringContaining('没有人在线') })
  // What eggs are for, not how a meal brings them.
  expect((await ask(DUMPLINGS, 'What are gold eggs good for?')).reply).toBe((await ask(DUMPLINGS, '金蛋怎么用？')).reply)
  // It knows which dumplings aren't sweet, and whether they come frozen.
  expect((await ask(DUMPLINGS, "Any that aren't sweet?")).reply).toContain('荠菜')
  for (const question of ['Are there any gluten free options on the menu?', 'Could you make the dumplings without sugar?'])
    expect((await ask(DUMPLINGS, question)).reply, question).not.toMatch(/荠菜|冷冻/)

  const notices = () => server.db.all("SELECT content, route FROM notification WHERE biz_type = 'chat' AND content = '能包场吗'")
  await ask(RUN, '几点营业')
  const key = { idempotency_key: 'again' }
  const first = await ask(RUN, '能包场吗', key)
  expect(first).toMatchObject({ status: 'pending', reply: '' })
  expect(await ask(RUN, '能包场吗', key)).toMatchObject({ message_id: first.message_id, status: 'pending' })
  expect(notices()).not.toHaveLength(0)

  const owner = server.logIn(server.db.value<number>('SELECT owner_id FROM brand WHERE id = :RUN', { RUN })!)
  const both = { to_user_id: GUEST, merchant_id: RUN }
  await owner.post('/private-chat/messages', { ...both, msg_type: 'text', content: '能，提前一周说', idempotency_key: 'a' })
  const { list } = await server.logIn(GUEST).get(`/customer-service/messages?brand_id=${RUN}`)
  expect(list.slice(-2).map(({ role, content }: Record<string, string>) => [role, content])).toEqual([
    ['user', '能包场吗'],
    ['brand', '能，提前一周说'],
  ])
  await expect(owner.post('/customer-service/chat', { brand_id: RUN, message: '在吗', idempotency_key: 'b' })).rejects.toMatchObject({
    code: REFUSED.barred,
  })
})

it("tells guests of their own orders alone, and shows nobody else's", async () => {
  const { id, brand_id, member_id } = server.db.one<{ id: number; brand_id: number; member_id: number }>(
    'SELECT * FROM purchase WHERE brand_id > 0 AND status IN (1, 2) AND gift = 0 ORDER BY id',
  )!
  const ownAnswer = await server
    .logIn(member_id)
    .post('/customer-service/chat', { brand_id, message: '我的订单到哪了', idempotency_key: 'c' })
  expect(ownAnswer.reply).toMatch(/「.+」：/)
  server.db.run('DELETE FROM purchase WHERE payer_id = 12')
  const other = server.db.one<{ id: number }>(
    'SELECT id FROM member WHERE id NOT IN (SELECT member_id FROM purchase) AND id NOT IN (SELECT owner_id FROM brand)',
  )!
  const stranger = server.logIn(other.id)
  const sent = { brand_id, message: '', msg_type: 'exchange', extra_data: { order_id: id }, idempotency_key: 'd' }
  await expect(stranger.post('/customer-service/chat', sent)).rejects.toMatchObject({ code: REFUSED.notThere })
  expect((await stranger.post('/customer-service/chat', { brand_id, message: '我的订单', idempotency_key: 'e' })).reply).toContain(
    '没有进行中的订单',
  )
})
