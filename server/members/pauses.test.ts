/*
 * Checks the pause of `pausedUntil` from two sides. The first tests go through the routes: one
 * member takes the last place and loses it again, until a second member gets it. The last test
 * writes orders with made-up times into the database and asks `checkGivenUp` which of them count.
 * All share one server, so bookings and the time that has passed carry over.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { SERVICE_REASON } from '@/api/codes/after-sales'
import { ORDER } from '@/api/codes/order'
import { book } from '../eggs/ledger'
import { GIFT } from '../orders/order'
import { checkGivenUp } from '../orders/unpaid-orders'
import { obstacle } from '../refusal'
import { POTTERY_ADMIN, POTTERY_MANAGER, TEA_HOUSE_OWNER } from '../samples/members'
import { DAY, MINUTE } from '../time'
import { openServer, uploaded, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const address = {
  'flash sale': async () => '/seckill/rush/4',
  race: async () => {
    const { list } = await server.visitor.get('/territory/events?zone_key=hz-canal')
    return `/territory/event/${list.find(({ fee_cents }: { fee_cents: number }) => fee_cents).id}/signup`
  },
  task: async () => {
    const { id } = await server
      .logIn(TEA_HOUSE_OWNER)
      .post('/merchant/tasks', { task_type: 'review', title: '喝茶写评价', points: 20, quantity: 1 })
    return `/tasks/${id}/claim`
  },
  'top-up': async () => {
    // Brings the shop's eggs to exactly 100, whatever earlier cases left: a balance of 350 books
    // -250, one of 40 books 60.
    const { balance } = server.db.one<{ balance: number }>(
      "SELECT SUM(amount) AS balance FROM ledger WHERE member_id = 7 AND account = 'eggs'",
    )!
    book(server.db, { memberId: TEA_HOUSE_OWNER, amount: 100 - balance, kind: 'exchange', title: '', source: 'test:top-up' }, server.now())
    return '/stored-value/purchase?brand_id=7&package_id=70&payment_channel=wechat'
  },
  dish: async () => {
    for (const memberId of [10, 11])
      book(server.db, { memberId, amount: 20_000, kind: 'task', title: '', source: `test:${memberId}` }, server.now())
    const [{ id }] = (await server.visitor.get('/dining/redeem/items?merchant_id=7')).list
    server.db.update('store_dish', id, { stock: 1 })
    return `/dining/redeem/orders?menu_item_id=${id}&quantity=1`
  },
}

// The second value is how long a hold is left to run out. Three holds of 15 minutes pause for 10
// times 45 minutes, counted from the end of the first. If a dish is held for all 31 days, the
// other bound applies: 30 days from the end of the last hold.
it.each([
  ['flash sale', 15 * MINUTE],
  ['race', 15 * MINUTE],
  ['task', DAY + 1],
  ['dish', 31 * DAY],
  ['top-up', 15 * MINUTE],
] as const)('gives the last place of a %s to others when somebody has let it lapse three times', async (kind, life) => {
  const path = await address[kind]()
  const take = (member: number) => server.logIn(member).post(path)
  for (let time = 0; time < 3; time++) {
    await take(POTTERY_ADMIN)
    await expect(take(POTTERY_MANAGER)).rejects.toThrow()
    server.pass(life)
  }
  // The place is free by now, as the next line shows, so only the pause can refuse here. The other
  // member has to come second, or a full place would be the reason.
  await expect(take(POTTERY_ADMIN)).rejects.toMatchObject({ message: expect.stringMatching(/先让给别人，\S+ \d\d:\d\d 以后再来/) })
  await take(POTTERY_MANAGER)
})

it('gives the place of a task to others when the work was refused twice', async () => {
  const shop = server.logIn(TEA_HOUSE_OWNER)
  book(server.db, { memberId: TEA_HOUSE_OWNER, amount: 1000, kind: 'task', title: '', source: 'test:shop' }, server.now())
  const { id } = await shop.post('/merchant/tasks', { task_type: 'review', title: '喝茶写评价', points: 20, quantity: 1 })
  const [member, other] = [server.logIn(POTTERY_ADMIN), server.logIn(POTTERY_MANAGER)]
  for (let time = 0; time < 2; time++) {
    await member.post(`/tasks/${id}/claim`)
    await member.post(`/tasks/${id}/submit`, { content: '好', images: [uploaded()], links: [] })
    await expect(other.post(`/tasks/${id}/claim`)).rejects.toThrow('名额已满')
    const record = server.db.value<number>('SELECT id FROM participation WHERE task_id = :id', { id })
    await shop.post(`/merchant/task-applications/${record}/reject`, { reason: '没有写茶' })
  }
  server.pass(MINUTE)
  await other.post(`/tasks/${id}/claim`)
})

/**
 * Each case gets a payer of its own, as all of them order product 19 and would add up.
 */
let buyer = 1000
const { cancelled, refunded } = ORDER
const threeTimes = [9, 6, 3].map((ago) => [ago, ago - 2] as const)
// The pairs say from and until in days ago. The large order with its small ones comes to 1 + 1 + 1
// + 0.96, since 0.01 days are 14.4 of the 15 minutes that make a whole one. Orders put right at
// once last 1.44 minutes and add 0.096 each. In the last case four holds of 0.1 days give a pause
// of 4 days from 28.9 days ago, which is over.
it.each([
  ['a large order, and then small ones', true, [3, 1.03, 1.02, 1.01].map((ago) => [ago, 1] as const), { status: cancelled }],
  ['what is sent back unwanted', true, threeTimes, { status: refunded }, SERVICE_REASON.unwanted],
  ['what is sent back for a fault', false, threeTimes, { status: refunded }, SERVICE_REASON.quality],
  [
    'what is ordered anew at once, to put it right',
    false,
    [6, 4, 2].map((ago) => [ago / 1000, (ago - 1) / 1000] as const),
    { status: cancelled },
  ],
  [
    'a change of mind, and then an order put right',
    false,
    [
      [6, 4.7],
      [0.004, 0.003],
      [0.002, 0.001],
    ] as const,
    { status: cancelled },
  ],
  ['gifts that a friend sends back', false, threeTimes, { status: refunded, gift: GIFT.claimed }, SERVICE_REASON.unwanted],
  [
    'another change of mind after the pause',
    false,
    [
      [29, 28.9],
      [28, 27.9],
      [27, 26.9],
      [0.1, 0],
    ],
    { status: cancelled },
  ],
] as const)('counts %s against the buyer: %s', (_, counts, heldRows, fields, reason?: number) => {
  const { db } = server
  const now = server.now()
  const payer_id = ++buyer
  for (const [from, until] of heldRows) {
    const at = { created_at: now - from * DAY, paid_at: now - from * DAY, changed_at: now - until * DAY }
    const sample = db.one<object>("SELECT * FROM purchase WHERE way <> 'express' LIMIT 1")!
    const id = db.value<number>('SELECT MAX(id) + 1 FROM purchase')!
    // Later spreads win: the sample fills the columns that don't matter here, then the times and
    // the status of the case replace its own.
    db.insert('purchase', { ...sample, id, order_no: `test${id}`, payer_id, product_id: 19, ...at, ...fields })
    if (reason)
      db.insert('after_sale', { order_id: id, member_id: payer_id, service: 2, reason, order_status: 3, status: 3, created_at: now })
  }
  expect(!!obstacle(() => checkGivenUp(db, payer_id, { id: 19, name: '' }, now))).toBe(counts)
})
