/*
 * Follows accounts out of the app through its routes and then looks at what is left: what is
 * forgotten, what goes back to the member or to a shop's guests, and what is still known when
 * somebody returns with the same number. The usual path is a wish to leave, 15 days on the
 * server's clock and one more request, after which the account is gone. Two tests take a shortcut
 * and call `rememberMember` or `erase` themselves. Those on the shared server depend on their
 * order, since closed accounts stay closed; three open a server of their own.
 */
import { readFileSync } from 'node:fs'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { TASK_REFUSED } from '@/api/codes/task'
import { bookCommission } from '../../creators/commission'
import { createPayment, settlePayment } from '../../eggs/payments'
import { outboxOf } from '../sms'
import { balanceOf, book } from '../../eggs/ledger'
import { rememberMember } from '../former-logins'
import { erase, mustHoldNothing } from '../leaving'
import { allFamilies } from '../../family'
import {
  CREATOR,
  NEWCOMER,
  PLAIN_MEMBER,
  POTTERY_ADMIN,
  POTTERY_ANALYST,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  STUDENT,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { comingRaces, signupFor } from '../../sport/races'
import { openServer, uploaded, type TestServer } from '../../testing'

/** Whoever has commission or an open bill cannot leave, and what friends buy for money brings more. */
function letLeave({ db }: TestServer) {
  // With the samples' commission gone, the 1000 that a test books for STUDENT is all there is, so
  // the limit can be tried with exact amounts.
  db.run('DELETE FROM commission')
  db.run('UPDATE purchase SET cash = 0')
  db.run('UPDATE venue_session SET status = 1 WHERE status = 0')
}

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  letLeave(server)
})
afterAll(() => server.close())

const DAY = 86400_000

/** The columns by which tables name members. */
const NAMES_MEMBER =
  /^(member|user|payer|owner|giver|sender|receiver|writer|staff|inviter|friend|peer|blocked|to|from)_id$|^(used|read|invited|signed)_by$/

it('is told by some family what becomes of each table that names a member', () => {
  const columns = server.db.all<{ of: string; name: string }>(
    "SELECT t.name AS of, c.name FROM sqlite_master t, pragma_table_info(t.name) c WHERE t.type = 'table'",
  )
  const personalTables = allFamilies().flatMap(({ personal }) => Object.keys(personal ?? {}))
  // A column such as `invited_by` or `payer_id` makes its table count, one such as `brand_id`
  // doesn't. A new way of naming a member has to be added to the pattern, or this test won't see
  // the table.
  const naming = new Set(columns.filter(({ name }) => NAMES_MEMBER.test(name)).map(({ of }) => of))
  expect([...naming].filter((table) => !personalTables.includes(table))).toEqual([])
  // The other direction: a family that names a table which doesn't exist is found here, before a
  // DELETE or UPDATE in `erase` runs into it.
  expect(personalTables.filter((table) => !columns.some(({ of }) => of === table))).toEqual([])
})

it('deletes an account only with the right digits and after the time to think', async () => {
  const member = server.logIn(STUDENT)
  await expect(member.post('/user/account/delete', { confirm: 1, phone_tail: '9999' })).rejects.toMatchObject({
    code: ACCOUNT_REFUSED.phoneDiffers,
  })
  const wish = await member.post('/user/account/delete', { confirm: 1, phone_tail: '0009' })
  expect(wish).toMatchObject({ request_no: expect.stringMatching(/^D/), expected_complete_date: '2026-05-16' })
  // Asking again gives back the same wish with the same date, so the 15 days don't start anew.
  expect(await member.post('/user/account/delete', { confirm: 1, phone_tail: '0009' })).toEqual(wish)

  await member.post('/user/account/delete/cancel', { phone_tail: '0009' })
  // One day more than the time to think, to show that a wish once withdrawn isn't carried out
  // later.
  server.pass(16 * DAY)
  expect(await server.logIn(STUDENT).get('/user/profile')).toMatchObject({ id: 9 })

  await server.logIn(STUDENT).post('/user/account/delete', { confirm: 1, phone_tail: '0009' })
  bookCommission(server.db, STUDENT, { event: 'test:9', fen: 1000, title: '' }, server.now())
  await expect(server.logIn(STUDENT).post('/user/account/delete', { confirm: 1, phone_tail: '0009' })).rejects.toMatchObject({
    code: ACCOUNT_REFUSED.commissionLeft,
  })
  // The second wish is older than the commission and runs out here. What is owed is looked at
  // again at the end, so 1000 keeps the account although it was booked after the wish.
  server.pass(16 * DAY)
  expect(await server.logIn(STUDENT).get('/user/profile')).toMatchObject({ id: 9 })
  // Too little to be withdrawn keeps nobody.
  server.db.run('UPDATE commission SET amount = 999')
  // The wish has outlived that delay: once the amount is 999 the account goes without a new one.
  // Member 9 does nothing for it; the next request comes from somebody else.
  server.pass(DAY)
  await server.logIn(PLAIN_MEMBER).get('/user/profile')
  expect(server.db.one('SELECT phone, nickname FROM member WHERE id = 9')).toEqual({ phone: null, nickname: '已注销用户' })
})

it('leaves nothing personal behind, so that the same person can begin anew', async () => {
  // The last sign has to fit, or `isIdNumber` says no. The 17 digits times their weights add up to
  // 156, 156 % 11 is 2, and place 2 of '10X98765432' is X.
  const id_card = '33010219900101120X'
  const old = server.logIn(POTTERY_ADMIN)
  server.db.update('member', 10, { verified: 0 })
  await old.post('/user/realname/submit', { real_name: '沈一', id_card })
  const { path } = await old.post('/upload/image', { file: readFileSync('server/static/images/avatar-default.png', 'base64') })
  expect((await server.app.inject(path)).statusCode).toBe(200)
  book(server.db, { memberId: POTTERY_ADMIN, amount: 500, kind: 'task', title: '', source: 'test:10' }, server.now())
  await old.post('/exchanges/orders', { product_id: 3, quantity: 1 })
  // Puts a name into the answer of a game, where no column tells that it is personal. The search
  // for it below fails the test if only the member's own fields are emptied.
  const { session_id } = await old.post('/game/play/start', { game_type: 'compatibility' })
  await old.post('/game/play/finish', { session_id, pair: '沈一 & 大橘' })
  const card = `/consumer-report-cards/${(await old.get('/consumer-report-cards/mine')).list[0].id}/preview`
  expect(await server.visitor.get(card)).toMatchObject({ user_id: POTTERY_ADMIN })
  // What friends gave stands in their books.
  const friend = server.logIn(CREATOR)
  server.db.insert('follow', { member_id: CREATOR, kind: 'member', target_id: 10, created_at: 0 })
  await friend.post('/private-chat/red-packet', { to_user_id: POTTERY_ADMIN, amount: 5, greeting: '', idempotency_key: 'packet' })
  await friend.post('/integral-transfer/execute', { to_user_id: POTTERY_ADMIN, amount: 100, idempotency_key: 'to-a-friend' })
  // Counted before and after, since the samples decide the number itself: what matters is that it
  // falls by one when the account goes.
  const fans = async () => (await friend.get('/brand/detail?id=13')).fans_count
  const fansBefore = await fans()
  await old.post('/user/account/delete', { confirm: 1, phone_tail: '0010' })
  // A minute before its end the account still works and can order, so there is a parcel to be sent
  // when it closes. That order must end with status 4 and without a time of sending.
  server.pass(15 * DAY - 60_000)
  const { order_id } = await server.logIn(POTTERY_ADMIN).post('/exchanges/orders', { product_id: 3 })
  server.pass(DAY)
  await expect(server.visitor.get(card)).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(old.get('/user/profile')).rejects.toMatchObject({ status: 401 })
  expect(await fans()).toBe(fansBefore - 1)
  expect((await server.app.inject(path)).statusCode).toBe(404)
  // A parcel without an address reaches nobody.
  expect(server.db.one('SELECT status, sent_at FROM purchase WHERE id = :order_id', { order_id })).toEqual({ status: 4, sent_at: null })
  // One query for three kinds of leftovers, each of which would add a row. The orders themselves
  // may stay, as long as their address is empty.
  expect(
    server.db.all(`SELECT 1 FROM post WHERE member_id = 10 UNION ALL SELECT 1 FROM purchase WHERE member_id = 10 AND address <> '{}'
      UNION ALL SELECT 1 FROM game_round WHERE answer LIKE '%沈一%'`),
  ).toEqual([])
  expect(server.db.all("SELECT title FROM ledger WHERE title LIKE '%大橘%'")).toEqual([])
  // The friends keep their rows, since those eggs did move. Only the name in the title changes, to
  // the one that `forget` gives the member.
  expect(server.db.all("SELECT member_id FROM ledger WHERE title LIKE '%已注销用户%' ORDER BY member_id")).toEqual([
    ...Array.from({ length: 3 }, () => ({ member_id: CREATOR })),
    { member_id: POTTERY_ANALYST },
  ])

  // The number can be used again because `forget` has set it to null: the column is UNIQUE, so a
  // closed account that kept its phone would block the new one.
  await server.visitor.post('/auth/send-sms-code', { phone: '13800000010' })
  const code = /\d{6}/.exec((await server.app.inject('/dev/outbox')).json().data[0].text)![0]
  // The invite code has no effect here. `addMember` looks for no inviter when `wasHere` knows the
  // login, and so CREATOR's count of friends stays at 0 below.
  const { token, is_new_user } = await server.visitor.post('/auth/phone-login', { phone: '13800000010', code, invite_code: 'EGG002' })
  const member = server.as(token)
  expect([is_new_user, await member.get('/user/profile'), await member.get('/user/addresses')]).toMatchObject([
    true,
    { available_integral: 0, is_verified: 0, birthday: '' },
    { list: [] },
  ])
  // Nor is there a second welcome.
  await member.post('/brand/member-join', { brand_id: 7 })
  await member.post('/brand/wifi-join/claim', { brand_id: 7 })
  expect(await member.get('/user/profile')).toMatchObject({ available_integral: 0 })
  // Nobody earns the reward for the same friend twice.
  expect(await server.logIn(CREATOR).get('/user/invite/stats')).toMatchObject({ total: 0 })
  // The same card is sent in by a second account. That works because the row in `realname` was
  // deleted with the first one; status 1 is `REALNAME.approved`.
  await member.post('/user/realname/submit', { real_name: '沈一', id_card })
  server.pass(DAY)
  expect(await member.get('/user/realname/status')).toMatchObject({ status: 1 })
})

it('knows whoever comes back with a number given up before, and sends back money that arrives too late', async () => {
  const bind = async (member: ReturnType<TestServer['logIn']>, phone: string) => {
    server.pass(61_000)
    await member.post('/auth/send-sms-code', { phone })
    await member.post('/user/bind-phone', { phone, sms_code: outboxOf(server.db)[0]!.text.match(/\d{6}/)![0] })
  }
  const leaving = server.logIn(TEA_HOUSE_ANALYST)
  await leaving.post('/brand-benefit/claim', { kind: 'digital', id: 4 })
  // Member 8 gives up the number from the samples while still a member. By the time NEWCOMER binds
  // it, it has been a former login since before the account was closed.
  await bind(leaving, '13922220000')
  const buyEggs = () => server.logIn(TEA_HOUSE_ANALYST).post('/wallet/recharge', { amount: 10, pay_method: 'wechat' })
  const buyVip = () => server.logIn(TEA_HOUSE_ANALYST).post('/user/buy-vip', { type: 'year', pay_method: 'wechat' })
  // Both bills are opened before the wish, as `buyEggs` and `buyVip` are refused after it. They
  // stay unpaid so that the money can arrive at an awkward moment: for one while the account waits
  // to be closed, for the other when it is gone.
  const open = [
    createPayment(server.db, TEA_HOUSE_ANALYST, 'recharge', (await buyEggs()).record_id, 'test', server.now()),
    createPayment(server.db, TEA_HOUSE_ANALYST, 'vip', (await buyVip()).record_id, 'test', server.now()),
  ]
  await leaving.post('/user/account/delete', { confirm: 1, phone_tail: '0000' })
  // Both would be gone with the account.
  for (const buy of [buyEggs, buyVip]) await expect(buy()).rejects.toThrow('撤回申请')
  // The account still exists here, but the membership would end with it, so the money goes back
  // instead of being counted as paid.
  expect(settlePayment(server.db, open[1]!.payment_no, 'paid', server.now())).toBe('refunded')
  // Two minutes before the end stored value can still be bought, unlike eggs and membership. Three
  // minutes later the account is gone, and two bills are open: this one and the one for eggs.
  server.pass(15 * DAY - 2 * 60_000)
  const payments = [
    (await server.logIn(TEA_HOUSE_ANALYST).post('/stored-value/purchase', { brand_id: 7, package_id: 70 })).pay_params,
    open[0]!,
  ]
  server.pass(3 * 60_000)
  await server.visitor.get('/brand/list')
  for (const { payment_no } of payments) expect(settlePayment(server.db, payment_no, 'paid', server.now())).toBe('refunded')
  expect(server.db.all('SELECT 1 FROM stored_value_entry WHERE member_id = 8')).toEqual([])

  // Neither the old number nor giving it up again makes a newcomer.
  const member = server.logIn(NEWCOMER)
  await bind(member, '13800000008')
  // After this the member has a number that is new to the app, yet having held the former one is
  // enough: joining the brand brings no eggs, and benefit 4 counts as claimed, because the account
  // that left had claimed it.
  await bind(member, '13922221111')
  const before = (await member.get('/user/profile')).available_integral
  await member.post('/brand/member-join', { brand_id: 7 })
  expect((await member.get('/user/profile')).available_integral).toBe(before)
  await expect(member.post('/brand-benefit/claim', { kind: 'digital', id: 4 })).rejects.toMatchObject({ code: REFUSED.notClaimable })
})

it('lets others rent and hand in devices as before, though the last of both went with an account', async () => {
  const dealWith = async (member: ReturnType<TestServer['logIn']>, memberId: number) => {
    book(server.db, { memberId, amount: 5000, kind: 'task', title: '', source: `test:${memberId}` }, server.now())
    await member.post('/integral-rentals/8/rent')
    const { id } = await member.post('/recycle/requests', { cat_id: 1, condition: 'good' })
    const inspection = await server.app.inject(server.signed('POST', '/dev/recycle/inspect', { id, final_price: 100 }))
    expect(inspection.json()).toMatchObject({ code: 200 })
    return id
  }
  const leaving = server.logIn(POTTERY_MANAGER)
  const id = await dealWith(leaving, POTTERY_MANAGER)
  await leaving.post('/user/account/delete', { confirm: 1, phone_tail: '0011' })
  server.pass(16 * DAY)
  // Getting the same id shows that the case was met: the leaver's request was the last row, it
  // went, and its number is given out again. Whatever was booked for the first request under that
  // number must not stand in the newcomer's way.
  expect(await dealWith(server.logIn(NEWCOMER), NEWCOMER)).toBe(id)
})

it('thanks nobody again, neither the member who comes back nor their friends', async () => {
  // Needs members 8, 9 and 10 as the samples have them, and the tests above have closed all three
  // on the shared server.
  const ownServer = await openServer()
  const { invite_code } = await ownServer.logIn(CREATOR).post('/brand/7/rooms/1/invite')
  const take = async (id: number) => {
    const member = ownServer.logIn(id)
    await member.post('/brand/7/rooms/1/join', { invite_code })
    await member.post('/activity-invite/entry', { inviter_user_id: 8, activity_type: 'marketing', activity_id: '1' })
    const { registration_id } = await member.post('/activity-registrations', {
      activity_id: 1,
      real_name: '阿青',
      phone: '13800000003',
      remark: '杯子',
    })
    const code = ownServer.db.value('SELECT code FROM activity_registration WHERE id = :registration_id', { registration_id })
    await ownServer.app.inject({ method: 'POST', url: '/dev/activities/check-in', payload: { code } })
    // Settled together so that each answer can be compared by its place, also when it is a
    // refusal. The steps before are awaited plainly: the second member may still join, enter and
    // register, but their friends get nothing more for it.
    return Promise.allSettled([
      member.post('/punch-card/purchase', { card_id: 4 }),
      member.post('/survey/2/submit', { answers: [0, [1], ''] }),
      member.post('/brand-benefit/claim', { batch_id: 4 }),
    ]).then((answers) => answers.map(({ status }) => status))
  }
  /** A poll can be answered with each account, and pays one of them, as it says. */
  const vote = async (id: number) => {
    const member = ownServer.logIn(id)
    const [{ id: poll, options, reward }] = (await member.get('/votes')).list
    const before = balanceOf(ownServer.db, id)
    await member.post(`/vote/${poll}/submit`, { option_id: options[0].id })
    expect(balanceOf(ownServer.db, id) - before).toBe(reward)
    return reward
  }
  const isOffered = async (id: number) =>
    (await ownServer.logIn(id).get('/benefits/featured?merchant_id=13&limit=20')).list.some(
      (treat: { id: number; claimed: boolean }) => treat.id === 4 && !treat.claimed,
    )
  const friends = () => [balanceOf(ownServer.db, CREATOR), balanceOf(ownServer.db, TEA_HOUSE_ANALYST)]
  const before = friends()
  expect([await isOffered(STUDENT), await vote(STUDENT)]).toEqual([true, 5])
  expect(await take(STUDENT)).toEqual(['fulfilled', 'fulfilled', 'fulfilled'])
  const paid = friends()
  expect(paid).toEqual([before[0]! + 20, before[1]! + 10])

  const phone = ownServer.db.value<string>('SELECT phone FROM member WHERE id = 9')!
  // The order matters. The login has to be remembered while member 9 still has it, and taken from
  // them before member 10 gets it, as no two members can have the same phone. This stands for a
  // whole leaving and coming back, without the 15 days.
  rememberMember(ownServer.db, STUDENT, ownServer.now())
  ownServer.db.update('member', 9, { phone: null })
  ownServer.db.update('member', 10, { phone })
  // `vote` compares what the poll promises with what the balance gains, so 0 means that it
  // promises nothing this time and pays nothing. STUDENT got 5 for the same vote.
  expect([await isOffered(POTTERY_ADMIN), await vote(POTTERY_ADMIN)]).toEqual([false, 0])
  expect(await take(POTTERY_ADMIN)).toEqual(['rejected', 'rejected', 'rejected'])
  expect(friends()).toEqual(paid)
  await ownServer.close()
})

it('closes the shop of whoever leaves: its work is paid once, its goods are gone, its orders come back', async () => {
  const { db } = server
  const [OWNER, WORKER, BUYER] = [POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_MANAGER]
  const eggs = (memberId: number) => balanceOf(db, memberId)
  book(db, { memberId: OWNER, amount: 5000, kind: 'task', title: '', source: 'test:shop' }, server.now())
  const owner = () => server.logIn(OWNER)
  const publish = () => owner().post('/merchant/tasks', { taskType: 'checkin', title: '捏一只杯子', points: 40, quantity: 1 })
  const [refused, waiting, beyond] = [await publish(), await publish(), await publish()]
  const records: number[] = []
  // All three proofs are handed in, but the owner will look at the first one only. When the shop
  // closes, the other two have to be paid without anybody's decision.
  for (const { id } of [refused, waiting, beyond]) {
    records.push((await server.logIn(WORKER).post(`/tasks/${id}/claim`)).record_id)
    await server.logIn(WORKER).post(`/tasks/${id}/proof`, { images: [uploaded()] })
  }
  await owner().post(`/merchant/task-applications/${records[0]}/reject`, { reason: '看不清' })
  const goods = { categoryId: 1, name: '小杯', marketPrice: 10, pointsPrice: 30, stock: 5 }
  const { id: product_id } = await owner().post('/merchant/products', goods)
  // Ends the wishes that earlier tests left open, since `mustStay` goes by `ended_at = 0` and
  // would refuse some payments of a member who still had one.
  db.run('UPDATE account_deletion SET ended_at = 1')
  db.run('DELETE FROM stored_value_entry')
  // Events bring eggs at their end.
  db.run('DELETE FROM activity_registration')
  // What a guest has paid in the app keeps no shop open: it goes back.
  const { order_id: topUp, pay_params } = await server.logIn(BUYER).post('/stored-value/purchase', { brand_id: 4, package_id: 40 })
  settlePayment(db, pay_params.payment_no, 'paid', server.now())
  book(db, { memberId: BUYER, amount: 100, kind: 'task', title: '', source: 'test:buyer' }, server.now())
  // Taken after the top-up, so that whatever eggs it brought are already in the number. The 30 for
  // the cup leave it and have to be back when the shop has closed.
  const had = eggs(BUYER)
  const { order_id } = await server.logIn(BUYER).post('/exchanges/orders', { product_id, quantity: 1 })
  expect(eggs(BUYER)).toBe(had - 30)
  // What the shop's own people order never counts as sold.
  db.insert('brand_staff', { member_id: WORKER, brand_id: 4, store_id: 0, role: 'staff' })
  book(db, { memberId: WORKER, amount: 100, kind: 'task', title: '', source: 'test:worker' }, server.now())
  await server.logIn(WORKER).post('/exchanges/orders', { product_id, quantity: 1 })
  await owner().post('/user/account/delete', { confirm: 1, phone_tail: '0004' })
  // New owners pay one person 50 a day. The rest was set aside all the same.
  db.run('UPDATE member SET growth = 0 WHERE id = :OWNER', { OWNER })
  server.pass(15 * DAY + 60_000)
  await server.visitor.get('/tasks')

  expect(eggs(BUYER)).toBe(had)
  expect(db.all("SELECT member_id, amount FROM refund WHERE kind = 'stored_value' AND order_id = :topUp", { topUp })).toEqual([
    { member_id: BUYER, amount: 10_000 },
  ])
  expect((await server.logIn(BUYER).get('/stored-value/account?brand_id=4')).available_amount).toBe(0)
  expect(db.value('SELECT sales FROM product WHERE id = :product_id', { product_id })).toBe(0)
  expect(db.one('SELECT status, sent_at FROM purchase WHERE id = :order_id', { order_id })).toEqual({ status: 4, sent_at: null })
  await expect(server.logIn(BUYER).post('/exchanges/orders', { product_id, quantity: 1 })).rejects.toMatchObject({
    code: REFUSED.productGone,
  })
  expect(db.all('SELECT 1 FROM brand_staff WHERE brand_id = 4')).toEqual([])

  expect(db.value('SELECT amount FROM ledger WHERE source = :source', { source: `shop-task:${records[1]}` })).toBe(40)
  const reward = { source: `shop-task:${records[2]}` }
  // The two tasks come to 80, more than the 50 a day that this owner pays one person. The third is
  // paid in full all the same, but with its whole 40 as `bound`.
  expect(db.one('SELECT member_id, amount, bound FROM ledger WHERE source = :source', reward)).toEqual({
    member_id: WORKER,
    amount: 40,
    bound: 40,
  })
  // Both ways on from a refusal end with the shop: neither a new proof nor an appeal is taken, as
  // there is no owner left to decide on it.
  await expect(server.logIn(WORKER).post(`/tasks/${refused.id}/proof`, { images: [uploaded()] })).rejects.toThrow('已经关了')
  const appeal = { record_id: records[0], task_id: refused.id, reason: '请再看看' }
  await expect(server.logIn(WORKER).post('/task/appeal', appeal)).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
})

it('gives back what a closed shop still owed: open uses of its cards, and what was to be tried', async () => {
  const ownServer = await openServer()
  const { db } = ownServer
  const [OWNER, BUYER] = [TEA_HOUSE_OWNER, TEA_HOUSE_ADMIN]
  // Whoever works there may not try its goods.
  db.run('DELETE FROM brand_staff WHERE member_id = :BUYER', { BUYER })
  // Moves this card to the shop that will close, so that both cards bought below end with it. Only
  // the one called coffee is paid for in money.
  db.run('UPDATE punch_card SET brand_id = 7 WHERE id = 1')
  db.run('UPDATE trial SET applied = 0 WHERE id = 5')
  const buyer = ownServer.logIn(BUYER)
  const pay = ({ payment_no }: { payment_no: string }) => settlePayment(db, payment_no, 'paid', ownServer.now())
  const eggs = balanceOf(db, BUYER)
  const [tea, coffee] = [await buyer.post('/punch-card/purchase', { card_id: 5 }), await buyer.post('/punch-card/purchase', { card_id: 1 })]
  pay(coffee.pay_params)
  // Takes one use from each card, so that what goes back is for the uses still open and not for a
  // whole card.
  for (const { order_no } of [tea, coffee]) await buyer.post(`/punch-card/use/${order_no}`, { original_price: 20 })
  const receiver = { receiver_name: '周以安', receiver_phone: '13800000005', receiver_address: '江南大道 1 号' }
  const { application_id: id } = await buyer.post('/trial/apply', { trial_id: 5, ...receiver })
  pay((await buyer.post('/trial/pay', { id, method: 'wechat' })).pay_params)

  // Nor does a meal that was paid in cash wait for ever, or what guests owe for rooms become nothing.
  const { order_id } = await buyer.post('/dining/orders', { store_id: 11, table_no: '9', items: [{ id: 10, quantity: 1 }] })
  db.run('DELETE FROM stored_value_entry')
  db.run('UPDATE meal SET status = 1, paid_at = created_at WHERE id = :order_id', { order_id })
  // `mustHoldNothing` stops at the first family that refuses, so one obstacle hides the next. Once
  // the open sessions are settled, the paid meal comes to light.
  expect(() => mustHoldNothing(db, OWNER, ownServer.now())).toThrow('场地费没付')
  db.run('UPDATE venue_session SET status = 2 WHERE status = 0')
  expect(() => mustHoldNothing(db, OWNER, ownServer.now())).toThrow('付过的菜还没上桌')

  // The meal is still in the way here, and `erase` goes on regardless: it doesn't ask
  // `mustHoldNothing` itself, that is up to its caller. So this also shows what closing does with
  // a meal that was paid for and not served.
  erase(db, OWNER, ownServer.now())
  expect(db.value('SELECT status FROM meal WHERE id = :order_id', { order_id })).toBe(4)
  // Refunds name their order by number, while the card's `order_no` has to be turned into one,
  // hence the plus sign.
  expect(
    db.all('SELECT kind, amount FROM refund WHERE member_id = :BUYER AND order_id IN (:id, :card) ORDER BY kind', {
      BUYER,
      id,
      card: +coffee.order_no,
    }),
  ).toEqual([
    { kind: 'punch_card', amount: 1791 },
    { kind: 'trial', amount: 1990 },
  ])
  expect(balanceOf(db, BUYER)).toBe(eggs)
  const another = ownServer.logIn(TEA_HOUSE_MANAGER)
  await expect(another.post('/punch-card/purchase', { card_id: 5 })).rejects.toThrow('已经关了')
  await expect(another.post('/trial/apply', { trial_id: 5, ...receiver })).rejects.toThrow('已经结束')
  await expect(another.post('/lucky-wheel/draw', { brand_id: 7 })).rejects.toThrow('没有转盘')
  // Its own pages stay reachable by old links and printed codes.
  for (const page of ['/brand/detail?id=7', '/community/brand-home/7']) await expect(another.get(page)).rejects.toThrow('已经关了')
  // Scanned codes get a normal answer with a message in it, where the two pages above are refused
  // with an error.
  for (const page of ['brand?brand_id=7', 'store?store_id=11', 'table?table_id=1&store_id=11'])
    expect(await another.get(`/h5/scan/${page}`)).toMatchObject({ message: '这家店已经关了' })
  const webPage = async (path: string) => (await ownServer.app.inject(`/h5web/brand/7${path}`)).body
  expect(await webPage('')).not.toContain('一盏茶社')
  // Its guests go on having a page there.
  expect(await webPage('/member?user_id=1')).toContain('林小满</h1>')
  await ownServer.close()
})

it('keeps no money of whoever leaves: what was paid for and not had goes back, less the gift eggs that were spent', async () => {
  const ownServer = await openServer()
  const { db } = ownServer
  const [OWNER, GUEST] = [TEA_HOUSE_OWNER, TEA_HOUSE_ANALYST]
  const guest = () => ownServer.logIn(GUEST)
  // Expects 'paid' each time, so none of these purchases is sent back on the spot although the
  // account is already waiting to be closed.
  const pay = (type: string, id: number) =>
    expect(settlePayment(db, createPayment(db, GUEST, type, id, 'test', ownServer.now()).payment_no, 'paid', ownServer.now())).toBe('paid')
  letLeave(ownServer)
  db.run('UPDATE trial SET applied = 0 WHERE id = 5')
  db.run('DELETE FROM brand_staff WHERE member_id = :GUEST', { GUEST })
  await guest().post('/user/account/delete', { confirm: 1, phone_tail: '0008' })
  // The waiting time is used up to the second: 90 seconds are left here, 60 go by at the table and
  // 30 before the last request. All that is bought in between falls into the account's last half
  // minute.
  ownServer.pass(15 * DAY - 90_000)

  // A table that runs by the hour has to be paid for first.
  await guest().post('/venue-scan/confirm', { venue_id: 1 })
  ownServer.pass(60_000)
  // The wish is open already, yet asking again runs into what has come up since. Without paying
  // for the table the guest would be kept.
  await expect(guest().post('/user/account/delete', { confirm: 1, phone_tail: '0008' })).rejects.toThrow('场地费还没付')
  const session = db.value<number>('SELECT id FROM venue_session WHERE member_id = :GUEST AND status = 0', { GUEST })!
  await guest().post('/venue-scan/end', { order_id: session, pay_type: 'wechat' })
  pay('venue_session', session)

  book(db, { memberId: OWNER, amount: 5000, kind: 'task', title: '', source: 'test:owner' }, ownServer.now())
  const had = balanceOf(db, GUEST)
  // Starts the guest at 0, so that the eggs can be told exactly: 500 come with the package, 180 go
  // for the rent and 200 for the deposit, which leaves 120.
  if (had) book(db, { memberId: GUEST, amount: -had, kind: 'exchange', title: '', source: 'test:spent' }, ownServer.now())
  const ownerHad = balanceOf(db, OWNER)

  pay('stored_value', (await guest().post('/stored-value/purchase', { brand_id: 7, package_id: 72 })).order_id)
  const [RENT, DEPOSIT] = [180, 200]
  await guest().post('/integral-rentals/8/rent')
  expect(balanceOf(db, GUEST)).toBe(500 - RENT - DEPOSIT)
  pay('punch_card', Number((await guest().post('/punch-card/purchase', { card_id: 3 })).order_no))
  pay('combo', (await guest().post('/brand-combo/order', { combo_id: 1 })).id)
  const race = comingRaces(ownServer.now()).find(({ fee }) => fee)!
  await guest().post(`/territory/event/${race.id}/signup`)
  pay('race', signupFor(db, GUEST, race.id)!.id)
  const receiver = { receiver_name: '周以安', receiver_phone: '13800000008', receiver_address: '江南大道 1 号' }
  pay('trial', (await guest().post('/trial/apply', { trial_id: 5, ...receiver })).application_id)
  // Picks goods for at most the 120 eggs that are left, and for some money too, so that both have
  // to go back. Goods with rows in `sku` are passed over, because the order below names none.
  const product_id = db.value(
    "SELECT id FROM product WHERE cash > 0 AND points BETWEEN 1 AND 120 AND way = 'express' AND on_shelf AND stock > 0 AND id NOT IN (SELECT product_id FROM sku)",
  )
  pay('exchange', (await guest().post('/exchanges/orders', { product_id, quantity: 1 })).order_id)
  // The hour at the table was had, so its fee isn't part of what goes back.
  const paid = db.value<number>(
    "SELECT SUM(amount) FROM payment WHERE member_id = :GUEST AND status = 'paid' AND order_type <> 'venue_session'",
    { GUEST },
  )!
  ownServer.pass(30_000)
  await ownServer.visitor.get('/brand/list')

  expect(db.value('SELECT phone FROM member WHERE id = :GUEST', { GUEST })).toBeNull()
  // The rent was paid with eggs that came with the package, and so the refund is 180 short of what
  // was paid. The deposit was held and not spent: it isn't taken off, and nothing may stay frozen.
  expect(db.value('SELECT SUM(amount) FROM refund WHERE member_id = :GUEST', { GUEST })).toBe(paid - RENT)
  expect(balanceOf(db, GUEST, 'frozen')).toBe(0)
  // In the end the shop is down by just the eggs that the guest spent, not by the 500 that came
  // with the package.
  expect(ownerHad - balanceOf(db, OWNER)).toBe(RENT)
  await ownServer.close()
})
