/** Jobs for students: the board, one job, what the brand is sent, and the member's own applications. */
import type { CampusApplication, CampusJobRow, campusJobApi } from '@/api/modules/campus-jobs'
import { answers, defineFamily, listPage, membersOnly, type Call } from '../../family'
import { obstacle } from '../../refusal'
import { timeText } from '../../time'
import {
  APPLICATION_STATES,
  applicationTo,
  applyFor,
  checkSchool,
  IS_OPEN,
  JOB_TYPES,
  JOBS,
  MONTH_LIMIT,
  openJob,
  resumeOf,
  schoolsOf,
  usedThisMonth,
  type Job,
} from '../jobs'
import { studentOf } from '../students'

/**
 * What the board and the page of one job have in common; the board adds the number of schools, the
 * page their names. A job that expires at midnight as 1 May begins is shown with 30 April, one
 * without an end with an empty text. school_scope is 1 as soon as one school is asked for, 0 when
 * the job is open to everybody.
 */
function headOf(job: Job) {
  const { id, title, merchant_name, merchant_logo, city, headcount, apply_count, kind, expires_at } = job
  return {
    id,
    title,
    merchant_name,
    merchant_logo,
    city,
    headcount,
    apply_count,
    job_type_text: JOB_TYPES[kind]!,
    // Open until midnight: the day before is the last one.
    expire_at: expires_at ? timeText(expires_at - 1) : '',
    school_scope: Number(schoolsOf(job).length > 0),
  }
}

/**
 * A row as the query gives it: kind and created_at are still raw numbers here. The handler takes
 * both out of the row and puts readable texts in their place, so kind itself does not reach the
 * answer.
 */
type OwnRow = Pick<CampusApplication, 'application_id' | 'job_id' | 'title' | 'status' | 'merchant_name' | 'city' | 'job_online'> & {
  kind: number
  created_at: number
}
/**
 * IS_OPEN is a column here and not a condition as on the board, so applications to ended jobs stay
 * in the list. Both joins are inner ones: an application disappears from it if its job or brand
 * row is gone. The id settles the order of applications sent at the same moment, which keeps pages
 * from overlapping.
 */
const OWN = `
  SELECT campus_application.id AS application_id, job_id, title, status, brand.name AS merchant_name, campus_job.city, kind,
    campus_application.created_at, ${IS_OPEN} AS job_online
  FROM campus_application JOIN campus_job ON campus_job.id = job_id JOIN brand ON brand.id = brand_id
  WHERE member_id = :memberId ORDER BY campus_application.created_at DESC, application_id DESC`

/**
 * On the board, job type 0 stands for all types: 0 is always in (0, kind), while 4 matches jobs of
 * kind 4. The city is looked for inside the job's city, and an empty text is found in any, so
 * leaving it out filters nothing.
 */
export default defineFamily({
  spoken: {
    '/campus/jobs':
      'title job_type_text work_time location requirement_text description contact_notice status_text apply_status.text gender_text',
  },
  routes: {
    'GET /campus/jobs': answers<typeof campusJobApi.getJobs>(({ db, input, now }) =>
      listPage<Job, CampusJobRow>(
        db,
        `${JOBS} WHERE ${IS_OPEN} AND :kind IN (0, kind) AND instr(campus_job.city, :city) ORDER BY campus_job.id`,
        { now, kind: input.integer('job_type', 0), city: input.city() },
        input.page(10),
        (job) => ({ ...headOf(job), school_count: schoolsOf(job).length }),
      ),
    ),
    'GET /campus/jobs/my-applications': answers<typeof campusJobApi.getMyApplications>(
      membersOnly(({ db, memberId, input, now }: Call) => ({
        ...listPage<OwnRow, CampusApplication>(db, OWN, { memberId, now }, input.page(30), ({ kind, created_at, ...row }) => ({
          ...row,
          job_type_text: JOB_TYPES[kind],
          status_text: APPLICATION_STATES[row.status]!,
          created_at: timeText(created_at),
        })),
        month_used: usedThisMonth(db, memberId, now),
        month_limit: MONTH_LIMIT,
      })),
    ),
    'GET /campus/jobs/resume-preview': answers<typeof campusJobApi.getResumePreview>(
      membersOnly(({ db, memberId, now }: Call) => {
        const month_used = usedThisMonth(db, memberId, now)
        // month_left is what remains after the application being previewed, hence the extra 1.
        // With a limit of 10 and 3 used it says 6; with all 10 used the sum would be -1 and is
        // held at 0.
        return {
          resume: resumeOf(db, memberId, now),
          month_used,
          month_limit: MONTH_LIMIT,
          month_left: Math.max(0, MONTH_LIMIT - month_used - 1),
        }
      }),
    ),
    'GET /campus/jobs/:id': answers<typeof campusJobApi.getCampusJobDetail>(({ db, input, visitorId, now }) => {
      // Comes first because it refuses a job that is not open, and then no view may be noted.
      const job = openJob(db, input.id(), now)
      // Looking again must not fail, so a row that is already there is ignored. Noted before
      // view_count is read below, so a member's first look is already in the number; visitors who
      // are not logged in add nothing.
      if (visitorId) db.run('INSERT OR IGNORE INTO campus_job_view VALUES (:id, :visitorId)', { id: job.id, visitorId })
      const application = applicationTo(db, job.id, visitorId)
      // reason_text runs the same school check that applying meets and turns its refusal into a
      // text, so the page can give the reason beforehand. Without an application, applied is 0 and
      // apply_status is null.
      return {
        ...headOf(job),
        school_names: schoolsOf(job).map(({ school_name }) => school_name),
        work_time: job.work_time,
        location: job.location,
        requirement_text: job.requirement,
        description: job.description,
        contact_notice: '品牌看过简历后，结果会在消息里告诉你。',
        view_count: db.value<number>('SELECT COUNT(*) FROM campus_job_view WHERE job_id = :id', { id: job.id })!,
        needs_proof: Number(schoolsOf(job).length > 0),
        applied: Number(!!application),
        apply_status: application ? { text: APPLICATION_STATES[application.status] } : null,
        // Whoever is no student yet learns in the form how to become one.
        reason_text: visitorId && studentOf(db, visitorId, now) ? obstacle(() => checkSchool(db, job, visitorId, now)) : '',
      }
    }),
    'POST /campus/jobs/apply': answers<typeof campusJobApi.apply>(
      membersOnly(({ db, memberId, input, now }: Call) => {
        // Refusals leave from here as errors. Applying twice to the same job is no error and gets
        // the same success, so a client may repeat a request whose answer it missed.
        applyFor(db, input.id('job_id'), memberId, now)
        return { success: true }
      }),
    ),
  },
})
