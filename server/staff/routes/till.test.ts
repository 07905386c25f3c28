/** A day at the tea house's counter: what guests hand over is what its books say, whichever way they pay. */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { TABLE } from '@/api/codes/reservation'
import dining from '../../dining/dining'
import { erase } from '../../members/leaving'
import { issuePass } from '../../memberships/brand-passes'
import { CREATOR, PLAIN_MEMBER, POTTERY_CLERK, TEA_HOUSE_CLERK, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'
import { logReturn, logStaff, recallReturns, STAFF_ACT } from '../staff-log'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const BRAND = 7
const DESK = '/staff/brand/dining-orders'

/** A guest with 5 yuan off whatever they drink. */
function guestWith(memberId: number, code: string) {
  server.db.run(`DELETE FROM held_coupon WHERE member_id = ${memberId}`)
  server.db.run(`DELETE FROM brand_member WHERE member_id = ${memberId}`)
  server.db.run(`UPDATE meal SET status = 5 WHERE member_id = ${memberId}`)
  server.db.run(`UPDATE venue_session SET status = 2 WHERE member_id = ${memberId} AND status = 0`)
  server.db.insert('held_coupon', { coupon_id: 5, member_id: memberId, code, received_at: 0, expires_at: server.now() + 1e9 })
  return server.logIn(memberId)
}

/** By the clerk, who says what for: all that the guest owes, or other things. */
async function charge(memberId: number, amount: number, isForBills = true) {
  const clerk = server.logIn(TEA_HOUSE_CLERK)
  const code = issuePass(server.db, BRAND, memberId, server.now()).qr
  const { open_bills } = await clerk.post('/staff/brand/scan-resolve', { brand_id: BRAND, code })
  const pays_for = isForBills ? open_bills.map(({ id }: { id: string }) => id) : []
  const answer = await clerk.post('/staff/brand/verify', { brand_id: BRAND, code, amount, action: 'stored_value_consume', pays_for })
  return answer.message as string
}

it('takes a coupon off the meal, and books what is left once, in cash and from stored value', async () => {
  const [clerk, owner] = [server.logIn(TEA_HOUSE_CLERK), server.logIn(TEA_HOUSE_OWNER)]
  const turnover = async () => ({
    report: (await owner.get(`/staff/brand/reports/daily?brand_id=${BRAND}`)).metrics.sales_amount,
    desk: (await owner.get(`${DESK}?brand_id=${BRAND}&store_id=11`)).stats.today_revenue,
  })
  const order = async (guest: ReturnType<typeof server.logIn>) =>
    (await guest.post('/dining/orders', { store_id: 11, table_no: '9', items: [{ id: 10, quantity: 2 }] })) as Record<
      'order_id' | 'total',
      number
    >
  const verify = (body: object) => clerk.post('/staff/brand/verify', { brand_id: BRAND, amount: 0, ...body })
  const due = async (id: number) => (await clerk.get(`${DESK}/${id}?brand_id=${BRAND}`)).order
  const [payer, holder] = [guestWith(PLAIN_MEMBER, '70000001'), guestWith(POTTERY_CLERK, '70000002')]
  const before = await turnover()

  // In cash.
  const inCash = await order(payer)
  const rest = inCash.total - 5
  expect((await verify({ code: '70000001', action: 'coupon_verify' })).message).toBe(`已核销：院子 9 的点单减 5 元，还要付 ${rest} 元`)
  expect(await due(inCash.order_id)).toMatchObject({ final_amount: rest, payment_status_text: '等客人付款，用券减了 5 元' })
  expect(await payer.get(`/orders/${inCash.order_id}`)).toMatchObject({ cash_amount: rest, coupon_discount: 5 })
  await clerk.post(`${DESK}/${inCash.order_id}/status`, { brand_id: BRAND, action: 'confirm_paid' })
  expect(await turnover()).toEqual({ report: before.report + rest, desk: before.desk + rest })

  // Shown only after the money is in the till, it brings some of it back, and stays with the meal.
  const [late, cash] = [guestWith(CREATOR, '70000010'), { code: '70000010', action: 'coupon_verify' }]
  const paid = await order(late)
  await clerk.post(`${DESK}/${paid.order_id}/status`, { brand_id: BRAND, action: 'confirm_paid' })
  expect((await verify(cash)).message).toBe('已核销：院子 9 的点单减 5 元，客人付过了，请退 5 元')
  expect(await due(paid.order_id)).toMatchObject({ status: 1, final_amount: paid.total - 5 })
  expect((await turnover()).report).toBe(before.report + rest + paid.total - 5)
  await clerk.post(`${DESK}/${paid.order_id}/status`, { brand_id: BRAND, action: 'cancel' })
  expect(server.db.value("SELECT used_at FROM held_coupon WHERE code = '70000010'")).toBeNull()

  // From stored value, which was income when it was paid in: the meal goes on to the kitchen.
  const stored = { member_id: POTTERY_CLERK, brand_id: BRAND, title: '', principal: 20_000, bonus: 0, created_at: 0 }
  server.db.insert('stored_value_entry', stored)
  await holder.post('/brand/join', { brand_id: BRAND }).catch(() => undefined)
  const byValue = await order(holder)
  await verify({ code: '70000002', action: 'coupon_verify' })
  const { final_amount: amount } = await due(byValue.order_id)
  expect(amount).toBe(byValue.total - 5)
  await charge(POTTERY_CLERK, amount)
  expect(await due(byValue.order_id)).toMatchObject({ status: 1 })
  expect((await holder.get(`/stored-value/account?brand_id=${BRAND}`)).available_amount).toBe(200 - amount)
  expect(await turnover()).toEqual({ report: before.report + rest, desk: before.desk + rest })
})

it('takes the last stored value off the meal and books only the money, or gives it back with a meal that was called off', async () => {
  const [clerk, owner] = [server.logIn(TEA_HOUSE_CLERK), server.logIn(TEA_HOUSE_OWNER)]
  const guest = guestWith(PLAIN_MEMBER, '70000004')
  server.db.insert('stored_value_entry', { member_id: PLAIN_MEMBER, brand_id: BRAND, title: '', principal: 5000, bonus: 0, created_at: 0 })
  const stored = async () => (await guest.get(`/stored-value/account?brand_id=${BRAND}`)).available_amount
  const had = await stored()
  const turnover = async () => (await owner.get(`/staff/brand/reports/daily?brand_id=${BRAND}`)).metrics.sales_amount
  const before = await turnover()
  const step = (id: number, action: string) => clerk.post(`${DESK}/${id}/status`, { brand_id: BRAND, action })
  const order = async () => {
    const { order_id, total } = await guest.post('/dining/orders', { store_id: 11, table_no: '9', items: [{ id: 10, quantity: 2 }] })
    return [order_id, total] as [number, number]
  }

  const [calledOff] = await order()
  await charge(PLAIN_MEMBER, 8.5)
  await expect(guest.post(`/orders/${calledOff}/cancel`)).rejects.toThrow('找店员')
  expect(() => dining.beforeLeave!(server.db, PLAIN_MEMBER, server.now())).toThrow('只付了一部分')
  await step(calledOff, 'cancel')
  expect(await stored()).toBe(had)

  const [id, total] = await order()
  const rest = total - 10.5
  expect(await charge(PLAIN_MEMBER, 10.5)).toBe(`已扣款 ¥10.50，院子 9 的点单还要付 ${rest} 元`)
  expect((await clerk.get(`${DESK}/${id}?brand_id=${BRAND}`)).order).toMatchObject({
    status: 0,
    final_amount: rest,
    payment_status_text: '等客人付款，储值付了 10.5 元',
  })
  expect(await guest.get(`/orders/${id}`)).toMatchObject({ cash_amount: rest, payment_method: '到店付款，储值付了 10.5 元' })
  await step(id, 'confirm_paid')
  expect([await turnover(), await stored()]).toEqual([before + rest, had - 10.5])
  await step(id, 'cancel')
  expect([await turnover(), await stored()]).toEqual([before, had])

  // In two parts, and nothing in money.
  const [second] = await order()
  await charge(PLAIN_MEMBER, 10)
  expect(await charge(PLAIN_MEMBER, total - 10)).toContain('付清了')
  expect(await guest.get(`/orders/${second}`)).toMatchObject({ cash_amount: total, payment_method: '储值付款' })
  expect([await turnover(), await stored()]).toEqual([before, had - total])
  await step(second, 'cancel')
  expect(await stored()).toBe(had)

  // A tin of tea that is charged meanwhile pays for no meal, not even at its price.
  const [open] = await order()
  expect(await charge(PLAIN_MEMBER, total, false)).toBe(`已扣款 ¥${total.toFixed(2)}`)
  expect(await guest.get(`/orders/${open}`)).toMatchObject({ cash_amount: total, payment_method: '到店付款' })
  await step(open, 'confirm_paid')
  expect([await turnover(), await stored()]).toEqual([before + total, had - total])
  const late = { code: issuePass(server.db, BRAND, PLAIN_MEMBER, server.now()).qr, amount: 1, action: 'stored_value_consume' }
  await expect(clerk.post('/staff/brand/verify', { brand_id: BRAND, ...late, pays_for: [`meal:${open}`] })).rejects.toThrow('刚刚变了')

  // A coupon that pays for all of it takes the place of what was charged.
  server.db.run('UPDATE coupon SET value = 50000 WHERE id = 5')
  const [free] = await order()
  server.db.run(`UPDATE dining_table SET status = ${TABLE.free}`)
  await charge(PLAIN_MEMBER, 10)
  await clerk.post('/staff/brand/verify', { brand_id: BRAND, code: '70000004', amount: 0, action: 'coupon_verify' })
  server.db.run('UPDATE coupon SET value = 500 WHERE id = 5')
  expect(await guest.get(`/orders/${free}`)).toMatchObject({ cash_amount: 0, coupon_discount: total, stored_value_paid: 0 })
  expect(await stored()).toBe(had - total)
  // Whoever owes nothing sits there like all who have paid: nobody else is led to their table.
  const { table_no } = server.db.one<{ table_no: string }>('SELECT table_no FROM meal WHERE id = :free', { free })!
  expect(server.db.value('SELECT status FROM dining_table WHERE table_name = :table_no', { table_no })).toBe(TABLE.taken)
  // Called off after that, it brings nothing back a second time.
  await step(free, 'cancel')
  expect(await stored()).toBe(had - total)

  // Whoever leaves without paying the rest has their money again the day after.
  const [halfPaid] = await order()
  await charge(PLAIN_MEMBER, 10)
  server.pass(DAY + 60_000)
  const later = server.logIn(PLAIN_MEMBER)
  expect(await later.get(`/orders/${halfPaid}`)).toMatchObject({ status: 4, statusDesc: '储值已退回' })
  expect((await later.get(`/stored-value/account?brand_id=${BRAND}`)).available_amount).toBe(had - total)
})

it('takes one charge for all that a guest owes, tables by the hour too, and gives it back with what was cancelled', async () => {
  const [clerk, owner, guest] = [server.logIn(TEA_HOUSE_CLERK), server.logIn(TEA_HOUSE_OWNER), guestWith(CREATOR, '70000005')]
  server.db.run(`UPDATE venue_session SET status = 2 WHERE member_id = ${CREATOR} OR venue_id = 1`)
  server.db.insert('stored_value_entry', { member_id: CREATOR, brand_id: BRAND, title: '', principal: 50_000, bonus: 0, created_at: 0 })
  const books = async () => [
    (await owner.get(`/staff/brand/reports/daily?brand_id=${BRAND}`)).metrics.sales_amount,
    (await guest.get(`/stored-value/account?brand_id=${BRAND}`)).available_amount,
  ]
  const [taken, had] = (await books()) as [number, number]
  const order = async () =>
    (await guest.post('/dining/orders', { store_id: 11, table_no: '9', items: [{ id: 10, quantity: 1 }] })) as Record<
      'order_id' | 'total',
      number
    >
  const play = async () => {
    const { order_id } = (await guest.post('/venue-scan/confirm', { venue_id: 1 })).data
    // While its clock runs there is nothing to take it off.
    await expect(guest.post('/coupons/verify', { code: '70000005' })).rejects.toThrow('还在计时')
    await expect(charge(CREATOR, 0.5)).rejects.toThrow('结束后再扣')
    server.pass(60 * 60_000)
    await guest.post('/venue-scan/end', { order_id, pay_type: 'wechat' })
    return order_id as number
  }
  const session = (id: number) => guest.get(`/venue/order/detail?order_id=${id}`)

  const [first, second] = [await order(), await order()]
  const both = second.total
  expect(await charge(CREATOR, 10)).toBe(`已扣款 ¥10.00，2 笔账一共还要付 ${both - 10} 元`)
  // Too much, such as a slip of the finger, is none of these bills.
  await expect(charge(CREATOR, both + 100)).rejects.toThrow(`只要付 ${both - 10} 元`)
  server.pass(1000)
  expect(await charge(CREATOR, both - 10)).toBe(`已扣款 ¥${(both - 10).toFixed(2)}，2 笔账付清了`)
  // Whoever saw no answer sees at the next code what was charged, whatever it was for.
  const next = await clerk.post('/staff/brand/scan-resolve', {
    brand_id: BRAND,
    code: issuePass(server.db, BRAND, CREATOR, server.now()).qr,
  })
  expect(next.last_charge.amount).toBe(both - 10)
  expect(await books()).toEqual([taken, had - both])
  await clerk.post(`${DESK}/${second.order_id}/status`, { brand_id: BRAND, action: 'cancel' })
  expect(await books()).toEqual([taken, had - first.total])

  const rest = had - first.total
  const whole = await play()
  expect(await charge(CREATOR, 45)).toContain('的场地费付清了')
  expect(await session(whole)).toMatchObject({ order_status: 1, amount: 45, pay_type: '储值付款' })
  expect(await books()).toEqual([taken, rest - 45])
  const inParts = await play()
  expect(await charge(CREATOR, 20)).toContain('的场地费还要付 25 元')
  // Whoever takes the rest reads no more than that.
  expect(await session(inParts)).toMatchObject({ amount: 25, pay_type: '储值付了 20 元' })
  await owner.post('/venue-scan/end', { order_id: inParts })
  expect(await session(inParts)).toMatchObject({ order_status: 1, pay_type: '到店付款，储值付了 20 元' })
  expect(await books()).toEqual([taken + 25, rest - 65])
  const calledOff = await play()
  const verified = await clerk.post('/staff/brand/verify', { brand_id: BRAND, code: '70000005', amount: 0, action: 'coupon_verify' })
  expect(verified.message).toContain('的场地费减 5 元，还要付 40 元')
  expect(await session(calledOff)).toMatchObject({ amount: 40, pay_type: '用券减了 5 元' })
  await charge(CREATOR, 20)
  await owner.post('/venue/order/cancel', { order_id: calledOff })
  expect(await books()).toEqual([taken + 25, rest - 65])
  expect(server.db.value("SELECT used_at FROM held_coupon WHERE code = '70000005'")).toBeNull()
  expect(server.db.has(`SELECT 1 FROM staff_act WHERE member_id = ${CREATOR} AND action_type = 'coupon_verify'`)).toBe(false)
})

it('gives a coupon back with the meal that was called off', async () => {
  const guest = guestWith(CREATOR, '70000003')
  const order = async () =>
    (await guest.post('/dining/orders', { store_id: 11, table_no: '9', items: [{ id: 10, quantity: 1 }] })).order_id as number
  const eggs = async () => (await guest.get('/integral/account')).available_integral
  // Used up before there was anything to pay, it is for what comes next.
  await guest.post('/coupons/verify', { code: '70000003' })
  const early = await order()
  expect(await guest.get(`/orders/${early}`)).toMatchObject({ coupon_discount: 5 })
  expect(await guest.get(`/orders/${await order()}`)).toMatchObject({ coupon_discount: 0 })
  await guest.post(`/orders/${early}/cancel`)
  server.db.run(`UPDATE meal SET status = 5, merchant_remark = '-' WHERE id >= ${early}`)
  const had = await eggs()
  const shop = server.db.one<{ latitude: number; longitude: number }>('SELECT latitude, longitude FROM store WHERE id = 11')!
  const first = await order()
  expect(await guest.post('/coupons/verify', { code: '70000003', ...shop })).toMatchObject({ success: true, points: 10 })
  await guest.post(`/orders/${first}/cancel`)
  // Who says from home that they are there has neither.
  expect(await eggs()).toBe(had)
  const second = await order()
  expect(await guest.post('/coupons/verify', { code: '70000003' })).toMatchObject({ success: true })
  expect(await guest.get(`/orders/${second}`)).toMatchObject({ coupon_discount: 5 })
  // What the next one pays for altogether goes on to the kitchen, and no money comes back for it.
  server.db.run('UPDATE coupon SET type = 4, value = 20000 WHERE id = 5')
  // The coupon comes back with the time that was left, where its last day has passed.
  server.db.run("UPDATE held_coupon SET used_at = :now - 120000, expires_at = :now - 60000 WHERE code = '70000003'", { now: server.now() })
  await guest.post(`/orders/${second}/cancel`)
  const free = await order()
  await guest.post('/coupons/verify', { code: '70000003' })
  expect(await guest.get(`/orders/${free}`)).toMatchObject({ status_text: '等待制作', cash_amount: 0 })
  await server.logIn(TEA_HOUSE_CLERK).post(`${DESK}/${free}/status`, { brand_id: BRAND, action: 'cancel', cancel_reason: '没货' })
  expect(await guest.get(`/orders/${free}`)).toMatchObject({ statusDesc: '店家说：没货' })
  server.db.run('UPDATE coupon SET type = 3, value = 500 WHERE id = 5')
  await order()
  await guest.post('/coupons/verify', { code: '70000003' })
  // Another one would be lost for nothing.
  const other = { coupon_id: 107, member_id: CREATOR, code: '70000006', received_at: 0, expires_at: server.now() + 1e9 }
  server.db.insert('held_coupon', other)
  await expect(guest.post('/coupons/verify', { code: other.code })).rejects.toThrow('付清这一单再用')
  await expect(guest.post('/coupons/verify', { code: '70000003' })).rejects.toThrow('已经用过')
})

it('shows a running table at what ending it costs, with the first coupon kept for it that fits', async () => {
  const guest = guestWith(CREATOR, '70000007')
  server.db.run(`UPDATE venue_session SET status = 2 WHERE member_id = ${CREATOR} OR venue_id = 1`)
  server.db.run('UPDATE coupon SET brand_id = 7, min_purchase = 100000 WHERE id = 107')
  const tooDear = { coupon_id: 107, member_id: CREATOR, code: '70000008', received_at: 0, expires_at: server.now() + 1e9 }
  server.db.insert('held_coupon', tooDear)
  for (const code of [tooDear.code, '70000007']) await guest.post('/coupons/verify', { code })
  const { order_id } = (await guest.post('/venue-scan/confirm', { venue_id: 1 })).data
  server.pass(60 * 60_000)
  const amount = async () => (await guest.get(`/venue/order/detail?order_id=${order_id}`)).amount
  const soFar = await amount()
  await guest.post('/venue-scan/end', { order_id, pay_type: 'wechat' })
  expect([soFar, await amount()]).toEqual([40, 40])
})

it('calls off the meal of a guest whose account has gone, and the coupon with it, but none that was paid for', async () => {
  const guest = guestWith(PLAIN_MEMBER, '70000009')
  await guest.post('/coupons/verify', { code: '70000009' })
  const order = () => guest.post('/dining/orders', { store_id: 11, table_no: '9', items: [{ id: 10, quantity: 1 }] })
  const step = (id: number, action: string) => server.logIn(TEA_HOUSE_CLERK).post(`${DESK}/${id}/status`, { brand_id: BRAND, action })
  const [paid, unpaid] = [await order(), await order()]
  await step(paid.order_id, 'confirm_paid')
  erase(server.db, PLAIN_MEMBER, server.now())
  await expect(step(paid.order_id, 'cancel')).rejects.toThrow('已完成')
  await step(unpaid.order_id, 'cancel')
  expect(server.db.value('SELECT status FROM meal WHERE id = :order_id', unpaid)).toBe(5)
})

it('finds the charges that had gone back in data that is older than their mark, and no others that look the same', () => {
  const { db } = server
  const act = { brand_id: BRAND, store_id: 11, staff_id: TEA_HOUSE_CLERK, member_id: CREATOR, title: '', amount: 777, points: 7 }
  const later = (day: number) => server.now() + day * DAY
  const pay = (day: number) => logStaff(db, { ...act, action_type: STAFF_ACT.consume }, later(day))
  const [, undone] = [pay(1), pay(2)]
  logReturn(db, { ...act, created_at: later(2) }, later(3))
  pay(4)
  const returned = () => db.all<{ id: number }>('SELECT id FROM staff_act WHERE is_returned AND amount = 777').map(({ id }) => id)
  db.run('UPDATE staff_act SET is_returned = 0 WHERE amount = 777')
  recallReturns(db)
  expect(returned()).toEqual([undone])
  recallReturns(db)
  expect(returned()).toEqual([undone])
})
