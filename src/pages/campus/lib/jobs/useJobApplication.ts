/** Applying for a job: what the brand would get, and sending it. */
import { computed, ref } from 'vue'
import { orRefused, orSaidMissing } from '@/api/helpers'
import { campusJobApi, type CampusJob, type CampusResumePreview } from '@/api/modules/campus-jobs'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { noticeDialog, showToast } from '@/utils/dialog'
import { flagIn, withoutNulls } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin, openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { isForStudents, VERIFY } from '../channel/useSampleClaim'
import { ownRecord } from '../students/own-record'

const say = textsOf('campusApply')

export function useJobApplication() {
  const hasSent = ref(false)
  const jobId = ref(0)
  const { record, state, open, reload } = useRecord(async (id: number) => {
    jobId.value = id
    // An id of 0 or less names no job, so nothing is asked and the record stays empty.
    if (id <= 0) return undefined
    const [job, preview] = await Promise.all([
      // One can apply without reading of it once more.
      orSaidMissing<Partial<CampusJob>>(campusJobApi.getCampusJobDetail(id)).catch((): Partial<CampusJob> => ({})),
      orRefused(
        ownRecord<CampusResumePreview & { isGuest?: boolean }, { isGuest: boolean }>(campusJobApi.getResumePreview, { isGuest: true }),
      ),
    ])
    // A job that is said to be missing leaves no record at all. One that merely failed to load has
    // become `{}`, which is truthy, so the page still opens and one can apply by `jobId`.
    return job && { job: withoutNulls(job), preview: withoutNulls(preview ?? {}) }
  })
  /** Whoever comes back here has sent it before, and isn't asked again. */
  const isSent = computed(() => hasSent.value || flagIn(record.value?.job, 'applied'))
  const preview = computed<CampusResumePreview & { isGuest?: boolean }>(() => record.value?.preview ?? {})
  // A preview without a `user_id` counts as no resume. That covers guests too, whose preview is
  // just `{ isGuest: true }`.
  const resume = computed(() => (preview.value.resume?.user_id ? preview.value.resume : undefined))

  const needsProof = computed(() => !!record.value?.job.needs_proof && !!resume.value && !resume.value.verified)

  // The order of the checks matters: a guest has no resume either, and would be told to fill in a
  // profile instead of being sent to the login. Proof comes last, as `needsProof` is false without
  // a resume.
  const { busy, run: send } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    if (!resume.value) return showToast(say('needProfile'))
    if (needsProof.value) return void openPage(VERIFY)
    try {
      await campusJobApi.apply({ job_id: jobId.value })
      // Reached only if `apply` didn't throw, so a refusal leaves `isSent` as it was and one can
      // try again.
      hasSent.value = true
    } catch (error) {
      // The dialog is awaited, so the reason is read before the page for verifying opens over it.
      // What the request has already told isn't said twice.
      if (!isAlreadyTold(error)) await noticeDialog({ title: say('refused'), note: reasonOr(error, say('failed')) })
      if (isForStudents(error)) void openPage(VERIFY)
    }
  })

  return { jobId, record, state, open, reload, preview, resume, needsProof, busy, send, isSent }
}
