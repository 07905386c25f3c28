import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { commissionOf } from '../creators/commission'
import { book } from '../eggs/ledger'
import type { Order } from '../orders/order'
import { TRAVEL } from '../orders/parcels'
import { CREATOR, NEWCOMER, PLAIN_MEMBER, POTTERY_ANALYST, STUDENT, TEA_HOUSE_ANALYST, TEA_HOUSE_MANAGER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { DAY, HOUR } from '../time'
import { joinTeam } from './distributors'
import { defineProgramme, shareSums, sharesFor, type Share } from './order-commission'

let server: TestServer
/** Whom the other programmes find. */
let [linked, selling]: Share[][] = []

beforeEach(async () => {
  server = await openServer()
  linked = selling = []
  defineProgramme('campus', { find: () => linked!, replaces: ['distribution'], kind: 'promote', title: '测试' })
  defineProgramme('sales', { find: () => selling!, kind: 'sales', title: '测试' })
  // The newest friends have neither an address nor many eggs yet.
  server.db.run('UPDATE address SET member_id = 12 WHERE member_id = 7')
  for (const memberId of [9, 12])
    book(server.db, { memberId, amount: 3000, kind: 'system', title: '测试', source: `test:${memberId}` }, server.now())
})
afterEach(() => server.close())

/** A thing from a brand's shop, for eggs and money. */
async function buy(memberId: number, product_id = 102) {
  const buyer = server.logIn(memberId)
  const { order_id } = await buyer.post('/exchanges/brand-orders', { product_id })
  const unpaid = server.db.one<Order>('SELECT * FROM purchase WHERE id = :order_id', { order_id })!
  const foreseen = sharesFor(server.db, unpaid, server.now()).map(({ fen }) => fen)
  const { payment_no } = await buyer.post('/payment/create', { order_id, order_type: 'merchant' })
  await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  const shares = server.db.all<{ member_id: number; reason: string; fen: number }>(
    'SELECT member_id, reason, fen FROM order_share WHERE order_id = :order_id ORDER BY id',
    { order_id },
  )
  expect(shares.map(({ fen }) => fen)).toEqual(foreseen)
  return { buyer, order_id: order_id as number, goods: unpaid.cash - unpaid.shipping, shares }
}

const part = (goods: number, percent: number) => Math.floor((goods * percent) / 100)
const bookOf = (memberId: number) => commissionOf(server.db, memberId, server.now())

it('gives a part of the money for the goods to the distributors above the buyer, whoever else stands between', async () => {
  // 12 came by 8, 8 by 1; 8 is no distributor, and 1 doesn't move up.
  const far = await buy(NEWCOMER)
  expect(far.shares).toEqual([{ member_id: PLAIN_MEMBER, reason: 'friends_friend', fen: part(far.goods, 2) }])
  server.db.insert('distributor', { member_id: TEA_HOUSE_ANALYST, joined_at: server.now() })
  const { goods, shares } = await buy(NEWCOMER)
  expect(shares.map(({ member_id, fen }) => [member_id, fen])).toEqual([
    [8, part(goods, 5)],
    [1, part(goods, 2)],
  ])
  server.db.update('member', 8, { disabled_at: server.now() })
  expect((await buy(NEWCOMER)).shares.map(({ member_id }) => member_id)).toEqual([1])
  // The shop of a member, whose money comes back.
  expect((await buy(TEA_HOUSE_MANAGER, 107)).shares).toEqual([])
  expect((await buy(PLAIN_MEMBER)).shares).toEqual([])
})

it('raises the part with the friends who have bought, and leaves what was written down', async () => {
  const first = await buy(TEA_HOUSE_MANAGER)
  expect(first.shares).toMatchObject([{ fen: part(first.goods, 5) }])
  for (const id of [2, 3]) {
    joinTeam(server.db, id, 1)
    await buy(id)
  }
  // What friends can still return raises nothing, nor do samples.
  const part5 = [{ fen: part(first.goods, 5) }]
  expect((await buy(TEA_HOUSE_MANAGER)).shares).toMatchObject(part5)
  server.db.run('UPDATE purchase SET status = 3, sent_at = :at WHERE paid_at IS NOT NULL', { at: server.now() - 30 * DAY })
  const change = (product_id: number) =>
    server.db.run('UPDATE purchase SET product_id = :product_id WHERE payer_id IN (2, 3)', { product_id })
  change(33)
  expect((await buy(TEA_HOUSE_MANAGER)).shares).toMatchObject(part5)
  change(102)
  const later = await buy(TEA_HOUSE_MANAGER)
  expect(later.shares).toMatchObject([{ fen: part(later.goods, 6) }])
  expect(server.db.value('SELECT fen FROM order_share WHERE order_id = :id', { id: first.order_id })).toBe(part(first.goods, 5))
})

it('lets nobody join a team below their own, nor a second one', () => {
  joinTeam(server.db, PLAIN_MEMBER, 12)
  joinTeam(server.db, TEA_HOUSE_MANAGER, 2)
  joinTeam(server.db, CREATOR, 2)
  expect(server.db.has('SELECT 1 FROM team_place')).toBe(false)
})

it('leaves what was written down of the sample orders, also when a buyer joins a team and the server begins anew', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'shares-'))
  const rows = async (change?: (server: TestServer) => void) => {
    const again = await openServer(undefined, folder)
    await again.logIn(STUDENT).get('/orders')
    change?.(again)
    const found = again.db.all('SELECT order_id, member_id, fen FROM order_share')
    await again.app.close()
    return found
  }
  const before = await rows(({ db }) => joinTeam(db, POTTERY_ANALYST, 1))
  expect(before.length).toBeGreaterThan(5)
  expect(await rows()).toEqual(before)
  rmSync(folder, { recursive: true })
})

it('books a share once, when the order can no longer go back, and none of an order that did', async () => {
  const keptOrder = await buy(STUDENT)
  const called = await buy(STUDENT)
  const before = { sums: shareSums(server.db, PLAIN_MEMBER, 'distribution'), book: bookOf(PLAIN_MEMBER) }
  await called.buyer.post(`/orders/${called.order_id}/cancel`)
  const lost = called.shares[0]!.fen
  expect(shareSums(server.db, PLAIN_MEMBER, 'distribution')).toEqual({
    ...before.sums,
    total: before.sums.total - lost,
    frozen: before.sums.frozen - lost,
    gone: before.sums.gone + lost,
  })
  server.pass(2 * HOUR)
  await keptOrder.buyer.get('/orders')
  await keptOrder.buyer.post(`/orders/${keptOrder.order_id}/confirm`)
  // It can go back for a week after it came, however early it was confirmed.
  server.pass(TRAVEL + 7 * DAY - 1)
  await server.logIn(STUDENT).get('/orders')
  const isBooked = () => server.db.has("SELECT 1 FROM order_share WHERE order_id = :id AND state = 'booked'", { id: keptOrder.order_id })
  expect(isBooked()).toBe(false)
  for (const wait of [6000, DAY]) {
    server.pass(wait)
    await server.logIn(STUDENT).get('/orders')
    expect(isBooked()).toBe(true)
    // The book and the programme agree to the fen.
    expect(bookOf(PLAIN_MEMBER).total).toBe(shareSums(server.db, PLAIN_MEMBER, 'distribution').booked)
  }
})

it('books the share of a parcel that nobody confirms, when it can no longer go back', async () => {
  const { order_id } = await buy(STUDENT)
  const stateAfter = async (wait: number) => {
    server.pass(wait)
    await server.logIn(STUDENT).get('/orders')
    return server.db.value('SELECT state FROM order_share WHERE order_id = :order_id', { order_id })
  }
  await stateAfter(2 * HOUR)
  expect(await stateAfter(TRAVEL + 7 * DAY - 1)).toBe('frozen')
  // However late the server hears of it, the book names the day on which the money came.
  expect(await stateAfter(2 * DAY)).toBe('booked')
  expect(server.db.value('SELECT MAX(created_at) FROM commission WHERE member_id = 1')).toBe(server.now())
})

it('pays by one programme where two find the same member, and by a link before the team', async () => {
  linked = [{ memberId: POTTERY_ANALYST, reason: 'link', percent: 10, link: 'c1' }]
  const { goods, shares } = await buy(STUDENT)
  expect(shares).toEqual([{ member_id: POTTERY_ANALYST, reason: 'link', fen: part(goods, 10) }])
  // An own link is none.
  linked = [{ memberId: STUDENT, reason: 'link', percent: 10, link: 'c2' }]
  expect((await buy(STUDENT)).shares).toMatchObject([{ member_id: PLAIN_MEMBER, reason: 'friend' }])
  linked = []
  selling = [{ memberId: PLAIN_MEMBER, reason: 'order', percent: 3 }]
  expect((await buy(STUDENT)).shares).toMatchObject([{ member_id: PLAIN_MEMBER, reason: 'friend' }])
  expect((await buy(NEWCOMER)).shares).toMatchObject([{ member_id: PLAIN_MEMBER, reason: 'order' }])
})
