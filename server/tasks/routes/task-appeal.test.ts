/*
 * Runs appeals, questionnaires, rankings and task news against one server that all tests here
 * share. What one test hands in, answers or shifts in time is still there for the next, so their
 * order matters: the questionnaire tests use different members, and the last test reads news that
 * includes the work of earlier ones. Most steps go through the routes as a logged-in member or a
 * visitor. Only the ranking test writes to the database, to place participations on chosen days.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, uploaded, type TestServer } from '../../testing'
import { DAY, MINUTE } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('takes one appeal against a rejection, from the member alone', async () => {
  // Record 8 belongs to the plain member, so the same appeal sent by the creator is answered as if
  // there were no such record.
  const appeal = { task_id: 16, record_id: 8, reason: '换了一张清楚的', images: [uploaded()] }
  await expect(server.logIn(CREATOR).post('/task/appeal', appeal)).rejects.toMatchObject({ code: TASK_REFUSED.missing })
  const member = server.logIn(PLAIN_MEMBER)
  // Refused before anything is stored, which is why the proper appeal that follows still counts as
  // the first.
  await expect(member.post('/task/appeal', { ...appeal, reason: '  ' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await member.post('/task/appeal', appeal)
  await expect(member.post('/task/appeal', appeal)).rejects.toMatchObject({ code: TASK_REFUSED.joined })
  expect(await member.get('/task-records/8/audit-status')).toMatchObject({ user_task_status: 6 })
})

it('shows the shop an appeal beside the work that it speaks for, not beside what is handed in anew', async () => {
  const [creator, shop, task_id] = [server.logIn(CREATOR), server.logIn(TEA_HOUSE_OWNER), 203]
  // Claims the task and hands in proof in one go. It is called twice, and the second time its
  // result is dropped: the test keeps looking at the record from the first call.
  const handIn = async (): Promise<number> => {
    const { record_id } = await creator.post(`/tasks/${task_id}/claim`)
    await creator.post(`/tasks/${task_id}/proof`, { images: [uploaded()], content: '喝到了' })
    return record_id
  }
  const record_id = await handIn()
  // Asks the shop's view afresh on each call, so it shows the state after the latest step.
  const words = async () => (await shop.get(`/merchant/task-applications/${record_id}`)).application.appeal_reason
  const reject = () => shop.post(`/merchant/task-applications/${record_id}/reject`, { notes: '看不清' })
  await reject()
  await creator.post('/task/appeal', { record_id, task_id, reason: '茶杯在左边' })
  expect(await words()).toBe('茶杯在左边')
  // Where many are decided at once, it isn't the same work as before either.
  const { list } = await shop.get('/merchant/quick-audit/list')
  expect(list.find(({ id }: { id: number }) => id === record_id)).toMatchObject({ typeName: '申诉', content: '茶杯在左边\n喝到了' })
  // Rejecting the appeal must not wipe its words, since the work they speak for is still the same.
  await reject()
  expect(await words()).toBe('茶杯在左边')
  // Gives the new work a later time than the appeal. Without this both could carry the same time.
  server.pass(MINUTE)
  await handIn()
  expect(await words()).toBe('')
})

it('counts a questionnaire once, when all that is asked is answered', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  await member.post('/tasks/17/claim')
  // Each entry breaks one rule: too few answers, a place beyond the four options, nothing chosen
  // where a choice is required, and the same choice twice.
  for (const answers of [[], [9, [0], ''], [0, [], ''], [0, [1, 1], '']])
    await expect(member.post('/survey/1/submit', { answers })).rejects.toMatchObject({ code: REFUSED.badRequest })
  // Refused answers leave no trace that could prove the task.
  expect(await member.post('/tasks/17/verify')).toMatchObject({ verified: false })
  await member.post('/survey/1/submit', { answers: [0, [0, 1], ''] })
  await expect(member.post('/survey/1/submit', { answers: [0, [0, 1], ''] })).rejects.toMatchObject({ code: TASK_REFUSED.joined })
  expect(await member.post('/tasks/17/verify')).toMatchObject({ verified: true })
})

it('pays for a questionnaire what it promises, and asks next what is not answered yet', async () => {
  const member = server.logIn(POTTERY_OWNER)
  // A page of one holds just the survey that the order puts on top.
  const first = async () => (await member.get('/surveys?page=1&page_size=1')).list[0]
  const eggs = async () => (await member.get('/integral/account')).available_integral
  // The balance is read before submitting, so the difference afterwards is the reward alone.
  const [survey, before] = [await first(), await eggs()]
  // Blanks are an answer, and no answer to what may stay open is none too few.
  expect(await member.post(`/survey/${survey.id}/submit`, { answers: [0, [1], '  '] })).toMatchObject({ reward: survey.reward })
  // Once answered, the survey gives up the first place to one still open.
  expect([await eggs(), (await first()).id === survey.id]).toEqual([before + survey.reward, false])
})

it('ranks by heat, reward or age, and keeps what was turned down out of the news', async () => {
  const { visitor } = server
  const rewards = (await visitor.get('/tasks/hot?type=reward')).list.map(
    ({ reward_integral }: { reward_integral: number }) => reward_integral,
  )
  // toSorted copies, so the list is compared with its sorted self and not with an array changed in
  // place.
  expect(rewards).toEqual(rewards.toSorted((a: number, b: number) => b - a))
  const people = (await visitor.get('/tasks/hot?type=hot')).list.map(({ participants }: { participants: number }) => participants)
  expect(people).toEqual(people.toSorted((a: number, b: number) => b - a))
  const hottest = async () => (await visitor.get('/tasks/hot?type=hot')).list[0].id
  const before = await hottest()
  // Moving all starts of the leading task back by a week must cost it the lead: heat is about
  // recent starts, not the total.
  server.db.run('UPDATE participation SET joined_at = joined_at - :week WHERE task_id = :before', { week: 7 * DAY, before })
  const then = await hottest()
  expect(then).not.toBe(before)
  // One member who begins it each day is one.
  for (let day = 0; day < 7; day++) {
    // Day 0 is now and day 6 is six days ago, so the seven rows fall on seven days, each with its
    // own round.
    const joined_at = server.now() - day * DAY
    server.db.insert('participation', {
      task_id: before,
      member_id: POTTERY_ANALYST,
      round: `${day}`,
      status: 1,
      joined_at,
      changed_at: joined_at,
    })
  }
  expect(await hottest()).toBe(then)
  // Nor more than one of all who have ever done it.
  const joined = async () => (await visitor.get('/tasks/detail/2')).participant_count
  const joinedBefore = await joined()
  // Hands all seven rows to task 2, whose count may still rise by just one, because they belong to
  // one member.
  server.db.run('UPDATE participation SET task_id = 2 WHERE task_id = :before AND member_id = :member', { before, member: POTTERY_ANALYST })
  expect(await joined()).toBe(joinedBefore + 1)
  expect((await visitor.get('/tasks/hot?type=game')).list.every(({ task_type }: { task_type: string }) => task_type === 'game')).toBe(true)
  expect(
    (await visitor.get('/geo/square/tasks?cat=brand&reward_min=100')).list.every(
      ({ reward_integral, source }: { reward_integral: number; source: string }) => reward_integral >= 100 && source === 'merchant',
    ),
  ).toBe(true)
  const { list } = await visitor.get('/tasks/activities?page_size=50')
  // Tasks that only creators may see are no news for others.
  for (const id of new Set(list.map(({ task_id }: { task_id: number }) => task_id))) await visitor.get(`/tasks/detail/${id}`)
  // Submitted and rejected work hides behind "started", so no other word may turn up.
  expect(new Set(list.map(({ type }: { type: string }) => type))).toEqual(new Set(['rewarded', 'started']))
  // The filter goes by proved tasks, while the type tells whether they were paid, hence "rewarded"
  // under "completed".
  const finished = await visitor.get('/tasks/activities?page_size=50&filter=completed')
  expect(new Set(finished.list.map(({ type }: { type: string }) => type))).toEqual(new Set(['rewarded']))
  // Whatever has no word of its own is found as well.
  expect((await visitor.get('/tasks?task_type=other')).list.some(({ task_type }: { task_type: string }) => task_type === 'follow')).toBe(
    true,
  )
  expect(
    (await visitor.get('/task-exchange/scene-tasks?flow_merchant_id=1')).list.every(({ brand_id }: { brand_id: number }) => brand_id === 1),
  ).toBe(true)
})
