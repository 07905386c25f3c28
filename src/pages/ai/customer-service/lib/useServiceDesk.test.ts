import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { cardsToShow, pageOfCard } from '@/components/chat/cards'
import { saveSession } from '@/utils/auth'
import { serviceCard, storeDistance } from './message'
import { questionsOf } from './opening'
import { useServiceDesk } from './useServiceDesk'

const CHAT = 'POST /customer-service/chat'
const around = { brand: { merchant_id: 3, name: '折角书店', logo: '', avatar: '' } }
const postedBodies = () => platform.requests.filter(({ method }) => method === 'POST').map(({ data }) => data as Record<string, unknown>)

function openServer(chat: unknown) {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('a.b.c', { id: 1 })
  platform.api({
    'GET /customer-service/brand-info': around,
    'GET /customer-service/messages': { list: [], ...around },
    'GET /user/profile': { id: 1 },
    [CHAT]: chat,
  })
}

it.each([
  ['', { list: [], ...around }],
  [', also where a server refuses to tell of a conversation that has not begun', fail(404, '没有这段对话')],
])('shows the product, then asks the question, each once%s', async (_, messages) => {
  openServer({ message_id: 5, status: 'pending' })
  platform.api({ 'GET /customer-service/messages': messages })
  const { openServiceChat, start, all, obstacle } = useServiceDesk(() => {})
  await openServiceChat({ brand_id: '3', product_id: '7', product_name: '茶', ask: '合适吗', tip_kind: 'size', tip_value: 'M' })
  await start()
  expect(postedBodies()).toMatchObject([
    { msg_type: 'product', source: 'exchange_detail', extra_data: { product_id: 7, name: '茶' } },
    { msg_type: 'text', message: '合适吗', source: 'exchange_buytip', extra_data: { tip_value: 'M', product_id: 7 } },
  ])
  expect([all.value.at(-1)!.content, obstacle.value]).toEqual([expect.stringContaining('店里的人看到后会回复你'), ''])
})

it('keeps what did not get through, and sends it again under its old key', async () => {
  openServer(fail(500, '', 500))
  const { openServiceChat, sendServiceMessage, retry, all } = useServiceDesk(() => {})
  await openServiceChat({ merchant_id: '3' })
  expect(await sendServiceMessage({ message: '在吗', msg_type: 'text' })).toBe(false)
  expect(all.value).toMatchObject([{ content: '在吗', state: 'failed' }])
  const [{ idempotency_key }] = postedBodies() as [Record<string, unknown>]
  // Also after a step back, and for this desk alone.
  for (const [merchant_id, there] of [
    ['4', []],
    ['3', [{ content: '在吗', state: 'failed' }]],
  ] as const) {
    const later = useServiceDesk(() => {})
    await later.openServiceChat({ merchant_id })
    expect(later.all.value).toMatchObject(there)
  }

  const answer = { id: 9, role: 'brand', content: '在' }
  openServer({ message_id: 8, reply: '在', reply_message_id: 9, status: 'answered' })
  platform.api({ 'GET /customer-service/messages': { list: [{ id: 8, role: 'user', content: '在吗', idempotency_key }, answer] } })
  await retry(all.value[0]!)
  expect(postedBodies().at(-1)).toMatchObject({ message: '在吗', idempotency_key })
  expect(all.value.map(({ id, state }) => [id, state])).toEqual([
    [8, undefined],
    [9, undefined],
  ])
})

it('asks for news again while a reading hangs', async () => {
  vi.useFakeTimers()
  openServer({})
  const { model, page } = await openModel(() => useServiceDesk(() => {}))
  await model.openServiceChat({ merchant_id: '3' })
  let readings = 0
  const news = { list: [{ id: 9, role: 'brand', content: '在' }] }
  platform.api({ 'GET /customer-service/messages': () => (readings++ ? news : new Promise(() => {})) })
  await vi.advanceTimersByTimeAsync(11_000)
  expect(model.all.value).toMatchObject([{ id: 9 }])
  page.unmount()
  vi.useRealTimers()
})

it('shows trials by whatever their list says of them', async () => {
  const rows = [{ status: 0 }, { status: 'approved' }, { status: '待寄出' }, { apply_time: '2026-12-20' }]
  platform.api({ 'GET /trial/my/applications': { list: rows.map((row) => ({ id: 1, goods_name: '茶', ...row })) } })
  const cards = await cardsToShow('trial', { brand_id: 3, merchant_id: 3, homepage_id: 0 })
  expect(cards.map(({ name, desc }) => [name, desc])).toEqual([
    ['茶', '待审核'],
    ['茶', '已批准'],
    ['茶', '待寄出'],
    ['茶', '2026-12-20'],
  ])
})

it('reads what is shown by the names that a desk reads first', async () => {
  const coupon = { id: 1, amount: 0, discount_amount: 5, expire_time: '2026-12-20', end_time: '2027-01-20' }
  platform.api({
    'GET /coupons/mine': { list: [coupon] },
    'GET /brand-task/list': { list: [{ id: 2, reward_points: 8, reward_integral: 3 }] },
    'GET /exchanges/orders': { list: [{ id: 3, points: 20, integral_amount: 40 }] },
  })
  const target = { brand_id: 3, merchant_id: 3, homepage_id: 0 }
  const cards = await Promise.all(['coupon', 'task', 'exchange'].map((kind) => cardsToShow(kind, target)))
  expect(cards.flat()).toMatchObject([{ amount: 0, expire_time: '2026-12-20' }, { reward_points: 8 }, { points: 20 }])
})

it('names the whole price of an order, of which a list tells that of one piece', async () => {
  const order = { id: 1, quantity: 2, integral_amount: 90, cash_amount: 5, total_points: 180, total_cash: 10 }
  platform.api({ 'GET /exchanges/orders': { list: [order] } })
  const [extra] = await cardsToShow('exchange', { brand_id: 3, merchant_id: 3, homepage_id: 0 })
  expect(serviceCard({ type: 'exchange', extra: extra! })).toMatchObject({ eggs: 180, cash: 10 })
})

it('opens what goes on at a brand where it has its number', async () => {
  const list = ['seckill', 'trial', 'market', ''].map((type) => ({ id: 5, type }))
  platform.api({ 'GET /brand-activity/list': { list } })
  const cards = await cardsToShow('activity', { brand_id: 3, merchant_id: 3, homepage_id: 0 })
  expect(cards.map((card) => pageOfCard('activity', card))).toEqual([
    '/pages/marketing/seckill/detail?id=5',
    '/pages/trial/online/detail?id=5&source=brand',
    '/pages/activity/detail?id=5',
    '/pages/activity/detail?id=5',
  ])
})

it('leads from the goods of a brand to where each is sold', async () => {
  platform.api({
    'GET /brand-product/list': {
      list: [
        { id: 3, source: 'merchant', points: 90 },
        { id: 3, source: 'integral' },
      ],
    },
  })
  const cards = await cardsToShow('activity_goods', { brand_id: 3, merchant_id: 3, homepage_id: 0 })
  expect([cards[0]!.integral, ...cards.map((card) => pageOfCard('activity_goods', card))]).toEqual([
    90,
    '/pages/exchange/detail?id=3&source=merchant',
    '/pages/exchange/detail?id=3',
  ])
})

it('asks nobody without a login or a brand', async () => {
  platform.api({})
  const { openServiceChat, needsLogin, brand } = useServiceDesk(() => {})
  await openServiceChat({ source: 'campus_brand_home' })
  expect([needsLogin.value, brand.value.name, brand.value.merchant_id, platform.requests]).toEqual([true, 'Tessmoor', 6, []])
})

it('offers each question once, eight at most, and tells how far a store is', () => {
  const suggested_questions = [' a ', 'a', '', ...'bcdefghij'].map((question) => ({ question }))
  expect(questionsOf({ merchant_id: 1, name: '', logo: '', avatar: '', suggested_questions })).toEqual([...'abcdefgh'])
  expect([999, 1000, 0, -5, 'x'].map((distance_m) => storeDistance({ distance_m }))).toEqual([
    '直线距离约 999 米',
    '直线距离约 1.0 公里',
    '',
    '',
    '',
  ])
})
