import sharp from 'sharp'
import { expect, it, vi } from 'vitest'
import { REFUSED } from '@/api/codes'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { closeShops } from '../../members/leaving'
import { addMember } from '../../members/members'
import {
  CREATOR,
  NEWCOMER,
  POTTERY_ANALYST,
  POTTERY_CLERK,
  POTTERY_OWNER,
  STUDENT,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_CLERK,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

const slip = { text: '', read: Promise.resolve() }
vi.mock('tesseract.js', () => ({
  createWorker: async () => ({
    recognize: async () => {
      await slip.read
      return { data: { text: slip.text, confidence: 80 } }
    },
    terminate: async () => undefined,
  }),
}))
const say = (no: string, amount: string, day = '2026-04-30') =>
  Object.assign(slip, { text: `一昔茶社\n订单号:${no}\n时间:${day}08:32\n合计半99.00\n实付关${amount}\n` })

let shade = 0
async function picture(): Promise<string> {
  const background = { r: ++shade, g: 90, b: 90 }
  return `data:image/png;base64,${(
    await sharp({ create: { width: 9, height: 9, channels: 3, background } })
      .png()
      .toBuffer()
  ).toString('base64')}`
}

/** One whom the shop has seen. */
function addGuest({ db, now }: TestServer, isSeen = true): number {
  const { id } = addMember(db, { phone: `1370000${1000 + ++shade}` }, {}, now())
  const used = { brand_id: 7, store_id: 11, staff_id: STUDENT, member_id: id, title: '', amount: 0, points: 0 }
  if (isSeen) db.insert('staff_act', { ...used, action_type: 'coupon_verify', is_new: 0, created_at: now() - DAY })
  return id
}

it('pays the first receipt double, from the merchant, once for each picture and order number', async () => {
  const server = await openServer()
  const [one, other, owner] = [server.logIn(POTTERY_ANALYST), server.logIn(POTTERY_OWNER), server.logIn(TEA_HOUSE_OWNER)]
  const eggs = async (who: typeof one) => (await who.get('/user/profile')).available_integral
  const before = [await eggs(one), await eggs(owner)]
  say('20260430001', '80.50')
  const wish = { merchant_id: 7, store_id: 11, image_base64: await picture() }
  const answers = await Promise.allSettled([one, one, other].map((member) => member.post('/dining/voucher/submit', wish)))
  expect(answers.filter(({ status }) => status === 'fulfilled')).toMatchObject([
    {
      value: { amount: 80.5, order_no: '20260430001', consume_at: '2026-04-30 08:32', granted: 160, first_order: true, need_manual: false },
    },
  ])
  const same = { ...wish, image_base64: await picture() }
  await expect(other.post('/dining/voucher/submit', same)).rejects.toMatchObject({ message: '这张小票已提交过' })
  await expect(owner.post('/dining/voucher/submit', same)).rejects.toMatchObject({ code: REFUSED.barred })
  const paid = server.db.value<number>('SELECT member_id FROM receipt WHERE status = 1 AND eggs = 160')!
  expect(await eggs(owner)).toBe(before[1]! - 160)
  expect(await eggs(one)).toBe(before[0]! + (paid === 3 ? 160 : 0))
  await server.close()
})

it('refuses old ones, and leaves to a person what is unclear, large or the second of a day', async () => {
  const server = await openServer()
  const member = server.logIn(POTTERY_ANALYST)
  const send = async () => member.post('/dining/voucher/submit', { merchant_id: 7, image_base64: await picture() })
  say('1001', '60.00', '2026-04-20')
  await expect(send()).rejects.toMatchObject({ code: REFUSED.notNow })
  say('1002', '1000.01')
  expect(await send()).toMatchObject({ need_manual: true, granted: 0 })
  say('1003', '20.00')
  expect(await send()).toMatchObject({ need_manual: true, granted: 0 })
  await expect(member.post('/dining/voucher/submit', { merchant_id: 7, image_base64: 'bm8gcGljdHVyZQ==' })).rejects.toMatchObject({
    code: UPLOAD_REFUSED.unreadable,
  })
  const { list } = await member.get('/dining/voucher/records?page=1&page_size=10')
  expect(list.map(({ amount, status }: { amount: number; status: number }) => [amount, status])).toEqual([
    [20, 2],
    [1000.01, 2],
  ])
  await server
    .logIn(TEA_HOUSE_OWNER)
    .post(`/staff/brand/receipts/${list[0].log_id}`, { brand_id: 7, approve: false, reason: '这张是上个月的' })
  expect((await member.get('/dining/voucher/records')).list[0]).toMatchObject({ status: 3, reject_reason: '这张是上个月的' })
  expect((await member.get('/notifications/list')).list[0]).toMatchObject({ content: expect.stringContaining('这张是上个月的') })

  // Another photo of it is no way around the owner, also for a guest whose slips pay themselves.
  const used = { brand_id: 7, store_id: 11, staff_id: STUDENT, member_id: POTTERY_ANALYST, title: '', amount: 0, points: 0 }
  server.db.insert('staff_act', { ...used, action_type: 'coupon_verify', is_new: 0, created_at: server.now() })
  server.pass(DAY)
  say('1003', '20.00')
  expect(await send()).toMatchObject({ need_manual: true, granted: 0 })
  server.pass(DAY)
  say('1004', '21.00')
  expect(await send()).toMatchObject({ need_manual: false, granted: 42 })
  await server.close()
})

it('lets a person look at a slip that came before, whoever sends it and whatever is cut off or misread', async () => {
  const server = await openServer()
  const send = async (no: string, amount: string, day?: string) => {
    say(no, amount, day)
    return server.logIn(addGuest(server)).post('/dining/voucher/submit', { merchant_id: 7, image_base64: await picture() })
  }
  await send('20260430100123', '88.00')
  await send('20260430200456', '201.00')
  server.db.run("UPDATE receipt SET status = 3, amount = 7700 WHERE order_no = '20260430200456'")
  const slips: [what: string, isHeld: boolean, ...slip: Parameters<typeof send>][] = [
    ['another of the same minute', false, '20260430300001', '31.00'],
    ['another of the same amount', false, '20260430300002', '88.00', '2026-04-29'],
    ['declined, the end of its number cut off', true, '20260430200', '77.00'],
    ['paid, a 0 read as O', true, '2O260430100123', '88.00'],
    ['paid, its sum covered as well', true, '202604301001', '99.00'],
    ['paid, its time covered as well', true, '20260430100', '88.00', '2026-04-28'],
  ]
  for (const [what, isHeld, ...slip] of slips) expect((await send(...slip)).need_manual, what).toBe(isHeld)
  await server.close()
})

it('takes ten slips a day from each guest, one after the other, and counts none that it had no time to read', async () => {
  const server = await openServer()
  const send = async (who: number, no: number) => {
    say(`77${no}`, '20.00')
    return server.logIn(who).post('/dining/voucher/submit', { merchant_id: 7, image_base64: await picture() })
  }
  for (let no = 1; no <= 9; no++) await send(POTTERY_ANALYST, no)
  slip.text = ''
  const pictures = await Promise.all([1, 2, 3].map(picture))
  const sent = await Promise.allSettled(
    pictures.map((image_base64) => server.logIn(POTTERY_ANALYST).post('/dining/voucher/submit', { merchant_id: 7, image_base64 })),
  )
  expect(sent.filter(({ status }) => status === 'fulfilled')).toHaveLength(1)
  await expect(send(POTTERY_ANALYST, 11)).rejects.toMatchObject({ message: '今天上传的小票够多了，明天再来' })
  await send(POTTERY_OWNER, 11)
  // Where nobody would look at them they are refused, but were read all the same.
  slip.text = ''
  const messageFor = async (who: number) => {
    const sent = server.logIn(who).post('/dining/voucher/submit', { merchant_id: 1, image_base64: await picture() })
    return sent.catch((error: Error) => error.message)
  }
  const messages = []
  for (let i = 0; i < 12; i++) messages.push(await messageFor(CREATOR))
  expect(messages.filter((message) => message === '今天上传的小票够多了，明天再来')).toHaveLength(2)
  server.pass(DAY)
  await send(POTTERY_ANALYST, 12)

  let goOn = () => {}
  slip.read = new Promise((resolve) => (goOn = resolve))
  const read = () => server.db.value<number>("SELECT COUNT(*) FROM action WHERE name = 'receipt'")!
  const before = read()
  const others = [5, 6, 8, 9, 10].map(messageFor)
  const waiting = () => expect(read() - before).toBe(others.length)
  await vi.waitFor(waiting, { timeout: 30_000 })
  expect(await messageFor(TEA_HOUSE_ADMIN)).toBe('上一张小票还在看，等它看完再传')
  for (let i = 0; i < 10; i++) expect(await messageFor(CREATOR)).toBe('现在上传小票的人太多，过一会儿再试')
  goOn()
  await Promise.all(others)
  expect(await messageFor(CREATOR)).toMatch('看不清')
  await server.close()
})

it('pays out of an owner’s eggs only what is small and from a guest whom the shop has seen, and tells the owner', async () => {
  const server = await openServer()
  const { db } = server
  const submit = async (amount: string, { isSeen = true } = {}) => {
    const id = addGuest(server, isSeen)
    // Saying that one is there is no proof.
    db.insert('check_in', { member_id: id, store_id: 11, day: '2026-04-30', points: 0, created_at: server.now() - DAY })
    say(`2026${id}`, amount)
    return server.logIn(id).post('/dining/voucher/submit', { merchant_id: 7, image_base64: await picture() })
  }
  const countNotices = () => db.all('SELECT 1 FROM notification WHERE member_id = 7 AND title GLOB :title', { title: '小票返蛋*' }).length
  expect(await submit('99.00', { isSeen: false })).toMatchObject({ need_manual: true, granted: 0 })
  expect(await submit('200.01')).toMatchObject({ need_manual: true, granted: 0 })
  expect(countNotices()).toBe(0)
  expect(await submit('200.00')).toMatchObject({ need_manual: false, granted: 400 })
  expect(countNotices()).toBe(1)

  // New owners pay no more than they may tip.
  db.update('member', 7, { growth: 0 })
  db.run('DELETE FROM tip WHERE member_id = 7')
  expect(await submit('26.00')).toMatchObject({ need_manual: true, granted: 0, message: expect.stringContaining('最多返 50 枚') })
  expect(await submit('25.00')).toMatchObject({ need_manual: false, granted: 50 })

  // A larger slip ends well all the same: with as much as they may pay, and the next one tomorrow.
  const owner = server.logIn(TEA_HOUSE_OWNER)
  const [slip] = (await owner.get('/staff/brand/receipts?brand_id=7')).list.slice(-1)
  expect(slip).toMatchObject({ amount: 26, eggs_per_yuan: 2, most_eggs: 50 })
  const accept = (id: number) => owner.post(`/staff/brand/receipts/${id}`, { brand_id: 7, approve: true, amount: 0 })
  expect(await accept(slip.id)).toEqual({ granted: 50 })
  const member_id = db.value<number>('SELECT member_id FROM receipt WHERE id = :id', { id: slip.id })!
  say('20269999', '80.00')
  await server.logIn(member_id).post('/dining/voucher/submit', { merchant_id: 7, image_base64: await picture() })
  const [{ id }] = (await owner.get('/staff/brand/receipts?brand_id=7')).list.slice(-1)
  expect(await accept(id)).toEqual({ granted: 0 })
  server.pass(DAY)
  await server.visitor.get('/brand/detail?id=1')
  expect(db.one('SELECT status, eggs FROM receipt WHERE id = :id', { id })).toEqual({ status: 1, eggs: 50 })

  db.update('member', 7, { disabled_at: server.now() })
  await expect(submit('25.00')).rejects.toMatchObject({ message: '这家店已经关了，不再收小票' })
  await server.close()
})

it('ends each wait: the owner decides within limits, silence declines, and where nobody runs the shop the platform looks', async () => {
  const server = await openServer()
  const { db } = server
  const send = async (who: number, merchant_id: number, no: string, amount: string) => {
    say(no, amount)
    if (merchant_id !== 7) slip.text = slip.text.replace('一昔茶社', '慢渡咖啡')
    return server.logIn(who).post('/dining/voucher/submit', { merchant_id, image_base64: await picture() })
  }
  const statusOf = (no: string) => db.value<number>('SELECT status FROM receipt WHERE order_no = :no', { no })!
  for (const no of ['w1', 'w2']) await send(POTTERY_ANALYST, 7, `7000${no}`, '300.00')
  const decide = (who: number, id: number, amount = 0) =>
    server.logIn(who).post(`/staff/brand/receipts/${id}`, { brand_id: 7, approve: true, amount })
  const { list } = await server.logIn(TEA_HOUSE_OWNER).get('/staff/brand/receipts?brand_id=7')
  const { id } = list.find(({ order_no }: { order_no: string }) => order_no === '7000w1')
  expect(await server.logIn(TEA_HOUSE_CLERK).get('/staff/brand/receipts?brand_id=7')).toEqual({ list: [] })
  db.insert('brand_staff', { member_id: NEWCOMER, brand_id: 7, store_id: 12, role: 'admin' })
  expect(await server.logIn(POTTERY_CLERK).get('/staff/brand/receipts?brand_id=7')).toEqual({ list: [] })
  await expect(decide(STUDENT, id)).rejects.toMatchObject({ code: REFUSED.barred })
  // Others who work there may not give away whatever they type.
  const admin = server.logIn(TEA_HOUSE_ADMIN)
  await expect(admin.post(`/staff/brand/receipts/${id}`, { brand_id: 7, approve: true, amount: 4900 })).rejects.toMatchObject({
    message: expect.stringContaining('请老板来核对'),
  })
  expect(await decide(TEA_HOUSE_OWNER, id)).toMatchObject({ granted: 600 })
  await expect(decide(TEA_HOUSE_OWNER, id)).rejects.toMatchObject({ message: '这张小票已经看过了' })

  // Nobody would ever look at a large one there.
  expect(await send(CREATOR, 1, '800000', '268.00')).toMatchObject({ need_manual: false, granted: 200 })
  await send(POTTERY_OWNER, 1, '800001', '30.00')
  await send(POTTERY_OWNER, 1, '800002', '20.00')
  await expect(send(POTTERY_OWNER, 1, '', '20.00')).rejects.toMatchObject({ code: UPLOAD_REFUSED.unreadable })
  const passed = async (time: number) => {
    server.pass(time)
    await server.visitor.get('/brand/detail?id=1')
  }
  await passed(2 * 3_600_000)
  expect(['800001', '800002', '7000w2'].map(statusOf)).toEqual([1, 2, 2])
  await passed(DAY)
  expect(statusOf('800002')).toBe(1)
  await passed(7 * DAY)
  expect(statusOf('7000w2')).toBe(3)
  // A declined one may come again, on a better photo.
  server.pass(-8 * DAY)
  expect(await send(POTTERY_ANALYST, 7, '7000w2', '300.00')).toMatchObject({ need_manual: true })
  // Nobody asks at the counter of a shop that has closed.
  closeShops(db, TEA_HOUSE_OWNER, server.now())
  const news = (await server.logIn(POTTERY_ANALYST).get('/notifications/list')).list
  expect(news[0]).toMatchObject({ title: '小票没有通过', content: '「一盏茶社」：店铺关了。' })
  await server.close()
})

it('believes the shop’s books more than the picture, and takes the eggs back with the meal', async () => {
  const server = await openServer()
  const { db } = server
  const [guest, owner] = [server.logIn(POTTERY_ANALYST), server.logIn(TEA_HOUSE_OWNER)]
  const now = server.now()
  const meal = { brand_id: 7, store_id: 11, table_no: '8', name: '龙井', final_amount: 1600, status: 1 }
  const id = db.insert('meal', {
    ...meal,
    order_no: '20260430777',
    member_id: POTTERY_ANALYST,
    created_at: now,
    paid_at: now,
    changed_at: now,
  })
  say('20260430777', '199.00')
  // Whoever finds the slip has not eaten, and what was never paid for brings nothing.
  const claim = async (who: typeof guest) => who.post('/dining/voucher/submit', { merchant_id: 7, image_base64: await picture() })
  await expect(claim(server.logIn(POTTERY_OWNER))).rejects.toMatchObject({ code: REFUSED.barred })
  db.update('meal', id, { status: 0, paid_at: null })
  await expect(claim(guest)).rejects.toMatchObject({ message: '这一单没有付款，不能领金蛋' })
  db.update('meal', id, { status: 1, paid_at: now })
  const eggs = async (who: typeof guest) => (await who.get('/user/profile')).available_integral
  const before = [await eggs(guest), await eggs(owner)]
  expect(await claim(guest)).toMatchObject({ amount: 16, granted: 32 })
  await owner.post(`/staff/brand/dining-orders/${id}/status`, { brand_id: 7, store_id: 11, action: 'cancel', reason: '没有了' })
  expect([await eggs(guest), await eggs(owner)]).toEqual(before)
  await server.close()
})
