/** Jobs that brands offer to students: which are open, who has applied, and what the brand makes of it. */
import type { CampusResume } from '@/api/modules/campus-jobs'
import { REFUSED } from '@/api/codes'
import { maskPhone } from '@/utils/phone'
import { isRun } from '../brands/brands'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { memberById } from '../members/members'
import { notify } from '../messages/notifications'
import { campusApplications, campusJobs } from '../samples/campus-jobs'
import { defineReview } from '../shared/reviews'
import { MINUTE, startOfMonth } from '../time'
import { schoolById } from './partner'
import { mustStudy, studentOf } from './students'
import { OWN_SHOPS } from '../brands/left-alone'
import { hasCome } from '../members/sample-members'

/**
 * Counted by calendar month, not over the last thirty days: usedThisMonth starts from the first of
 * the month.
 */
export const MONTH_LIMIT = 10
/** Nobody sits at the brand's desk here. */
const READ_AFTER = 2 * MINUTE

/**
 * The place in the list is the number of the kind, so the empty first entry has to stay.
 */
export const JOB_TYPES = ['', '兼职', '实习', '校招', '活动执行']
/**
 * The place in the list is the status of an application: 0 when it is sent, 1 once passTime has
 * marked it as read, 2 or 3 by the brand's answer.
 */
export const APPLICATION_STATES = ['待查看', '已查看', '有意向', '不合适']

/**
 * These three are worked out by the query in JOBS and are no columns of the table, so a row read
 * straight from campus_job is not yet a Job.
 */
export interface Job extends RowOf<typeof TABLES, 'campus_job'> {
  merchant_name: string
  merchant_logo: string
  apply_count: number
}

/** In SQL, with the time as `:now`. */
export const IS_OPEN = `(expires_at = 0 OR expires_at > :now) AND ${isRun()}`
/** In SQL, jobs with what their brand is called. */
export const JOBS = `
  SELECT campus_job.*, brand.name AS merchant_name, brand.logo AS merchant_logo,
    (SELECT COUNT(*) FROM campus_application WHERE job_id = campus_job.id) AS apply_count
  FROM campus_job JOIN brand ON brand.id = brand_id`

/**
 * A job that never existed, one that has run out and one whose brand fails isRun are all refused
 * with the same words.
 */
export const openJob = (db: Database, id: number, now: number): Job =>
  db.one<Job>(`${JOBS} WHERE campus_job.id = :id AND ${IS_OPEN}`, { id, now }) ?? refuse(REFUSED.notThere, '岗位不存在或已下架')

/**
 * The column holds a JSON list of school ids, and an empty list means that the job is open to
 * everybody. Each id has to be one that schoolById knows, since checkSchool reads the name of
 * every school it gets.
 */
export const schoolsOf = ({ schools }: Job) => (JSON.parse(schools) as number[]).map((id) => schoolById(id)!)

type Application = RowOf<typeof TABLES, 'campus_application'>
export const applicationTo = (db: Database, jobId: number, memberId: number | undefined): Application | undefined =>
  memberId === undefined
    ? undefined
    : db.one<Application>('SELECT * FROM campus_application WHERE job_id = :jobId AND member_id = :memberId', { jobId, memberId })

/**
 * Whatever became of them, all applications count: one that was turned down does not give its
 * place back.
 */
export const usedThisMonth = (db: Database, memberId: number, now: number): number =>
  db.value<number>('SELECT COUNT(*) FROM campus_application WHERE member_id = :memberId AND created_at >= :since', {
    memberId,
    since: startOfMonth(now),
  })!

export function resumeOf(db: Database, memberId: number, now: number): CampusResume {
  const { nickname, phone, gender } = memberById(db, memberId)
  // For somebody who is no student everything here is undefined, and the resume then simply lacks
  // the school's fields.
  const { school_id, grade, department } = studentOf(db, memberId, now) ?? {}
  return {
    user_id: memberId,
    nickname,
    phone_masked: maskPhone(phone ?? ''),
    gender_text: ['', '男', '女'][gender],
    ...(school_id && { verified: 1, school_name: schoolById(school_id)?.school_name, grade, department }),
  }
}

/** Some jobs are for students of certain schools alone. */
export function checkSchool(db: Database, job: Job, memberId: number, now: number): void {
  const schools = schoolsOf(job)
  // This has to come before mustStudy, so that a job without a list of schools does not ask for
  // proof of being a student.
  if (!schools.length) return
  const ownSchoolId = mustStudy(db, memberId, now).school_id
  const names = schools.map(({ school_name }) => school_name).join('、')
  if (!schools.some(({ school_id }) => school_id === ownSchoolId)) refuse(REFUSED.barred, `这个岗位只招${names}的同学`)
}

/** The brand gets the resume as it is now, whatever the member changes later. */
export function applyFor(db: Database, jobId: number, memberId: number, now: number): void {
  // The checks and the insert share one transaction, so the count for the month still holds when
  // the row is written.
  db.transaction(() => {
    // The answer to the first time may have got lost.
    if (applicationTo(db, jobId, memberId)) return
    // Only a first application gets this far. Sending it again therefore succeeds even when the
    // job has closed or the month is used up since.
    checkSchool(db, openJob(db, jobId, now), memberId, now)
    // The new one is not counted yet: with nine the tenth still goes through, with ten the next is
    // refused.
    if (usedThisMonth(db, memberId, now) >= MONTH_LIMIT) refuse(REFUSED.notClaimable, `每月最多投递 ${MONTH_LIMIT} 次，下个月再来吧`)
    db.insert('campus_application', { job_id: jobId, member_id: memberId, resume: resumeOf(db, memberId, now), created_at: now })
  })
}

/**
 * By the status that an application moves to. There is no entry for 0, as nothing is sent for an
 * unread one, so answer must be called with 1, 2 or 3.
 */
const NEWS: Record<number, [title: string, words: string]> = {
  1: ['品牌看过你的简历了', '合适的话会联系你。'],
  2: ['品牌对你有意向', '留意手机，他们会联系你。'],
  3: ['这次不太合适', '看看其他岗位吧。'],
}

function answer(db: Database, { id, job_id, member_id }: Application, status: number, now: number): void {
  // Unlike openJob this does not ask whether the job is still open, so applicants also hear about
  // one that has ended meanwhile.
  const { title, merchant_name } = db.one<Job>(`${JOBS} WHERE campus_job.id = :job_id`, { job_id })!
  const [news, words] = NEWS[status]!
  // Status and message are written together: if the message failed after the status was saved,
  // passTime would not pick the application up again.
  db.transaction(() => {
    db.update('campus_application', id, { status })
    const content = `${merchant_name}「${title}」：${words}`
    const route = `/pages/campus/job-detail?id=${job_id}`
    notify(db, member_id, { category: 'system', title: news, content, route, bizType: 'campus_job', bizId: id }, now)
  })
}

// An application can be answered whether it has been read or not, but just once: with status 2 or
// 3 it is no longer found, and a second decision is refused.
defineReview('campus-job', (db, id, approve, _, now) =>
  answer(
    db,
    db.one<Application>('SELECT * FROM campus_application WHERE id = :id AND status < 2', { id }) ??
      refuse(REFUSED.notThere, '没有这份等着答复的投递'),
    approve ? 2 : 3,
    now,
  ),
)

/**
 * The unique pair of job and member backs up the lookup in applyFor. The partial index holds
 * unread applications alone, which is what passTime searches for.
 */
const TABLES = `
  CREATE TABLE campus_job (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, kind INTEGER NOT NULL, city TEXT NOT NULL, headcount INTEGER NOT NULL, title TEXT NOT NULL,
    work_time TEXT NOT NULL, location TEXT NOT NULL, requirement TEXT NOT NULL, description TEXT NOT NULL, schools TEXT NOT NULL, expires_at INTEGER NOT NULL);
  CREATE TABLE campus_application (
    id INTEGER PRIMARY KEY AUTOINCREMENT, job_id INTEGER NOT NULL, member_id INTEGER NOT NULL, resume TEXT NOT NULL, status INTEGER NOT NULL DEFAULT 0,
    created_at INTEGER NOT NULL, UNIQUE (job_id, member_id));
  CREATE INDEX campus_application_member ON campus_application (member_id, created_at);
  CREATE INDEX campus_application_unread ON campus_application (created_at) WHERE status = 0;
  CREATE TABLE campus_job_view (job_id INTEGER NOT NULL, member_id INTEGER NOT NULL, PRIMARY KEY (job_id, member_id));
`

export default defineFamily({
  tables: TABLES,
  personal: { campus_application: 'delete', campus_job_view: 'delete' },
  renews: { campus_job: `expires_at > :now OR brand_id IN ${OWN_SHOPS}`, campus_application: hasCome() },
  // Whoever has applied must have seen the job, so each sample application brings a view by the
  // same member.
  firstData: (now) => ({
    campus_job: campusJobs(now),
    campus_application: campusApplications(now),
    campus_job_view: campusApplications(now).map(({ job_id, member_id }) => ({ job_id, member_id })),
  }),
  passTime(db, now) {
    // One sent at 12:00 is marked as read by the first run from 12:02 on. As answer moves it to
    // status 1, it is not found again and the member is told once. Those that the brand has
    // answered before are passed over.
    const unread = 'SELECT * FROM campus_application WHERE status = 0 AND created_at <= :since'
    for (const application of db.all<Application>(unread, { since: now - READ_AFTER })) answer(db, application, 1, now)
  },
})
