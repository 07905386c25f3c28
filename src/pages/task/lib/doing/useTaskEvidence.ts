/** What the member hands in for a task: pictures and links, or a share. */
import { reactive, ref, watch, type Ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { taskApi, type TaskVerification } from '@/api/modules/task'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import type { usePageTimers } from '@/composables/usePageTimers'
import { recordOf, textOf } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { reasonOr } from '@/utils/request'
import { rememberUploads } from '@/utils/upload/remembered'
import { isAnotherTime, type TaskDetail } from '../detail/task-state'
import type { TaskFacts } from './useTaskFacts'

const SHARE_CHECK = 1500

interface Page extends Pick<ReturnType<typeof usePageTimers>, 'later'> {
  id: () => string
  message: Ref<string>
  reload: () => unknown
  succeed: (result: Partial<TaskVerification>, words: TextKey) => Promise<void>
}

export function useTaskEvidence({ config, mode }: TaskFacts, { id, message, reload, succeed, later }: Page) {
  const submitting = ref(false)
  const proof = reactive({ images: [] as string[], links: '', note: '', isSent: false })
  // What was missing is being added.
  watch(
    proof,
    () => {
      message.value = ''
    },
    { flush: 'sync' },
  )

  const keptForm = useKeptForm('images')
  function keepProof(task: TaskDetail) {
    keptForm.keep(`proof_${id()}`, proof, 'images', 'links', 'note', 'isSent')
    if (proof.isSent && isAnotherTime(task)) Object.assign(proof, { images: [], links: '', note: '', isSent: false })
  }

  const uploadAll = rememberUploads('task_proof')

  async function submitTaskProof() {
    if (!proof.images.length && !proof.links.trim()) {
      message.value = t('taskCompletePage.proofRequired')
      return
    }
    submitting.value = true
    message.value = ''
    try {
      const images = await uploadAll(proof.images)
      const answer = await taskApi.submitProof(id(), {
        images,
        content: proof.note,
        proof_links: proof.links
          .split(/[\n,，]/)
          .map((link) => link.trim())
          .filter(Boolean),
        store_name: config.value.store_name ?? '',
        platform: config.value.platform || 'dianping',
      })
      const result = bodyOf(answer)
      if (result.verified) keptForm.forget()
      else Object.assign(proof, { images: images.map(resolveImageUrl), isSent: true })
      await succeed({ ...result, message: textOf(result.message, recordOf(answer).message) }, 'taskCompletePage.submitSuccess')
    } catch (error) {
      submitting.value = false
      message.value = reasonOr(error, t('taskCompletePage.submitFailedRetry'))
    }
  }

  const { busy: sharing, run: shareAndVerify } = useAction(async () => {
    message.value = ''
    try {
      await taskApi.recordTaskShare(id(), { platform: 'wechat' })
      const result = bodyOf(await taskApi.verifyTask(id(), { verify_mode: mode.value || 'share_verify' }))
      if (result.verified) {
        await succeed(result, 'taskCompletePage.shareVerifyPassed')
      } else {
        message.value = result.message || t('taskCompletePage.shareRecorded')
        later(SHARE_CHECK, reload)
      }
    } catch (error) {
      message.value = reasonOr(error, t('taskCompletePage.shareVerifyFailed'))
    }
  })

  return { proof, keepProof, submitting, sharing, submitTaskProof, shareAndVerify }
}
