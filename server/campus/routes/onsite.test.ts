/*
 * Checks how samples are handed out at a stall: logging in with a phrase, confirming pickup codes,
 * and the limits on guessing. One server serves all tests, so their order matters: codes used up
 * and wrong tries stay behind for the next test, and the last one moves the clock past the end of
 * the events. Confirming goes through a visitor who is not logged in, unless a test logs a member
 * in to be told apart.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { balanceOf } from '../../eggs/ledger'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'
import { useUp } from '../../coupons/counter-codes'
import { CREATOR, STUDENT } from '../../samples/members'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/**
 * Without a key of its own a call counts as a new request, not as a repetition of an earlier one.
 */
const verify = (token: string, code: string, idempotency_key = '') =>
  server.visitor.post('/campus/qr/onsite-verify', { token, code, idempotency_key })

it('hands a sample out once, at its own event, and shows the same counts everywhere', async () => {
  // Typed in small letters on purpose: the phrase is put into capitals before it is looked up.
  const { placement } = await server.visitor.post('/campus/qr/onsite-login', { token: 'yuanxiao' })
  expect(placement).toMatchObject({ title: '宿舍楼下的汤圆摊', done: 0, claimed: 1 })
  // The code is real but belongs to the other event, and is answered like one that does not exist.
  await expect(verify('COFFEE26', '482106')).rejects.toMatchObject({ message: '本场没有这个取货码' })
  // The answer got lost, and the worker tapped again.
  for (let tap = 0; tap < 2; tap++) expect(await verify('YUANXIAO', '482106', 'a')).toEqual({ note: '核销成功，请交付：芝麻汤圆一碗' })
  // The same code without the key is a second attempt and is refused, whereas the repeated tap
  // above got its first answer again.
  await expect(verify('YUANXIAO', '482106')).rejects.toMatchObject({ code: COUPON_REFUSED.codeOver })
  // The counter shares the state of the code, so what was handed out at a stall cannot be fetched
  // there too.
  expect(() => useUp(server.db, '482106', server.now())).toThrow('已经用过')

  expect((await server.visitor.get('/campus/qr/onsite-recent?token=YUANXIAO')).list).toMatchObject([
    { pickup_code: '482106', user_id: STUDENT },
  ])
  expect(await server.logIn(STUDENT).get('/campus/channel/activities/2')).toMatchObject({ rights_done: 1, my_claim: { status: 2 } })
  // The student's open page hears of it, once.
  const { list } = await server.logIn(STUDENT).get('/notifications/list?page=1')
  // Two taps, one notice: the repeated request gets the kept answer and does not notify again.
  expect(list.filter(({ biz_type }: { biz_type: string }) => biz_type === 'verified_code')).toHaveLength(1)
})

it('lets nobody confirm their own code for the eggs of feedback, logged in or not', async () => {
  const student = server.logIn(STUDENT)
  const { claim_id, pickup_code } = await student.post('/campus/sample/claim', { placement_id: 1 })
  // Logged in, the student is recognised as the owner of the claim and refused before the code is
  // used up, so it still works below.
  await expect(student.post('/campus/qr/onsite-verify', { token: 'COFFEE26', code: pickup_code })).rejects.toMatchObject({
    code: REFUSED.badEntry,
  })
  // The same code from a visitor is accepted, as nobody can tell who that is; the claim is marked
  // as unseen instead.
  await verify('COFFEE26', pickup_code)
  // Even with the claim dated far back, feedback remains possible but brings 0 eggs, and the
  // balance stays as it was.
  server.db.run('UPDATE campus_claim SET claimed_at = 0 WHERE id = :claim_id', { claim_id })
  expect(await student.get(`/campus/partner/claims/${claim_id}`)).toMatchObject({ can_feedback: true, feedback_reward: 0 })
  const before = balanceOf(server.db, STUDENT)
  const feedback = { rating: 5, content: '很好喝' }
  expect(await student.post(`/campus/partner/claims/${claim_id}/feedback`, feedback)).toMatchObject({ reward_points: 0 })
  expect(balanceOf(server.db, STUDENT)).toBe(before)
})

it('lets nobody with a phrase try one code after the other, not even with known ones in between', async () => {
  // Fifty unknown codes, 100000 to 100049, with a known one after every tenth, starting with the
  // first. The known ones must not win new tries.
  for (let code = 100_000; code < 100_050; code++) {
    await verify('COFFEE26', `${code}`).catch(() => {})
    if (code % 10 === 0) await verify('COFFEE26', '915042').catch(() => {})
  }
  // The limit of 50 is checked before the code is looked up, so now even a known code is turned
  // away.
  await expect(verify('COFFEE26', '915042')).rejects.toMatchObject({ code: REFUSED.overLimit })
})

it('knows a phrase as long as its event lasts, and lets nobody try many', async () => {
  // Wrong phrases are counted by member here, apart from the visitor's tries in the tests above.
  const logIn = (token: string, member = CREATOR) => server.logIn(member).post('/campus/qr/onsite-login', { token })
  expect(await logIn('YUANXIAO')).toHaveProperty('operator')
  // The twentieth wrong phrase still gets the ordinary refusal. The next request is stopped before
  // its phrase is read, although that phrase is right.
  for (let guess = 0; guess < 20; guess++) await expect(logIn(`NO${guess}`)).rejects.toMatchObject({ code: CAMPUS_REFUSED.noPhrase })
  await expect(logIn('YUANXIAO')).rejects.toMatchObject({ message: '口令错了太多次，过 15 分钟再试' })
  // Long enough for the block to be over and the event too: the answer is about the phrase again.
  server.pass(30 * DAY)
  await expect(logIn('YUANXIAO')).rejects.toMatchObject({ code: CAMPUS_REFUSED.noPhrase })
})
