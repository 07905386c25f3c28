/*
 * Checks what members earn by recommending goods: a code is taken, a friend opens the link, buys
 * and pays, and the commission goes from pending to settled. Every test starts on a fresh server,
 * with eggs booked to two buyers beforehand. The helpers follow the real order of calls, so a
 * visit has to be reported before the purchase it should count for. Sums in the answers are in
 * yuan, those read straight from the ledger in fen.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { shareSums } from '../../distribution/order-commission'
import { book } from '../../eggs/ledger'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, STUDENT, TEA_HOUSE_MANAGER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY, HOUR } from '../../time'

let server: TestServer
beforeEach(async () => {
  server = await openServer()
  // The source differs by member, so the two bookings remain distinct.
  for (const memberId of [6, 9])
    book(server.db, { memberId, amount: 3000, kind: 'system', title: '测试', source: `test:${memberId}` }, server.now())
})
afterEach(() => server.close())

/** The drip bags, 12 % of ¥25. */
const GOOD = 2
const COMMISSION = 3
const codeFor = async (memberId: number) => (await server.logIn(memberId).post('/campus/supply/link', { pool_id: GOOD })).code as string
/**
 * Says how long ago the link was opened, so a test can report openings in another order than they
 * happened.
 */
const visit = (memberId: number, code: string, seconds_ago = 0) =>
  server.logIn(memberId).post('/campus/supply/visit', { code, seconds_ago })

/**
 * An order counts once it is paid: it is placed, a payment is made for it, and the sandbox reports
 * that payment as paid. Product 102 is the thing behind GOOD.
 */
async function buy(memberId: number) {
  const buyer = server.logIn(memberId)
  const { order_id } = await buyer.post('/exchanges/brand-orders', { product_id: 102 })
  const { payment_no } = await buyer.post('/payment/create', { order_id, order_type: 'merchant' })
  await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  return order_id as number
}
const earnings = (memberId: number) => server.logIn(memberId).get('/campus/supply/my')

it('brings a part of what a friend pays: pending, then settled, and nothing of what went back', async () => {
  const code = await codeFor(PLAIN_MEMBER)
  // Asking again gives the same code, so links already shared keep working.
  expect(await codeFor(PLAIN_MEMBER)).toBe(code)
  const page = await server.app.inject({ method: 'GET', url: `/campus/goods.html?c=${code}` })
  // The address stands in HTML, hence the escaped ampersands.
  expect(page.body).toContain(`/pages/exchange/detail?id=102&amp;source=merchant&amp;brand_id=1&amp;goods_code=${code}`)
  await visit(TEA_HOUSE_MANAGER, code)
  const keptOrder = await buy(TEA_HOUSE_MANAGER)
  const called = await buy(TEA_HOUSE_MANAGER)
  // Two paid orders at 3 each make 6 pending; nothing is settled while they can still go back.
  expect((await earnings(PLAIN_MEMBER)).summary).toEqual({ settled: 0, pending: 2 * COMMISSION, orders: 2, links: 1 })
  await server.logIn(TEA_HOUSE_MANAGER).post(`/orders/${called}/cancel`)
  server.pass(2 * HOUR)
  await server.logIn(TEA_HOUSE_MANAGER).get('/orders')
  await server.logIn(TEA_HOUSE_MANAGER).post(`/orders/${keptOrder}/confirm`)
  // Past the time for returns: the confirmed order settles its 3, and the cancelled one is gone
  // from both the sums and the count.
  server.pass(9 * DAY)
  const { summary, links } = await earnings(PLAIN_MEMBER)
  expect(summary).toEqual({ settled: COMMISSION, pending: 0, orders: 1, links: 1 })
  // One click, though the friend also reported a visit: the page behind the link counts it, the
  // report does not.
  expect(links).toMatchObject([{ code, click_count: 1, order_count: 1, commission_total: COMMISSION }])
})

it('counts the last link of the week, never one’s own, and none of the people of the shop', async () => {
  const [first, last, ownCode] = [await codeFor(CREATOR), await codeFor(POTTERY_ANALYST), await codeFor(STUDENT)]
  await visit(STUDENT, last, 60)
  // Reported later but opened earlier, an hour ago against a minute. The time of opening decides,
  // so the other link keeps the order.
  await visit(STUDENT, first, 3600)
  await visit(STUDENT, ownCode)
  await buy(STUDENT)
  const pending = () => [2, 3, 9].map((id) => shareSums(server.db, id, 'campus').frozen / 100)
  expect(pending()).toEqual([0, COMMISSION, 0])
  // The link was opened a minute before the start, so it is now just over seven days old. The
  // second order adds nothing and the total stays at 3.
  server.pass(7 * DAY)
  await buy(STUDENT)
  expect(shareSums(server.db, POTTERY_ANALYST, 'campus').total / 100).toBe(COMMISSION)

  // Joining the shop also ends what was there before: no new code, the thing is missing from the
  // list, and the old code no longer counts for friends.
  server.db.insert('brand_staff', { member_id: CREATOR, brand_id: 1, store_id: 0, role: 'staff' })
  await expect(codeFor(CREATOR)).rejects.toMatchObject({ code: REFUSED.barred })
  expect((await server.logIn(CREATOR).get('/campus/supply/items')).list.map(({ id }: { id: number }) => id)).not.toContain(GOOD)
  expect(await visit(TEA_HOUSE_MANAGER, first)).toEqual({ is_known: false })
})

it('gives members a link for each thing of the pool, and visitors none', async () => {
  const { items } = await server.visitor.get('/campus/partner/supply?partner_id=0&sort=new')
  // ¥0.45 is 5 % of ¥9. The link is empty since a visitor has no code.
  expect(items[0]).toMatchObject({ title: '四季种子盒', commission_text: '5% · ¥0.45', promo_url: '' })
  const ownPage = await server.logIn(PLAIN_MEMBER).get('/campus/partner/supply?sort=commission')
  // The link is there although this member has never asked for a code.
  expect(ownPage.items[0].promo_url).toMatch(/\/campus\/goods\.html\?c=EGG001-1$/)
})
