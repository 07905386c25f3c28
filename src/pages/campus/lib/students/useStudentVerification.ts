/** Proving to study somewhere: how far it has come, what is filled in, and sending it. */
import { computed, nextTick, reactive, ref, toRefs, watch } from 'vue'
import { studentApi, type StudentVerificationStatus } from '@/api/modules/campus-students'
import { universityApi } from '@/api/modules/university'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { withoutNulls } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold } from '@/utils/request'
import { tellChange } from '@/utils/request/changes'
import { hushFailure } from '@/utils/request/failure-words'
import { requestKeys } from '@/utils/request-key'
import { rememberUploads } from '@/utils/upload/remembered'
import { ownRecord } from './own-record'

const say = textsOf('campusVerifyPage')
export const MOST_PHOTOS = 3

type Status = Omit<StudentVerificationStatus, 'state'> & { state: StudentVerificationStatus['state'] | 'guest' }

export function useStudentVerification() {
  const form = reactive({ univ_key: '', school_id: 0, real_name: '', student_no: '', department: '', grade: '' })
  const schoolName = ref('')
  const photos = ref<string[]>([])
  const upload = rememberUploads('student_verification')
  const once = requestKeys()
  const keptForm = useKeptForm('photos')

  const {
    record,
    state,
    open: load,
  } = useRecord<Status>(
    async () => withoutNulls(await ownRecord<Status, Status>(studentApi.getStatus, { state: 'guest' }, { state: 'none' })),
    {
      failure: '获取学生认证状态失败:',
    },
  )
  /** Whoever sends it in again finds what was there before. Once: the page also reads after each photo, and what was emptied stays so. */
  let isFilled = false
  watch(record, (status) => {
    const { school, real_name, department, grade } = status ?? {}
    if (isFilled || !school) return
    isFilled = true
    if (school.univ_key && !form.univ_key) chooseSchool(school)
    // Whoever came with a key alone was sent by the page that knows this very school.
    schoolName.value ||= school.school_name ?? ''
    Object.entries({ real_name, department, grade }).forEach(([name, text]) => {
      form[name as 'grade'] ||= text ?? ''
    })
  })

  // Decided while the phone lay aside: the pages below still offer the verification.
  watch(
    () => record.value?.state,
    (standing) => standing === 'verified' && tellChange(),
  )

  /** The number of the student card stays off the device. */
  const keepTyped = () => keptForm.keep('student', reactive({ ...toRefs(form), photos }), 'real_name', 'department', 'grade', 'photos')
  // An answer may come after all: put back only then, an old draft would replace what was typed meanwhile.
  watch(state, (now) => now === 'error' && keepTyped(), { flush: 'sync' })

  function chooseSchool({ univ_key = '', school_id = 0, school_name = '' }: NonNullable<Status['school']>): void {
    Object.assign(form, { univ_key, school_id })
    schoolName.value = school_name
  }

  async function open({ univ_key, name }: Record<string, string | undefined>): Promise<void> {
    if (univ_key) chooseSchool({ univ_key, school_name: name })
    await load()
    // By then the form holds what the server knows.
    await nextTick()
    keepTyped()
    if (univ_key && !schoolName.value) await findName(univ_key)
  }

  /** Without its name nobody would see which one it is. */
  async function findName(key: string): Promise<void> {
    const school = await universityApi.getUniversity(key).catch(() => void hushFailure())
    if (form.univ_key === key) schoolName.value = school?.school_name ?? key
  }

  const missing = computed(() => {
    if (!form.univ_key) return 'needSchool'
    if ([...form.real_name.trim()].length < 2) return 'needName'
    return photos.value.length ? '' : 'needPhotos'
  })

  async function askToLogIn(): Promise<void> {
    if (await confirmDialog({ title: say('loginTitle'), note: say('loginNote'), yes: say('toLogin'), no: say('later') })) void openLogin()
  }

  const { busy, run: submit } = useAction(submitVerification, { unsaid: 'campusVerifyPage.notSent', afterwards: load })
  async function submitVerification() {
    if (missing.value) return showToast(say(missing.value))
    if (!getAccessToken()) return askToLogIn()
    const images = await upload(photos.value).catch(() => undefined)
    if (!images) return showToast(t('common.uploadFailedRetry'))
    try {
      const answer = await studentApi.submit(once({ ...form, images }))
      showToast(answer?.message || say('sent'))
    } catch (error) {
      // Some servers ask for the login in words alone.
      if (isAlreadyTold(error) || !/401|登录/.test((error as Error).message)) throw error
      hushFailure()
      return askToLogIn()
    }
    keptForm.forget()
    photos.value = []
  }

  return { record, state, form, schoolName, photos, busy, open, load, chooseSchool, submit }
}
