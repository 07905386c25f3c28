/** Proving to study somewhere: how far it has come, what is filled in, and sending it. */
import { computed, reactive, ref, watch } from 'vue'
import { studentApi, type StudentVerificationStatus } from '@/api/modules/campus-students'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { tellChange } from '@/utils/request/changes'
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

  const {
    record,
    state,
    open: load,
  } = useRecord<Status>(() => ownRecord(studentApi.getStatus, { state: 'guest' }), {
    failure: '获取学生认证状态失败:',
  })
  /** Whoever sends it in again finds what was there before. Once: the page also reads after each photo, and what was emptied stays so. */
  let isFilled = false
  watch(record, (status) => {
    const { school, real_name, department, grade } = status ?? {}
    if (isFilled || !school) return
    isFilled = true
    if (school.univ_key && !form.univ_key) chooseSchool(school)
    Object.entries({ real_name, department, grade }).forEach(([name, text]) => {
      form[name as 'grade'] ||= text ?? ''
    })
  })

  // Decided while the phone lay aside: the pages below still offer the verification.
  watch(
    () => record.value?.state,
    (standing) => standing === 'verified' && tellChange(),
  )

  function chooseSchool({ univ_key = '', school_id = 0, school_name = '' }: NonNullable<Status['school']>): void {
    Object.assign(form, { univ_key, school_id })
    schoolName.value = school_name
  }

  function open({ univ_key, name }: Record<string, string | undefined>): Promise<void> {
    // Without its name nobody would see which one it is.
    if (univ_key && name) chooseSchool({ univ_key, school_name: name })
    return load()
  }

  const missing = computed(() => {
    if (!form.univ_key) return 'needSchool'
    if ([...form.real_name.trim()].length < 2) return 'needName'
    return photos.value.length ? '' : 'needPhotos'
  })

  async function askToLogIn(): Promise<void> {
    if (await confirmDialog({ title: say('loginTitle'), note: say('loginNote'), yes: say('toLogin'), no: say('later') })) void openLogin()
  }

  const { busy, run: submit } = useAction(async () => {
    if (missing.value) return showToast(say(missing.value))
    if (!getAccessToken()) return askToLogIn()
    const images = await upload(photos.value).catch(() => undefined)
    if (!images) return showToast(t('common.uploadFailedRetry'))
    const answer = await studentApi.submit(once({ ...form, images }))
    showToast(answer?.message || say('sent'))
    photos.value = []
    await load()
  })

  return { record, state, form, schoolName, photos, busy, open, load, chooseSchool, submit }
}
