/*
 * Drives the report card routes over a test server that is opened once and shared, so what one
 * test writes is there for the next. Cards come into being on the first look at an order, which is
 * why the tests begin with by-order and take the id from its answer. They then compare what the
 * member, a stranger and a visitor get, and change rows directly where no request would do it
 * quickly.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER, POTTERY_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const CARDS = '/consumer-report-cards'
/** Of the first member: one order of their own, and one that a friend has paid for. */
const OWN = 5
const GIFT = 18

it('shows a card in full to its member alone, and a preview without the order number to everybody', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  // The coordinates are needed for the nearby line, while order_type is not read by the route.
  const card = await member.get(`${CARDS}/by-order/${OWN}?order_type=merchant&latitude=30.3156&longitude=120.1352`)
  expect(card).toMatchObject({ user_id: PLAIN_MEMBER, points_amount: 260, order_no: expect.any(String), share: { inviter_user_id: 1 } })
  expect(card.lines.map(({ key }: { key: string }) => key)).toEqual(['cash', 'points', 'redeemable', 'nearby', 'recommended'])
  // 0, 0 stands for an unknown place: nearestShop returns an empty text, and view drops lines
  // without text, so five become four.
  expect((await member.get(`${CARDS}/${card.id}?latitude=0&longitude=0`)).lines).toHaveLength(4)

  const preview = await server.visitor.get(`${CARDS}/${card.id}/preview`)
  // Only ownView adds the order number; the preview is answered by view alone.
  expect([preview.id, preview.order_no]).toEqual([card.id, undefined])
  expect(preview).toMatchObject({ sender: { nickname: expect.any(String) }, product: { id: 5 } })
  // The first two paths are refused by ownCard, which compares the member of the order, and the
  // last by ownOrder before any card is looked up.
  for (const path of [`${CARDS}/${card.id}`, `${CARDS}/${card.id}/receipt`, `${CARDS}/by-order/${OWN}`])
    await expect(server.logIn(CREATOR).get(path)).rejects.toThrow('不存在')
})

it('names the nearest shop that takes guests, as the products do', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const here = 'latitude=30.3156&longitude=120.1352'
  // Asks both routes anew on each call, so that a pause set in between shows in both answers.
  const nearest = async () => [
    (await member.get(`${CARDS}/by-order/${OWN}?${here}`)).lines.find(({ key }: { key: string }) => key === 'nearby').text,
    (await member.get(`/exchanges/products/5?${here}`)).availability.nearest_node.name,
  ]
  expect(await nearest()).toEqual([expect.stringContaining('小河直街店'), '小河直街店'])
  server.db.run("UPDATE store SET is_paused = 1 WHERE name = '小河直街店'")
  expect((await nearest()).join()).not.toContain('小河直街店')
  server.db.run('UPDATE store SET is_paused = 0')
})

it('keeps the price of a gift, and has no card for what was not paid for', async () => {
  const gift = await server.logIn(PLAIN_MEMBER).get(`${CARDS}/by-order/${GIFT}`)
  // The friend who was given it sees 0 for both amounts, since what it cost is the giver's secret.
  expect(gift).toMatchObject({ cash_amount: 0, points_amount: 0 })
  // This status is not among those in PAID, so openCard refuses and the list leaves the order out,
  // though the row of the card stays.
  server.db.run('UPDATE purchase SET status = 6 WHERE id = :id', { id: GIFT })
  await expect(server.visitor.get(`${CARDS}/${gift.id}/preview`)).rejects.toMatchObject({ code: REFUSED.notThere })
  const { list } = await server.logIn(PLAIN_MEMBER).get(`${CARDS}/mine?limit=50`)
  expect(list.some(({ id }: { id: number }) => id === gift.id)).toBe(false)
})

it('counts who came by a card, who of them is new, and what they bought since', async () => {
  const { id } = await server.logIn(PLAIN_MEMBER).get(`${CARDS}/by-order/${OWN}`)
  // Sharing needs no login. This card was made by the request above, so its shares start at 0 and
  // not at the 3 of the sample card.
  await server.visitor.post(`${CARDS}/${id}/share`, { channel: 'friend' })
  // Joined now, hence within the day before the entry that receipt allows for newcomers. Friend 4
  // joined earlier and is not counted as registered.
  server.db.insert('member', { nickname: '新来的', invite_code: 'NEWONE', created_at: server.now() })
  const newcomer = server.db.value<number>("SELECT id FROM member WHERE invite_code = 'NEWONE'")!
  for (const friend of [newcomer, 4])
    await server.logIn(friend).post('/activity-invite/entry', { inviter_user_id: 1, activity_type: 'report_card', activity_id: String(id) })
  // Bought after the entries, because receipt counts only purchases whose paid_at is not before
  // the moment the payer came by the card.
  await server.logIn(POTTERY_OWNER).post('/exchanges/orders', { product_id: 5, quantity: 1 })
  expect(await server.logIn(PLAIN_MEMBER).get(`${CARDS}/${id}/receipt`)).toEqual({
    share_count: 1,
    registered_count: 1,
    consumption_count: 1,
  })
})
