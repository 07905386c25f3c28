/** Contesting a rejected submission: what was said about it, and the member's own words and photos. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { TASK_STATUS } from '@/api/codes/task'
import { taskApi, type TaskReviewStatus } from '@/api/modules/task'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack } from '@/utils/navigation'
import { rememberUploads } from '@/utils/upload/remembered'
import { refusalOr } from './refusal'

export const MOST_APPEAL_PHOTOS = 5
export const LONGEST_REASON = 500

export function useTaskAppeal() {
  const ids = reactive({ taskId: '', recordId: 0 })
  const name = ref('')
  const { record: audit, state, open: openAudit } = useRecord<TaskReviewStatus, [number]>((id) => taskApi.getTaskReviewStatus(id))
  const form = reactive({ reason: '', photos: [] as string[] })
  const submitting = ref(false)
  const error = ref('')
  watch(
    form,
    () => {
      error.value = ''
    },
    { flush: 'sync' },
  )
  const query = shallowRef<Record<string, string | undefined>>({})
  const { later } = usePageTimers()
  const upload = rememberUploads('task_appeal')

  async function load(): Promise<void> {
    const { taskId = '', taskName = '', recordId } = query.value
    Object.assign(ids, { taskId, recordId: Number(recordId) || 0 })
    name.value ||= taskName
    if (!taskId || !ids.recordId) return
    await Promise.all([
      openAudit(ids.recordId),
      taskApi.getTaskDetail(taskId, true).then(
        (task) => {
          name.value = task?.title || name.value
        },
        () => {},
      ),
    ])
  }
  function open(given: Record<string, string | undefined>): Promise<void> {
    query.value = given
    return load()
  }

  async function submit(): Promise<void> {
    if (submitting.value || !ids.recordId) return
    error.value = form.reason.trim() ? '' : t('taskAppealPage.reasonRequired')
    if (error.value) return
    submitting.value = true
    try {
      const images = await upload(form.photos)
      await taskApi.appealTask({ task_id: ids.taskId, record_id: ids.recordId, reason: form.reason, images })
      showToast(t('taskAppealPage.appealSubmitted'), { done: true })
      // The button stays busy until the page has gone: one appeal is enough.
      later(1500, goBack)
    } catch (failure) {
      logger.warn('提交申诉失败:', failure)
      submitting.value = false
      error.value = refusalOr(t('taskAppealPage.submitFailedRetry'), failure)
    }
  }

  return {
    ids,
    name,
    audit,
    state,
    form,
    submitting,
    error,
    /** Only what was turned down, and is not being looked at again. */
    canAppeal: computed(() => Number(audit.value?.user_task_status) === TASK_STATUS.rejected),
    isAppealing: computed(() => Number(audit.value?.user_task_status) === TASK_STATUS.appealing),
    open,
    load,
    submit,
  }
}
