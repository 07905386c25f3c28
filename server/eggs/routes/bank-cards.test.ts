/*
 * Sends the bank card requests of the app to one test server that is opened once, so rows, sent
 * codes and the time that `server.pass` adds carry over from one test to the next. Each test logs
 * in a different member, which keeps their cards apart. Binding needs a code, and `codeFor` reads
 * it from the server's own outbox.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { outboxOf } from '../../members/sms'
import { PLAIN_MEMBER, TEA_HOUSE_ANALYST, TEA_HOUSE_MANAGER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const phone = '13800001234'
const wish = {
  bank_code: 'ICBC',
  holder_name: '何知夏',
  id_card: '33010619900307228X',
  card_number: '6222021234567890123',
  phone,
}
async function codeFor(member: ReturnType<TestServer['logIn']>) {
  // The clock moves on first, so two codes asked for here lie more than a minute apart.
  server.pass(61_000)
  await member.post('/user/bank-cards/sms', { phone })
  return /\d{6}/.exec(outboxOf(server.db)[0]!.text)![0]
}

it('binds a card with the code sent to its phone, and keeps neither of the numbers', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const code = await codeFor(member)
  // Should the random code happen to be 000000, another wrong one is sent.
  await expect(member.post('/user/bank-cards', { ...wish, code: code === '000000' ? '1' : '000000' })).rejects.toMatchObject({
    code: REFUSED.badEntry,
  })
  await expect(member.post('/user/bank-cards', { ...wish, code, phone: '13800001235' })).rejects.toMatchObject({ code: REFUSED.badEntry })
  // The answer got lost, and the app asks again.
  for (let time = 0; time < 2; time++) await member.post('/user/bank-cards', { ...wish, code, idempotency_key: 'a' })
  // These last four digits differ from those of the bound card, so it does not count as a
  // duplicate: the refusal comes from the code, which the binding above used up.
  await expect(member.post('/user/bank-cards', { ...wish, card_number: '6222021234567890456', code })).rejects.toMatchObject({
    code: REFUSED.badEntry,
  })

  const { list } = await member.get('/user/bank-cards')
  expect(list).toMatchObject([{ bankName: '中国工商银行', cardNumber: '6222 **** **** 0123', isDefault: true }])
  const storedRows = ['bank_card', 'answered_request'].map((table) => server.db.all(`SELECT * FROM ${table}`))
  expect(JSON.stringify(storedRows)).not.toMatch(/621234567|19900307/)

  await expect(server.logIn(TEA_HOUSE_OWNER).delete(`/user/bank-cards/${list[0].id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('takes only the ID number that the member was checked with', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  // Starts the member over as unverified, so that the ID number submitted next is the one that
  // cards are compared with.
  server.db.update('member', 8, { verified: 0 })
  await member.post('/user/realname/submit', { real_name: '顾南风', id_card: '110101199203181234' })
  server.pass(2 * 60_000)
  await member.get('/user/realname/status')
  // Each try fetches a new code, as the first is spent although its ID number is refused.
  const add = async (id_card: string) => member.post('/user/bank-cards', { ...wish, id_card, code: await codeFor(member) })
  await expect(add(wish.id_card)).rejects.toMatchObject({ message: '身份证号码和实名认证的不一致' })
  await add('110101199203181234')
})

it('always has one default card, and an unbound one stays away', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const cards = async () =>
    (await member.get('/user/bank-cards')).list.map(({ id, isDefault }: { id: number; isDefault: boolean }) => [id, isDefault])
  // Nothing is bound here: the member must come with two cards.
  const [[first], [second]] = await cards()
  await member.put(`/user/bank-cards/${second}/default`)
  expect(await cards()).toEqual([
    [first, false],
    [second, true],
  ])
  // The default itself is unbound, so the mark has to pass to the card that is left.
  await member.delete(`/user/bank-cards/${second}`)
  expect(await cards()).toEqual([[first, true]])
})
