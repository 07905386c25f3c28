/*
 * Drives the walk endpoints over one shared test server: reading a guide, commenting on it with a
 * tip, and printing it as pictures and a PDF. The server is opened once before the tests and
 * closed after them, so what one test writes is still there for the next. Requests come from a
 * visitor without a login and from members logged in by id. Refusals are checked by their code,
 * and payments by reading the member's balance before and after.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLAIN_MEMBER, POTTERY_OWNER, STUDENT } from '../samples/members'
import { openServer, uploaded, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const CANAL = '/citywalk/guide/hz-canal-day'

it('tells of a walk with its stops, what is near them and the way to its start', async () => {
  // Asked for with the suffix 市, while the record below says 杭州: the two spellings have to meet.
  const city = encodeURIComponent('杭州市')
  const { list, total } = await server.visitor.get(`/citywalk/guides?city=${city}&limit=3&sort=views`)
  expect([list.length, total]).toEqual([3, 4])
  expect(list[0].views).toBeGreaterThanOrEqual(list[1].views)
  const book = await server.visitor.get(`${CANAL}?track_view=1`)
  expect(book).toMatchObject({ city: '杭州', stops_n: 8, start_point: '大运河站', end_point: '拱宸桥', social: { fav_on: false } })
  expect(Object.values<object[]>(book.services).every(({ length }) => length > 0)).toBe(true)
  // Read without track_view, so the count must stay as the first answer gave it.
  expect((await server.visitor.get(CANAL)).social.view).toBe(book.social.view)
  expect(await server.visitor.get(`${CANAL}/transit?lat=30.2552&lng=120.1634`)).toMatchObject({ to: { name: '大运河站' } })
  await expect(server.visitor.get('/citywalk/guide/nowhere')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('takes a tip once, with its comment, also when the answer got lost', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const eggs = async () => (await member.get('/integral/account')).available_integral
  const before = await eggs()
  const wish = {
    rating: 1,
    content: '桥头的风真好',
    tip_egg: 10,
    quote_id: 0,
    images: [{ url: uploaded(), cat: '' }],
    idempotency_key: 'a',
  }
  await expect(server.visitor.post(`${CANAL}/comment`, wish)).rejects.toMatchObject({ code: REFUSED.loginMissing })
  // Shares the key 'a' with the good request below: a refused one must not use the key up.
  await expect(member.post(`${CANAL}/comment`, { ...wish, tip_egg: 7 })).rejects.toMatchObject({ code: REFUSED.badRequest })
  const answer = await member.post(`${CANAL}/comment`, wish)
  expect(answer).toMatchObject({ reward_egg: 5, reward_paid: true, tip_egg: 10 })
  expect(answer.comments[0]).toMatchObject({ user_id: PLAIN_MEMBER, images: [{ url: uploaded(), cat: '街拍' }], quote: null })
  expect((await member.post(`${CANAL}/comment`, wish)).rated).toBe(answer.rated)
  // 10 go out as the tip and 5 come back as the reward. A repeat that paid again would show here.
  expect(await eggs()).toBe(before - 5)
  const quote = { ...wish, tip_egg: 0, quote_id: answer.comments[0].id, idempotency_key: 'b' }
  const quoting = await member.post(`${CANAL}/comment`, quote)
  expect([quoting.reward_egg, quoting.comments[0].quote.content, quoting.rated]).toEqual([0, wish.content, answer.rated])
  // The quoted comment does not exist, so the tip of 20 must not be taken either.
  await expect(member.post(`${CANAL}/comment`, { ...quote, tip_egg: 20, quote_id: 9999, idempotency_key: 'c' })).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
  expect(await eggs()).toBe(before - 5)

  // Nor does somebody else's comment bring back whom the reader blocked.
  const reader = server.logIn(STUDENT)
  await server.logIn(POTTERY_OWNER).post(`${CANAL}/comment`, { ...quote, idempotency_key: 'd' })
  // The quoting comment itself must stay after the block: were it gone, reading its quote would
  // throw. Only the quote turns to null.
  const quoted = async () => (await reader.get(CANAL)).social.comments.find((one: { user_id: number }) => one.user_id === 4).quote
  expect(await quoted()).toMatchObject({ content: wish.content })
  await reader.post('/community/users/1/block')
  expect(await quoted()).toBeNull()
})

it('prints a book once, whoever asks', async () => {
  const address = '/citywalk/guide/hz-lake-night'
  expect(await server.visitor.get(`${address}/pdf-status`)).toMatchObject({ status: 0, pages: [] })
  const printed = async () => {
    let book
    // On a busy machine it takes longer than one request waits.
    do book = await server.visitor.post(`${address}/pdf`)
    while (book.status === 1)
    return book
  }
  // Both ask at the same time and must get the same pages and address.
  const [one, other] = await Promise.all([printed(), printed()])
  expect(one).toEqual(other)
  expect(one).toMatchObject({ status: 2, page_count: 5 })
  const file = async (url: string) => (await server.app.inject({ url: new URL(url).pathname })).rawPayload
  expect((await file(one.pages[4])).subarray(0, 2)).toEqual(Buffer.from([0xff, 0xd8]))
  expect((await file(one.url)).subarray(0, 5).toString()).toBe('%PDF-')
  // The book has five pages, so there is no ninth.
  expect((await server.app.inject({ url: '/route-books/hz-lake-night/9.jpg' })).statusCode).toBe(404)
})
