/*
 * Asks the running server for recommendations, forecasts, churn warnings and a member's web page,
 * and checks who gets to see what. All tests share one server with its database and clock, so what
 * one of them changes is still there for the next. They therefore rely on their order: the clock
 * moves forty days in the fourth, and the rows of members are changed for good.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import type { ForecastBar, RecommendationItem } from '@/api/modules/ai-insights'
import { PLAIN_MEMBER, STUDENT, TEA_HOUSE_ADMIN } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

/**
 * The tags are Chinese and have to be encoded to stand in an address.
 */
const ask = async (who: Pick<ReturnType<TestServer['logIn']>, 'get'>, kind: string, tag: string) =>
  (await who.get(`/recommendations/${kind}?limit=10&tag=${encodeURIComponent(tag)}`)).list as RecommendationItem[]

it('recommends by what the member did, and scores nothing for a visitor', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  for (const kind of ['products', 'tasks', 'contents']) {
    const scores = (await ask(member, kind, '全部')).map((item) => item.match_score!)
    expect(scores.length).toBeGreaterThan(0)
    // Compared with a sorted copy, since sort would change the list itself and the check would
    // then hold for any order.
    expect(scores).toEqual([...scores].sort((a, b) => b - a))
    // Asks whether the field is there at all; one that is present and zero would fail.
    expect((await ask(server.visitor, kind, '全部')).some((item) => 'match_score' in item)).toBe(false)
    expect((await ask(member, kind, '高匹配')).every((item) => item.match_score! >= 60)).toBe(true)
  }
  await expect(ask(member, 'products', '别的')).rejects.toMatchObject({ code: REFUSED.badRequest })
})

it('goes by what a member looked at only when they allow it', async () => {
  const { token } = server.logIn(STUDENT)
  // Other traces of interest are cleared first, so that only the views added next can raise the
  // score.
  for (const table of ['product_view', 'favorite_product', 'purchase']) server.db.run(`DELETE FROM ${table} WHERE member_id = 9`)
  server.db.run("INSERT INTO product_view SELECT 9, id, 0 FROM product WHERE source = 'integral' AND category_id > 0")
  const best = async (allowed: string) => {
    // Built by hand, because the member's switch travels in a header.
    const request = server.signed('GET', '/api/v1/recommendations/products', undefined, token)
    const answer = await server.app.inject({ ...request, headers: { ...request.headers, 'x-personalized': allowed } })
    return answer.json().data.list[0].match_score as number
  }
  // Without an interest in the category a product can reach 30 + 20 = 50 at most. More than that
  // shows that the views counted, and 50 or less that they were left out.
  expect(await best('1')).toBeGreaterThan(50)
  expect(await best('0')).toBeLessThanOrEqual(50)
})

it('carries on the average of the past days, and says nothing before there are seven', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const { expected, average, based_on, bars, flow } = await member.get('/ai-advanced/forecast?type=points&days=30')
  // Bars without the mark count as past, thanks to the double negation.
  const [past, coming] = [false, true].map((isExpected) => (bars as ForecastBar[]).filter((bar) => !!bar.expected === isExpected))
  expect(based_on).toBe(30)
  expect(expected).toBe(past!.reduce((sum, { value }) => sum + value, 0))
  expect(coming).toHaveLength(3)
  // Fifteen over thirty days leaves room for half an egg a day, as much as rounding the average to
  // a whole number can shift.
  expect(Math.abs(expected - average * 30)).toBeLessThanOrEqual(15)
  expect(flow.balance_then).toBe(Math.max(0, flow.balance + flow.income - flow.expense))

  // Member 9 is now three days old, fewer than the seven that a forecast needs, so there are no
  // bars.
  server.db.run('UPDATE member SET created_at = :at WHERE id = 9', { at: server.now() - 3 * DAY })
  expect(await server.logIn(STUDENT).get('/ai-advanced/forecast?type=points&days=7')).toMatchObject({ based_on: 3, bars: [] })
})

it("keeps a shop's figures to those who run it", async () => {
  const guest = server.logIn(PLAIN_MEMBER)
  // The forecast of points is not in this list: it is about the member's own eggs and is open to
  // them.
  for (const path of ['forecast?type=sales&days=7', 'forecast?type=user&days=7', 'churn-warnings?level=all'])
    await expect(guest.get(`/ai-advanced/${path}`)).rejects.toMatchObject({ code: REFUSED.notAllowed })

  const owner = server.logIn(TEA_HOUSE_ADMIN)
  expect(await owner.get('/ai-advanced/forecast?type=sales&days=7')).toMatchObject({ kinds: ['points', 'sales', 'user'] })
  expect(await owner.get('/ai-advanced/churn-warnings?level=all')).toEqual([])
  // Nobody is missed at first; only after forty days without a visit does a warning appear.
  server.pass(40 * DAY)
  const [warning] = await server.logIn(TEA_HOUSE_ADMIN).get('/ai-advanced/churn-warnings?level=all')
  expect(warning).toMatchObject({ level: 'medium', days: 30 })
  // The exact keys matter: the shop learns how many stay away, but not who they are.
  expect(Object.keys(warning)).toEqual(['level', 'days', 'count'])
})

it('shows on the web page of a member what everybody may read, and nobody who has left', async () => {
  const page = async (id: string) => (await server.app.inject(`/h5web/brand/8/member?user_id=${id}&from=miniprogram`)).body
  // The signature carries markup. The page has to show its words without letting the tag through,
  // and without the phone number.
  server.db.run("UPDATE member SET signature = '<b>hi' WHERE id = 3")
  const shown = await page('3')
  expect(shown).toContain('hi</p>')
  expect(shown).not.toMatch(/<b>hi|13800000003/)
  // Any time in disabled_at means that the member has left, and their name must go from the page.
  server.db.run('UPDATE member SET disabled_at = 1 WHERE id = 3')
  expect(await page('3')).not.toContain('老周')
})
