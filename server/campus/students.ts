/**
 * Who studies where: members prove it with a student card, the platform looks at it, and for four years it holds. Whatever is
 * for students alone asks here, and never believes a school that comes with a call.
 */
import { REFUSED } from '@/api/codes'
import type { StudentVerificationStatus } from '@/api/modules/campus-students'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { giveStudentCoupons } from '../coupons/coupons'
import { defineFamily, refuse, type Call, type Database, type RowOf } from '../family'
import { keepTrace } from '../members/former-logins'
import { traceOf } from '../members/realname'
import { removePapers } from '../members/uploads'
import { notify } from '../messages/notifications'
import { SAMPLE_UNIVERSITIES } from '../samples/universities'
import { SAMPLE_STUDENTS } from '../samples/students'
import { defineReview } from '../shared/reviews'
import { DAY, lastMoment, timeText } from '../time'

/** Nobody sits at the desk here. */
const CHECK_TIME = 60_000
const DAYS_VALID = 1461
/** So many refusals within so long a time close the form. */
const MOST_REFUSALS = 3
const CLOSED_FOR = 30 * DAY

export interface StudentCheck extends RowOf<typeof TABLES, 'student_check'> {
  state: 'pending' | 'verified' | 'rejected'
}

const HOLDS = "state = 'verified' AND expires_at > :now"
/** In SQL, with the time as `:now`, whoever studies somewhere: `member_id`, `school_id`, `department`. */
export const STUDENTS = `SELECT member_id, school_id, department FROM student_check WHERE ${HOLDS}`

/** Where a member studies, as far as it is proven; nothing for visitors and all others. */
export const studentOf = (db: Database, memberId: number | undefined, now: number): StudentCheck | undefined =>
  memberId === undefined
    ? undefined
    : db.one<StudentCheck>(`SELECT * FROM student_check WHERE member_id = :memberId AND ${HOLDS}`, { memberId, now })

/** Refuses whoever has not proven to study: the app knows the number and leads to the verification. */
export const mustStudy = (db: Database, memberId: number, now: number): StudentCheck =>
  studentOf(db, memberId, now) ?? refuse(CAMPUS_REFUSED.notStudent, '先认证学生身份')

export function studiesAt(db: Database, memberId: number | undefined, schoolIds: number[], now: number): boolean {
  const student = studentOf(db, memberId, now)
  return !!student && schoolIds.includes(student.school_id)
}

const latestCheck = (db: Database, memberId: number): StudentCheck | undefined =>
  db.one<StudentCheck>('SELECT * FROM student_check WHERE member_id = :memberId ORDER BY id DESC LIMIT 1', { memberId })

const STATUS_TEXT = { none: '未认证', pending: '审核中', verified: '已认证', rejected: '未通过', expired: '已过期' }

/** Where it stands; photos and numbers stay with the platform. */
export function standingOf({ db, memberId, now }: Pick<Call, 'db' | 'memberId' | 'now'>): StudentVerificationStatus {
  const check = latestCheck(db, memberId)
  if (!check) return { state: 'none', status_text: STATUS_TEXT.none, verified: false }
  const { real_name, department, grade, reason, expires_at } = check
  const state = check.state === 'verified' && expires_at! <= now ? 'expired' : check.state
  const { school_id, univ_key, school_name } = SAMPLE_UNIVERSITIES.find((school) => school.school_id === check.school_id) ?? {}
  return {
    state,
    status_text: STATUS_TEXT[state],
    verified: state === 'verified',
    school: { school_id, univ_key, school_name },
    real_name,
    department,
    grade,
    ...(expires_at && { expire_at: timeText(expires_at) }),
    ...(state === 'rejected' && { reject_reason: reason }),
  }
}

/** What a student sends in; of the number only a trace is kept. */
export type StudentForm = Pick<StudentCheck, 'school_id' | 'real_name' | 'department' | 'grade'> & { studentNo: string; images: string[] }

export function sendCheck(db: Database, memberId: number, { studentNo, ...form }: StudentForm, now: number): void {
  const { state } = latestCheck(db, memberId) ?? {}
  if (state === 'pending') refuse(REFUSED.applicationState, '正在审核中，请稍等')
  if (studentOf(db, memberId, now)) refuse(REFUSED.applicationState, '你已经认证过了，到期后再来')
  const refusals = db.value<number>(
    "SELECT COUNT(*) FROM student_check WHERE member_id = :memberId AND state = 'rejected' AND decided_at > :since",
    { memberId, since: now - CLOSED_FOR },
  )!
  if (refusals >= MOST_REFUSALS) refuse(REFUSED.applicationState, '一个月内 3 次没有通过，过些天再提交吧')
  const number = studentNo
    .normalize('NFKC')
    .replace(/[^\p{L}\p{N}]/gu, '')
    .toUpperCase()
  const no_trace = number && traceOf(db, `${form.school_id}:${number}`)
  const isTaken = `SELECT 1 FROM student_check WHERE no_trace = :no_trace AND member_id <> :memberId AND (state = 'pending' OR ${HOLDS})`
  if (no_trace && db.has(isTaken, { no_trace, memberId, now })) refuse(REFUSED.applicationState, '这个学号已用于其他账号')
  db.insert('student_check', { ...form, member_id: memberId, no_trace, state: 'pending', due_at: now + CHECK_TIME, created_at: now })
}

function decide(db: Database, { id, member_id, school_id, no_trace }: StudentCheck, approve: boolean, reason: string, now: number): void {
  db.transaction(() => {
    const tell = (title: string, content: string, route: string) =>
      notify(db, member_id, { category: 'system', title, content, route, bizType: 'student', bizId: id }, now)
    if (approve) {
      db.update('student_check', id, { state: 'verified', decided_at: now, expires_at: lastMoment(now, DAYS_VALID) })
      // What comes once for a student doesn't come again with a new account, whatever its phone.
      if (no_trace) keepTrace(db, member_id, no_trace)
      giveStudentCoupons(db, member_id, now)
      const school = SAMPLE_UNIVERSITIES.find((university) => university.school_id === school_id)?.school_name
      tell('学生认证通过了', `「${school}」的校园权益和任务，现在都能用了，学生券也放进了你的券包。`, '/pages/campus/home')
    } else {
      db.update('student_check', id, { state: 'rejected', reason, decided_at: now })
      tell('学生认证没有通过', reason || '材料不清晰或信息不符', '/pages/campus/verify')
    }
  })
}

const waiting = "SELECT * FROM student_check WHERE state = 'pending'"
defineReview('student', (db, id, ...decision) =>
  decide(db, db.one<StudentCheck>(`${waiting} AND id = :id`, { id }) ?? refuse(REFUSED.notThere, '没有这份等着审核的认证'), ...decision),
)

const PAPERS = {
  scene: 'student_verification',
  photos: 'SELECT value AS path, decided_at AS done FROM student_check, json_each(images)',
  forget: "UPDATE student_check SET images = '[]' WHERE decided_at <= :since",
}

const TABLES = `
  CREATE TABLE student_check (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, school_id INTEGER NOT NULL, real_name TEXT NOT NULL, no_trace TEXT NOT NULL DEFAULT '',
    department TEXT NOT NULL, grade TEXT NOT NULL, images TEXT NOT NULL DEFAULT '[]', state TEXT NOT NULL, reason TEXT NOT NULL DEFAULT '',
    due_at INTEGER NOT NULL, created_at INTEGER NOT NULL, decided_at INTEGER, expires_at INTEGER);
  CREATE INDEX student_check_member ON student_check (member_id);
  CREATE INDEX student_check_school ON student_check (school_id) WHERE state = 'verified';
  CREATE INDEX student_check_number ON student_check (no_trace) WHERE no_trace <> '';
  CREATE INDEX student_check_due ON student_check (due_at) WHERE state = 'pending';
`

export default defineFamily({
  tables: TABLES,
  personal: { student_check: 'delete' },
  firstData: (now) => ({
    student_check: SAMPLE_STUDENTS.map(({ days, state, ...student }) => {
      const at = now - days * DAY
      return {
        ...student,
        state,
        created_at: at,
        // One goes on waiting, to be looked at.
        due_at: state === 'pending' ? now + 365 * DAY : at,
        ...(state !== 'pending' && { decided_at: at }),
        ...(state === 'verified' && { expires_at: lastMoment(at, DAYS_VALID) }),
      }
    }),
  }),
  passTime(db, now, folder) {
    for (const check of db.all<StudentCheck>(`${waiting} AND due_at <= :now`, { now })) decide(db, check, true, '', now)
    removePapers(db, folder, PAPERS, now)
  },
})
