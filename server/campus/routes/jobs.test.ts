/*
 * Checks the routes for student jobs: the board, sending a resume, and the limits on who may apply
 * and how often. Each test opens a server of its own into the shared variable, and the hook closes
 * it afterwards. Time moves through server.pass, so jobs end and months change without waiting.
 * Requests go through the routes, while the database is touched directly just to change a row
 * between two steps or to read what was stored.
 */
import { afterEach, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { PLAIN_MEMBER, POTTERY_OWNER, STUDENT } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY, MINUTE } from '../../time'

let server: TestServer
afterEach(() => server.close())
const apply = (memberId: number, job_id: number) => server.logIn(memberId).post('/campus/jobs/apply', { job_id })

it('finds jobs by type and city, and shows none that has ended', async () => {
  server = await openServer()
  const titles = async (query: string) =>
    (await server.visitor.get(`/campus/jobs?${query}`)).list.map(({ title }: { title: string }) => title)
  expect(await titles(`job_type=4&city=${encodeURIComponent('广州市')}`)).toEqual(['夏日冰摊伙伴'])
  expect(await titles('job_type=4&city=guangzhou')).toEqual(['夏日冰摊伙伴'])
  // An empty city narrows nothing, so the job of the other city turns up as well.
  expect(await titles('job_type=4&city=')).toEqual(['宿舍楼下的试吃摊', '夏日冰摊伙伴'])
  // With ten to a page, two on the second page mean that twelve jobs are open.
  expect(await titles('page=2&per_page=10')).toHaveLength(2)
  await expect(server.visitor.get('/campus/jobs/13')).rejects.toMatchObject({ code: REFUSED.notThere })
  const { list } = await server.logIn(STUDENT).get('/campus/jobs/my-applications')
  // Own applications outlive their jobs: the last one stays in the list and is merely marked 0.
  expect(list.map(({ job_online }: { job_online: number }) => job_online)).toEqual([1, 1, 0])

  server.pass(21 * DAY)
  expect(await titles('job_type=4&city=')).toEqual(['夏日冰摊伙伴'])
})

it('sends the resume once, as it is then, and tells when the brand has read it', async () => {
  server = await openServer()
  const member = server.logIn(STUDENT)
  const { resume, month_used, month_left } = await member.get('/campus/jobs/resume-preview')
  expect(resume).toMatchObject({ verified: 1, school_name: '运河大学', phone_masked: '138****0009' })
  await apply(STUDENT, 2)
  // The answer got lost.
  await apply(STUDENT, 2)
  // Changed after sending, so a resume put together again on reading could differ from the stored
  // copy.
  server.db.update('member', 9, { nickname: '别的名字' })
  const stored = server.db.value<string>('SELECT resume FROM campus_application WHERE member_id = 9 AND job_id = 2')!
  expect(JSON.parse(stored)).toEqual(resume)
  // Two requests, yet one application counted: the second apply neither fails nor uses up another
  // of the month.
  expect(await member.get('/campus/jobs/resume-preview')).toMatchObject({ month_used: month_used + 1, month_left: month_left - 1 })

  const standing = async () => (await member.get('/campus/jobs/2')).apply_status.text
  expect(await standing()).toBe('待查看')
  server.pass(2 * MINUTE)
  expect(await standing()).toBe('已查看')
})

it('takes only students of the schools that are asked for, and ten applications a month', async () => {
  server = await openServer()
  await expect(apply(PLAIN_MEMBER, 2)).rejects.toMatchObject({ code: CAMPUS_REFUSED.notStudent })
  const reason = '这个岗位只招运河大学的同学'
  await expect(apply(POTTERY_OWNER, 2)).rejects.toMatchObject({ message: reason })
  expect((await server.logIn(POTTERY_OWNER).get('/campus/jobs/2')).reason_text).toBe(reason)
  // Ten in all, which fills the month. Job 2 has just refused this member, and job 4 is kept for
  // the eleventh try.
  for (const id of [1, 3, 5, 6, 7, 8, 9, 10, 11, 12]) await apply(PLAIN_MEMBER, id)
  // Without its schools, job 4 can no longer refuse for the school, so the refusal must come from
  // the monthly limit.
  server.db.update('campus_job', 4, { schools: [] })
  await expect(apply(PLAIN_MEMBER, 4)).rejects.toMatchObject({ message: expect.stringContaining('每月最多投递 10 次') })
  // 31 days reach past the end of any calendar month; the count then starts again at 1.
  server.pass(31 * DAY)
  await apply(PLAIN_MEMBER, 4)
  expect((await server.logIn(PLAIN_MEMBER).get('/campus/jobs/my-applications')).month_used).toBe(1)
})
