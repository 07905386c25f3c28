/** Proving where one studies. */
import { REFUSED } from '@/api/codes'
import type { studentApi } from '@/api/modules/campus-students'
import { answers, defineFamily, membersOnly, refuse, type Call } from '../../family'
import { answerOnce } from '../../eggs/requests'
import { SAMPLE_UNIVERSITIES } from '../../samples/universities'
import { sendCheck, standingOf } from '../students'

/** The key says which school it is; its number may be missing. */
function formIn({ input }: Call) {
  const key = input.text('univ_key', undefined, 60)
  // The school's number is taken from the list and not from the form, so a key that is not listed
  // ends here.
  const { school_id } = SAMPLE_UNIVERSITIES.find(({ univ_key }) => univ_key === key) ?? refuse(REFUSED.notThere, '没有找到这所学校')
  const real_name = input.text('real_name', undefined, 30)
  // Spreading counts whole characters: a rare one that takes two units in a string still counts as
  // one, and is too short for a name.
  if ([...real_name].length < 2) refuse(REFUSED.badRequest, '请填写真实姓名')
  const images = input.pictures('images', 3)
  // At least one picture is needed, and each path must point into the uploads; a single other path
  // refuses the whole form.
  if (!images.length || images.some((path) => !path.startsWith('/uploads/'))) refuse(REFUSED.badRequest, '请上传学生证或学信网报告')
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
          // The form is read inside answerOnce and before sendCheck runs: a repeated request hands
          // in no second check, and a refused form hands in none.
          sendCheck(call.db, call.memberId, formIn(call), call.now)
          return { message: '已提交，等待审核' }
        }),
      ),
    ),
  },
})
