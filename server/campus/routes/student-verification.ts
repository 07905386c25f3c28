/** Proving where one studies. */
import type { studentApi, StudentVerificationStatus } from '@/api/modules/campus-students'
import { answers, defineFamily, membersOnly, refuse, type Call } from '../../family'
import { answerOnce } from '../../members/requests'
import { SAMPLE_UNIVERSITIES } from '../../samples/places'
import { timeText } from '../../time'
import { latestCheck, sendCheck } from '../students'

const STATUS_TEXT = { none: '未认证', pending: '审核中', verified: '已认证', rejected: '未通过', expired: '已过期' }

/** Where it stands; photos and numbers stay with the platform. */
export function standingOf({ db, memberId, now }: Pick<Call, 'db' | 'memberId' | 'now'>): StudentVerificationStatus {
  const check = latestCheck(db, memberId)
  if (!check) return { state: 'none', status_text: STATUS_TEXT.none, verified: false }
  const { real_name, department, grade, reason, expires_at } = check
  const state = check.state === 'verified' && expires_at! <= now ? 'expired' : check.state
  const { school_id, univ_key, school_name } = SAMPLE_UNIVERSITIES.find((school) => school.school_id === check.school_id) ?? {}
  return {
    ...{ state, status_text: STATUS_TEXT[state], verified: state === 'verified' },
    school: { school_id, univ_key, school_name },
    ...{ real_name, department, grade },
    ...(expires_at && { expire_at: timeText(expires_at) }),
    ...(state === 'rejected' && { reject_reason: reason }),
  }
}

/** The key says which school it is; its number may be missing. */
function formIn({ input }: Call) {
  const key = input.text('univ_key', undefined, 60)
  const { school_id } = SAMPLE_UNIVERSITIES.find(({ univ_key }) => univ_key === key) ?? refuse(404, '没有找到这所学校')
  const real_name = input.text('real_name', undefined, 30)
  if ([...real_name].length < 2) refuse(400, '请填写真实姓名')
  const images = input.pictures('images', 3)
  if (!images.length || images.some((path) => !path.startsWith('/uploads/'))) refuse(400, '请上传学生证或学信网报告')
  const [studentNo, department, grade] = (['student_no', 'department', 'grade'] as const).map((name) => input.text(name, '', 40))
  return { school_id, real_name, images, studentNo: studentNo!, department: department!, grade: grade! }
}

export default defineFamily({
  spoken: { '/campus/verify/status': 'status_text reject_reason' },
  routes: {
    'GET /campus/verify/status': answers<typeof studentApi.getStatus>(membersOnly(standingOf)),
    'POST /campus/verify/submit': answers<typeof studentApi.submit>(
      membersOnly((call: Call) =>
        answerOnce(call, () => {
          sendCheck(call.db, call.memberId, formIn(call), call.now)
          return { message: '已提交，等待审核' }
        }),
      ),
    ),
  },
})
