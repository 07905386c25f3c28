/*
 * Plays both sides of a meal ordered at a table: the guest orders, the staff move the order on by
 * posting actions to the desk, and the tests compare what each side then sees, along with the
 * table, the takings and the eggs. All tests share one server and its database, and each order
 * goes to the same table. An order left open therefore outlives its test, and the two tests that
 * follow the table bring theirs to an end.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TABLE } from '@/api/codes/reservation'
import { BRAND_GROWTH } from '../../memberships/brand-members'
import { issuePass } from '../../memberships/brand-passes'
import dining from '../../dining/dining'
import { balanceOf } from '../../eggs/ledger'
import { POTTERY_CLERK, POTTERY_OWNER, TEA_HOUSE_CLERK, TEA_HOUSE_MANAGER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { MINUTE } from '../../time'

let server: TestServer
// GUEST is declared further down, but the hook runs after the whole module has been evaluated, so
// it is set by then.
beforeAll(async () => {
  server = await openServer()
  // Members of the brand pay less.
  server.db.run(`DELETE FROM brand_member WHERE member_id = ${GUEST}`)
})
afterAll(() => server.close())

const DESK = '/staff/brand/dining-orders'
const BRAND = 'brand_id=7&store_id=11'
/**
 * The guest works for the pottery, which gives no rights at the tea house.
 */
const [OWNER, MANAGER, CLERK, ANALYST, GUEST] = [TEA_HOUSE_OWNER, TEA_HOUSE_MANAGER, TEA_HOUSE_CLERK, 8, POTTERY_CLERK]

async function order(): Promise<number> {
  const wish = { store_id: 11, table_no: '9', items: [{ id: 10, quantity: 2 }] }
  return (await server.logIn(GUEST).post('/dining/orders', wish)).order_id
}

/**
 * Read from the guest's own page, so that no test depends on the price of a dish.
 */
const totalOf = async (id: number) => (await server.logIn(GUEST).get(`/orders/${id}`)).cash_amount as number

it('takes each step once, as the guest sees it', async () => {
  const [clerk, guest, id] = [server.logIn(CLERK), server.logIn(GUEST), await order()]
  const act = (action: string, more = {}) => clerk.post(`${DESK}/${id}/status`, { brand_id: 7, action, ...more })
  // Read when the order is placed but unpaid. That the pending count rises by one after payment
  // shows that unpaid orders are not in it.
  const before = (await clerk.get(`${DESK}?${BRAND}`)).stats
  await expect(act('prepare')).rejects.toMatchObject({ code: REFUSED.notNow })

  const paid = { payment_method: 'cash', idempotency_key: 'k' }
  expect(await act('confirm_paid', paid)).toMatchObject({ order: { id, status: 1 } })
  // The same key again is a repeat of the same request and gets the same answer; without the key
  // it is a second payment, and refused.
  expect(await act('confirm_paid', paid)).toMatchObject({ order: { id, status: 1 } })
  await expect(act('confirm_paid')).rejects.toMatchObject({ code: REFUSED.notNow })
  expect((await clerk.get(`${DESK}?${BRAND}`)).stats).toEqual({
    ...before,
    pending_count: before.pending_count + 1,
    today_revenue: before.today_revenue + (await totalOf(id)),
  })
  // Once the money is taken, the guest can no longer cancel alone.
  await expect(guest.post(`/orders/${id}/cancel`)).rejects.toThrow()

  // The queue offers their table to nobody else.
  const table = () => server.db.value<number>("SELECT status FROM dining_table WHERE table_name = '院子 9'")
  expect(table()).toBe(TABLE.taken)

  await act('prepare')
  expect(await guest.get(`/orders/${id}`)).toMatchObject({ status_text: '制作中', statusDesc: '做好了就送到 院子 9' })
  await act('served')
  await expect(act('cancel')).rejects.toThrow('已上菜')
  // It is free once everybody there has eaten.
  const later = await order()
  const takeLater = (action: string) => clerk.post(`${DESK}/${later}/status`, { brand_id: 7, action })
  await takeLater('confirm_paid')
  // The first party is done, but the later order holds the same table, so it must stay taken until
  // that one is complete too.
  await act('complete')
  expect(table()).toBe(TABLE.taken)
  for (const action of ['prepare', 'served', 'complete']) await takeLater(action)
  expect(table()).toBe(TABLE.free)
  expect(await guest.get(`/orders/${id}`)).toMatchObject({ status: 3 })
  const { list } = await guest.get('/notifications/list')
  // One for each step that went through: paid, prepared, served, complete. The repeated payment
  // and the refused steps add none.
  expect(list.filter(({ biz_id }: { biz_id: number }) => biz_id === id)).toHaveLength(4)
})

it('frees a table once the last order there is cancelled and the others have eaten', async () => {
  const [clerk, guest] = [server.logIn(CLERK), server.logIn(GUEST)]
  const take = (id: number, action: string) => clerk.post(`${DESK}/${id}/status`, { brand_id: 7, action })
  const table = () => server.db.value<number>("SELECT status FROM dining_table WHERE table_name = '院子 9'")
  const eaten = await order()
  await take(eaten, 'confirm_paid')
  // Both are placed before the first meal ends, so completing that one can't free the table.
  // Neither is ever paid: an unpaid order holds a table as well.
  const [unpaid, last] = [await order(), await order()]
  for (const action of ['prepare', 'served', 'complete']) await take(eaten, action)
  await guest.post(`/orders/${unpaid}/cancel`)
  expect(table()).toBe(TABLE.taken)
  await take(last, 'cancel')
  expect(table()).toBe(TABLE.free)
})

it('cancels with a reason that both sides read, and what was paid is no income', async () => {
  const [manager, id] = [server.logIn(MANAGER), await order()]
  const { stats } = await manager.get(`${DESK}?${BRAND}`)
  await manager.post(`${DESK}/${id}/status`, { brand_id: 7, action: 'confirm_paid' })
  // `was` is the status the caller last saw, 0 for unpaid and 1 for paid. If the order has moved
  // on since, the cancellation is refused and the message names the present status.
  const cancel = (was: number) => manager.post(`${DESK}/${id}/status`, { brand_id: 7, action: 'cancel', cancel_reason: '茶叶用完了', was })
  // Whoever saw it unpaid doesn't know of the money that a colleague has taken.
  await expect(cancel(0)).rejects.toThrow('待处理')
  await cancel(1)
  // The stats were read before the payment, so equal revenue means that the cancelled amount was
  // taken out again.
  expect((await manager.get(`${DESK}?${BRAND}`)).stats.today_revenue).toBe(stats.today_revenue)
  expect((await manager.get(`${DESK}/${id}?brand_id=7`)).order).toMatchObject({ status: 5, merchant_remark: '茶叶用完了' })
  expect((await server.logIn(GUEST).get(`/orders/${id}`)).statusDesc).toBe('店家说：茶叶用完了，付过的钱请到柜台取回')
})

it('opens for the people of the store alone', async () => {
  const id = await order()
  const step = { brand_id: 7, action: 'confirm_paid' }
  // Neither the brand's own analyst nor a guest may read the desk or act on it, not even the guest
  // whose order it is.
  for (const member of [ANALYST, GUEST, 4]) {
    await expect(server.logIn(member).get(`${DESK}?${BRAND}`)).rejects.toMatchObject({ code: REFUSED.notAllowed })
    await expect(server.logIn(member).post(`${DESK}/${id}/status`, step)).rejects.toMatchObject({ code: REFUSED.notAllowed })
  }
  // The pottery's owner knows neither this order nor one of the dumpling kitchen.
  for (const other of [id, 44])
    await expect(server.logIn(POTTERY_OWNER).get(`${DESK}/${other}?brand_id=4`)).rejects.toMatchObject({ code: REFUSED.notThere })
  // Without a login the answer is status 401, not one of the refusal codes.
  await expect(server.visitor.get(`${DESK}?${BRAND}`)).rejects.toMatchObject({ status: 401 })
})

it('finds orders by number, phone and status, what waits first', async () => {
  const owner = server.logIn(OWNER)
  const { list } = await owner.get(`${DESK}?${BRAND}`)
  const open = list.filter(({ status }: { status: number }) => status < 4)
  // The open orders must fill the front of the list without a gap: statuses 1, 4, 2 would fail, as
  // the first two are not the two open ones.
  expect(list.slice(0, open.length)).toEqual(open)
  const found = async (query: string) => (await owner.get(`${DESK}?${BRAND}&${query}`)).list.map(({ id }: { id: number }) => id)
  expect(await found(`keyword=${list[0].order_no}`)).toEqual([list[0].id])
  expect(await found('keyword=13800000003')).toEqual([27, 37])
  // Holds as long as the tests above leave none of their own orders in this status.
  expect(await found('status=2')).toEqual([29])
})

it('takes a charge of what the open meal costs as its payment, counts the money once, and gives it back with the meal', async () => {
  // Orders that earlier tests left unpaid would otherwise still be open beside the new one.
  server.db.run('DELETE FROM meal WHERE member_id = 12')
  const [clerk, owner, guest, id] = [server.logIn(CLERK), server.logIn(OWNER), server.logIn(GUEST), await order()]
  server.db.run(
    "INSERT INTO stored_value_entry (member_id, brand_id, title, principal, bonus, created_at) VALUES (12, 7, '', 9000, 1000, 0)",
  )
  await guest.post('/brand/join', { brand_id: 7 }).catch(() => {})
  // Gathers all that a charge might move, so that one comparison after the cancellation shows
  // whether everything went back.
  const state = async () => ({
    sales: (await owner.get('/staff/brand/reports/daily?brand_id=7')).metrics.sales_amount,
    growth: server.db.one(`SELECT ${BRAND_GROWTH} AS growth FROM brand_member m WHERE m.brand_id = 7 AND m.member_id = ${GUEST}`),
    money: (await guest.get('/stored-value/account?brand_id=7')).available_amount,
    eggs: [balanceOf(server.db, GUEST), balanceOf(server.db, OWNER)],
    given: (await owner.get('/staff/brand/logs?brand_id=7')).summary.points,
  })
  // Each charge gets a freshly issued pass. Without `pays_for` the list is empty, and the charge
  // settles no meal.
  const charge = async (amount: number, ...pays_for: string[]) => {
    const code = issuePass(server.db, 7, GUEST, server.now()).qr
    return clerk.post('/staff/brand/verify', { brand_id: 7, code, amount, action: 'stored_value_consume', pays_for })
  }
  const [before, total] = [await state(), await totalOf(id)]
  expect(await charge(total, `meal:${id}`)).toMatchObject({ message: `已扣款 ¥${total}.00，院子 9 的点单付清了`, points: total })
  expect((await clerk.get(`${DESK}/${id}?brand_id=7`)).order).toMatchObject({ status: 1, payment_status_text: '储值已付' })
  // Were one of them gone, the money couldn't come back.
  for (const leaving of [GUEST, OWNER]) expect(() => dining.beforeLeave!(server.db, leaving, server.now())).toThrow('还没上桌')
  const [theirs, owners] = before.eggs as [number, number]
  // Spending stored value adds nothing to the day's sales. The eggs pass from the owner to the
  // guest, one for each yuan.
  expect(await state()).toMatchObject({ sales: before.sales, money: before.money - total, eggs: [theirs + total, owners - total] })
  await clerk.post(`${DESK}/${id}/status`, { brand_id: 7, action: 'cancel' })
  expect(await state()).toEqual(before)
  // Nobody is warned of a charge that was returned.
  const { qr } = issuePass(server.db, 7, GUEST, server.now())
  expect((await clerk.post('/staff/brand/scan-resolve', { brand_id: 7, code: qr })).last_charge).toBeUndefined()
  // With the meal cancelled and no meal named, the message has the amount alone and no table.
  expect((await charge(1)).message).toBe('已扣款 ¥1.00')
})

it('leaves the counter to the clock only while nobody who works there comes', async () => {
  // `away` is an SQL expression worked out for each row: the first call leaves the clerk alone
  // present, the second sends everybody away.
  const statusAfter = async (away: string) => {
    const id = await order()
    server.db.run(`UPDATE sample_member SET is_away = ${away}`)
    // Called directly with a time four minutes ahead, so the server's own clock stays where it is.
    dining.passTime!(server.db, server.now() + 4 * MINUTE, '')
    return server.db.value('SELECT status FROM meal WHERE id = :id', { id })
  }
  // With the clerk there the order waits at 0 for a person; with nobody there the clock moves it
  // to 1.
  expect([await statusAfter(`member_id <> ${CLERK}`), await statusAfter('1')]).toEqual([0, 1])
})
