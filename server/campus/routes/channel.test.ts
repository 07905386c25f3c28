/*
 * Runs the routes of the campus channel against a single test server with its sample data. The
 * tests share that server and its database, so claims, changed rows and days that have passed stay
 * for those that follow, and their order counts. Requests go out either as a visitor or as a
 * member through `student`, which logs in anew for each call, so one test can speak for several
 * people. Time moves only through `server.pass`, which lets the daily limit and the clearing of
 * old visits be seen without waiting.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { POTTERY_ANALYST, STUDENT, TEA_HOUSE_ADMIN, TEA_HOUSE_ANALYST } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const student = (id: number) => server.logIn(id)
const claim = (id: number, placement_id: number) => student(id).post('/campus/sample/claim', { placement_id })

it('tells visitors whose channel it is, and hands the channel on with its menu', async () => {
  // The code is `a&b`. It has to come back encoded in the path of the menu, because a bare `&`
  // would end the parameter and cut the code down to `a`.
  const context = await server.visitor.get('/campus/channel/context?school_id=2&channel_code=a%26b')
  expect(context).toMatchObject({ school: { name: '钱江理工学院' }, user: { logged_in: false, student_verified: false } })
  expect(context.navigation[0].path).toBe('/pages/campus/partner-home?partner_id=1&school_id=2&channel_code=a%26b')
  // No school is named in this request, yet the student gets school 1.
  expect(await student(STUDENT).get('/campus/channel/context')).toMatchObject({
    school: { school_id: 1 },
    user: { student_verified: true },
  })
})

it('gives a sample once, to students of that school, as long as there are any', async () => {
  const first = await claim(STUDENT, 1)
  expect(first.pickup_code).toMatch(/^\d{6}$/)
  // Claiming again answers with the same claim and code, neither a refusal nor a second sample.
  expect(await claim(STUDENT, 1)).toEqual(first)

  const refused: [member: number, event: number, code: number, words: string][] = [
    [1, 1, CAMPUS_REFUSED.notStudent, '先认证学生身份'],
    [4, 1, REFUSED.notClaimable, '这份样品只给运河大学的同学'],
    [9, 3, REFUSED.notClaimable, '活动还没有开始'],
    [9, 4, REFUSED.notClaimable, '这份样品已经领完了'],
  ]
  // The refusal and the `reason_text` of the event have to agree, so that the page gives the
  // reason that a claim would meet.
  for (const [member, event, code, message] of refused) {
    await expect(claim(member, event)).rejects.toMatchObject({ code, message })
    expect(await student(member).get(`/campus/channel/activities/${event}`)).toMatchObject({ reason_text: message, my_claim: null })
  }
  expect((await student(STUDENT).get('/campus/channel/activities/1')).my_claim).toMatchObject({ pickup_code: first.pickup_code, status: 0 })
})

it('hands out no more on one day than were set aside for it', async () => {
  // With a limit of 1, a single claim uses up the day.
  server.db.run('UPDATE campus_event SET daily_limit = 1 WHERE id = 2')
  // Whether this one succeeds is left open. What matters is that the day's share is gone
  // afterwards.
  await claim(TEA_HOUSE_ADMIN, 2).catch(() => {})
  await expect(claim(POTTERY_ANALYST, 2)).rejects.toMatchObject({ message: '今天的份数领完了，明天再来' })
  server.pass(DAY)
  // No expectation is needed: a refusal would reject and fail the test.
  await claim(POTTERY_ANALYST, 2)
})

it('lists the claims of a student alone, each as it stands', async () => {
  const { items } = await student(STUDENT).get('/campus/channel/claims?limit=50')
  expect(new Set(items.map(({ status }: { status: number }) => status))).toEqual(new Set([0, 2, 3]))
  expect((await student(TEA_HOUSE_ANALYST).get('/campus/channel/claims')).items).toEqual([])
  await expect(server.visitor.get('/campus/channel/claims')).rejects.toMatchObject({ status: 401 })
})

it('finds brands by industry and word, and says which are hidden at a school', async () => {
  const wall = await server.visitor.get('/campus/partner/brands?school_id=5')
  expect(wall.total).toBe(12)
  // The two hidden brands are still part of the 12: they are marked, not left out.
  expect(wall.items.filter(({ school_eligible }: { school_eligible: boolean }) => !school_eligible)).toHaveLength(2)
  const found = await server.visitor.get(
    `/campus/partner/brands?industry=${encodeURIComponent('咖啡')}&keyword=${encodeURIComponent('慢渡')}`,
  )
  expect(found.items).toMatchObject([{ id: 1, claimable: true, task_count: 1 }])
})

it('counts visits by day, school and brand, whatever channels they claim to come from, and forgets old days', async () => {
  const visit = (channel_code: string) => server.visitor.post('/campus/channel/events', { event: 'brand_click', brand_id: 1, channel_code })
  const counts = () => server.db.all<{ count: number }>('SELECT count FROM campus_visit').map(({ count }) => count)
  // Three different codes must end in one row with a count of 3.
  for (const code of ['', 'a', 'b']) await visit(code)
  expect(counts()).toEqual([3])
  // One day more than visits are kept. If the old row stayed, the last check would see two counts.
  server.pass(91 * DAY)
  await visit('')
  expect(counts()).toEqual([1])
})
