/*
 * Sends requests for the partner's cases to a test server and checks who may read the pages and
 * the PDF, who may review, and what search and likes return. All tests share one server, so
 * reviews that are written and time that is passed stay for the tests that follow. Reviews and
 * likes are therefore compared with what was there before, not with fixed numbers.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { PLAIN_MEMBER, STUDENT } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { MINUTE } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const fetchPage = (page: number, token?: string) =>
  server.app.inject(server.signed('GET', `/api/v1/campus/partner/cases/1/pdf-pages/${page}`, undefined, token))
const addressFor = async (member: { get: (path: string) => Promise<{ pdf_url: string }> }) =>
  (await member.get('/campus/partner/cases/1')).pdf_url
/**
 * Sent without signature or token, so the address alone has to open the file.
 */
const fetchPdf = (url: string) => server.app.inject({ method: 'GET', url })

it('shows everybody the first pages, and the rest to students and people of the partner', async () => {
  // Member 2 is on the partner's staff in the first data. Member 7 is logged in too, yet gets no
  // further than a visitor.
  const [former, student, staff] = [7, STUDENT, 2].map((id) => server.logIn(id).token)
  const statuses = await Promise.all([fetchPage(3), fetchPage(4), fetchPage(4, former), fetchPage(4, student), fetchPage(6, staff)])
  expect(statuses.map(({ statusCode }) => statusCode)).toEqual([200, 403, 403, 200, 200])
  // The first byte of a PNG file is not a letter; its name follows in the next three.
  expect(statuses[0]!.rawPayload.subarray(1, 4).toString()).toBe('PNG')
  // A case has six pages, so the seventh is missing even for a reader who may see them all.
  expect((await fetchPage(7, student)).statusCode).toBe(404)
})

it('opens the whole PDF for a few minutes, by an address that was made for somebody who may read it', async () => {
  const open = await addressFor(server.logIn(STUDENT))
  const closed = await addressFor(server.visitor)
  const pdf = await fetchPdf(open)
  expect([pdf.statusCode, pdf.rawPayload.subarray(0, 4).toString()]).toEqual([200, '%PDF'])
  // The address must contain exactly this time. If it did not, the replacement below would change
  // nothing, and the address would open instead of being refused.
  const [key, until] = [open.split('key=')[1]!, server.now() + 10 * MINUTE]
  // In turn: the address a visitor gets, the student's address for another case, the same with a
  // later end, and the visitor's address with the student's key behind a different beginning.
  const others = [closed, open.replace('/1/', '/2/'), open.replace(`${until}`, `${until + 1}`), `${closed}?key=1.${key.slice(2)}`]
  for (const address of others) expect((await fetchPdf(address)).statusCode, address).toBe(403)
  server.pass(10 * MINUTE)
  expect((await fetchPdf(open)).statusCode).toBe(403)
})

it('takes one review from each reader, and none from others', async () => {
  const reviews = async () => (await server.logIn(STUDENT).get('/campus/partner/cases/5/reviews')).list
  const before = await reviews()
  const review = { rating: 4, content: '坐垫很舒服' }
  await server.logIn(STUDENT).post('/campus/partner/cases/5/reviews', { ...review, rating: 2 })
  await server.logIn(STUDENT).post('/campus/partner/cases/5/reviews', review)
  // The second review replaces the first: the list grows by one, with the later rating, ahead of
  // the older ones.
  expect(await reviews()).toMatchObject([{ ...review, mine: true }, ...before])
  await expect(server.logIn(PLAIN_MEMBER).post('/campus/partner/cases/5/reviews', review)).rejects.toMatchObject({
    code: CAMPUS_REFUSED.notStudent,
  })
})

it('finds cases by industry in either language, and marks them as they shall be', async () => {
  const found = async (industry: string) =>
    (await server.visitor.get(`/campus/partner/cases?industry=${encodeURIComponent(industry)}`)).total
  // No industry finds all eight cases, and an unknown one finds none rather than failing.
  expect([await found(''), await found('文化'), await found('Culture'), await found('造船')]).toEqual([8, 3, 3, 0])
  const { like_count } = await server.visitor.get('/campus/partner/cases/1')
  const like = (on: boolean) => server.logIn(PLAIN_MEMBER).post('/campus/partner/cases/1/like', { on })
  await like(true)
  // Liking twice adds one, not two, because the request says how it shall be instead of switching
  // it over.
  expect(await like(true)).toMatchObject({ liked: true, like_count: like_count + 1 })
  expect(await like(false)).toMatchObject({ liked: false, like_count })
})
