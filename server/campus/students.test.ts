/*
 * Follows student verification from the form to what it opens: coupons, samples, rankings and the
 * campus page. Every test opens a server of its own, so clocks, refusals and accounts don't mix. A
 * check is decided either by letting its minute pass or at once through the review route, and both
 * end in the same decision. Several tests then look into the database, because photos, traces and
 * old rows don't show in the answers.
 */
import { afterEach, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { rememberMember } from '../members/former-logins'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, POTTERY_OWNER, STUDENT } from '../samples/members'
import { openServer, uploaded, type TestServer } from '../testing'
import { DAY } from '../time'
import { studentOf, studiesAt } from './students'

let server: TestServer
// Closes whatever server the last test opened, so a test added here has to open one itself.
afterEach(() => server.close())

/**
 * The school_id of 0 must have no effect: the school comes from univ_key, and the first test finds
 * the member at school 1. Blanks and hyphen in the number are there to be stripped, which leaves
 * 2026001.
 */
const form = {
  univ_key: 'canal',
  school_id: 0,
  real_name: '林小满',
  student_no: ' 2026-001 ',
  department: '',
  grade: '',
  images: [uploaded()],
}
const review = (id: number, approve: boolean) =>
  server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind: 'student', id, approve } })
/**
 * There is at most one to find, as sendCheck refuses a second form while one is pending.
 */
const waitingOf = (memberId: number) =>
  server.db.value<number>("SELECT id FROM student_check WHERE state = 'pending' AND member_id = :memberId", { memberId })!

it('verifies a student for four years, and keeps the photos for a month', async () => {
  server = await openServer()
  const { db, now } = server
  const member = server.logIn()
  expect(await member.get('/campus/verify/status')).toMatchObject({ state: 'none' })
  // One field is wrong at a time. This has to run before the first good form, since a pending
  // check would refuse them all and prove nothing about the fields.
  for (const wrong of [
    { images: [] },
    { images: ['/uploads/0.png'] },
    { images: ['/static/images/a.png'] },
    { real_name: '  ' },
    { univ_key: 'no' },
  ])
    await expect(member.post('/campus/verify/submit', { ...form, ...wrong })).rejects.toBeTruthy()

  // Sent again with the same key, the form is answered as before. Without a key it counts as a new
  // one and meets the pending check, as the third call shows.
  await member.post('/campus/verify/submit', { ...form, idempotency_key: 'a' })
  // The answer got lost.
  await member.post('/campus/verify/submit', { ...form, idempotency_key: 'a' })
  await expect(member.post('/campus/verify/submit', form)).rejects.toMatchObject({ message: '正在审核中，请稍等' })
  expect(studentOf(db, PLAIN_MEMBER, now())).toBeUndefined()
  const coupons = async () => (await member.get('/coupons/mine')).total
  const before = await coupons()

  // One second more than the minute a check takes. The 1461 days of validity are four years with
  // their leap day.
  server.pass(61_000)
  const status = await member.get('/campus/verify/status')
  expect(status).toMatchObject({ state: 'verified', school: { univ_key: 'canal' }, expire_at: '2030-05-01 23:59:59' })
  expect(JSON.stringify(status)).not.toMatch(/uploads|2026-001/)
  // A visitor studies nowhere, even when the list of schools contains a 0.
  expect([
    studiesAt(db, PLAIN_MEMBER, [1], now()),
    studiesAt(db, PLAIN_MEMBER, [2], now()),
    studiesAt(db, undefined, [1, 0], now()),
  ]).toEqual([true, false, false])

  // One of each brand of the channel, which nobody can claim.
  expect(await coupons()).toBe(before + 12)
  await expect(server.logIn(CREATOR).post('/coupons/101/receive')).rejects.toMatchObject({ message: expect.stringContaining('学生') })

  server.pass(31 * DAY)
  await server.visitor.get('/universities')
  expect([db.value('SELECT images FROM student_check WHERE member_id = 1'), db.has('SELECT 1 FROM upload WHERE member_id = 1')]).toEqual([
    '[]',
    false,
  ])
  // Nothing rewrites the row when its time is over: studentOf compares expires_at with the clock,
  // and standingOf turns a verified row that has run out into 'expired'.
  server.pass(1461 * DAY)
  expect(studentOf(db, PLAIN_MEMBER, now())).toBeUndefined()
  expect(await server.logIn().get('/campus/verify/status')).toMatchObject({ state: 'expired', verified: false })
})

it('knows a student number once for each school, and closes after three refusals', async () => {
  server = await openServer()
  const [one, other] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  await one.post('/campus/verify/submit', form)
  // Written without blanks and hyphen it is still the same number, and a pending check of another
  // member is enough to block it.
  await expect(other.post('/campus/verify/submit', { ...form, student_no: '2026001' })).rejects.toMatchObject({
    message: '这个学号已用于其他账号',
  })
  // The trace is made of school and number together, so the same number is free at another school.
  await other.post('/campus/verify/submit', { ...form, univ_key: 'lakeside' })
  // The photo of somebody whose form never got through.
  server.db.insert('upload', {
    member_id: POTTERY_ANALYST,
    path: '/uploads/card.png',
    scene: 'student_verification',
    sent_at: server.now(),
  })

  // Refused, sent again, refused, sent again, refused: three refusals from three forms. After the
  // last nothing is sent, so that the status shows the refusal and the next form meets the limit.
  for (const again of [true, true, false]) {
    await review(waitingOf(PLAIN_MEMBER), false)
    if (again) await one.post('/campus/verify/submit', form)
  }
  expect(await one.get('/campus/verify/status')).toMatchObject({ state: 'rejected', school: { univ_key: 'canal' } })
  await expect(one.post('/campus/verify/submit', form)).rejects.toMatchObject({ message: expect.stringContaining('3 次') })
  // Refusals count for 30 days, so on day 31 all three have dropped out and the form at the end
  // goes through.
  server.pass(31 * DAY)
  await server.visitor.get('/universities')
  expect(server.db.has("SELECT 1 FROM upload WHERE path = '/uploads/card.png'")).toBe(false)
  await server.logIn(PLAIN_MEMBER).post('/campus/verify/submit', form)
})

it('gives a student nothing twice, also with a new account and another phone', async () => {
  server = await openServer()
  const { db, now } = server
  const claim = async (memberId: number) => {
    await server.logIn(memberId).post('/campus/verify/submit', form)
    await review(waitingOf(memberId), true)
    return server.logIn(memberId).post('/campus/sample/claim', { placement_id: 2 })
  }
  expect(await claim(PLAIN_MEMBER)).toHaveProperty('pickup_code')
  // Stands for an account that was closed: its traces are remembered and its check is gone. Were
  // the row still there, the second account would already fail at the form, because the number
  // would be taken.
  rememberMember(db, PLAIN_MEMBER, now())
  db.run('DELETE FROM student_check WHERE member_id = 1')
  // The new account is verified like any other; it is the sample that is refused, because approval
  // ties the trace of the student number to the new member too.
  await expect(claim(CREATOR)).rejects.toMatchObject({ message: expect.stringContaining('以前的账号') })
  // The event comes round again, with a sample for everybody.
  db.run('UPDATE campus_event SET ends_at = ends_at + :month WHERE id = 2', { month: 30 * DAY })
  expect(await server.logIn(CREATOR).post('/campus/sample/claim', { placement_id: 2 })).toHaveProperty('pickup_code')
})

it('shows at the code of a school what its students get and who of them is ahead, and on one’s own campus the same', async () => {
  server = await openServer()
  const [student, other] = [server.logIn(STUDENT), server.logIn(POTTERY_OWNER)]
  const scan = async (caller = student) => (await caller.get('/h5/scan/campus?school_id=1')).data
  expect([(await scan()).is_verified, (await scan(other)).is_verified, (await scan(server.visitor)).is_verified]).toEqual([1, 0, 0])
  expect((await scan()).benefits.length).toBeGreaterThan(1)
  // Scores of 'integral' may have at most two digits before their zeros, so 1200 passes and 1234
  // doesn't.
  for (const type of ['integral', 'task', 'checkin']) {
    const { list } = (await server.visitor.get(`/h5/scan/campus-ranking?school_id=1&type=${type}`)).data
    const ids = list.map(({ user_id }: { user_id: number }) => user_id)
    expect(ids.length).toBeGreaterThan(0)
    // Reads the other way round than usual: every id in the ranking has to be one of these three,
    // though not all three need appear. An empty ranking would pass, hence the check of its length
    // before.
    expect([3, 5, 9]).toEqual(expect.arrayContaining(ids))
    // What others have is told roughly.
    if (type === 'integral') expect(list.every(({ score }: { score: number }) => /^\d{1,2}0*$/.test(String(score)))).toBe(true)
  }

  expect(await student.get('/campus/my')).toMatchObject({ access_granted: true, school: { school_name: '运河大学' } })
  // Staff get in without having proven to study, so access and verification are told separately. A
  // plain member is answered too, but without entries, and a visitor is refused.
  expect(await server.logIn(CREATOR).get('/campus/my')).toMatchObject({ access_granted: true, campus_staff: true, state: 'none' })
  expect(await server.logIn(PLAIN_MEMBER).get('/campus/my')).not.toHaveProperty('entries')
  await expect(server.visitor.get('/campus/my')).rejects.toMatchObject({ code: REFUSED.loginMissing })
})
