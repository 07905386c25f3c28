/** Contesting a rejected submission: what was said about it, and the member's own words and photos. */
import { computed, reactive, ref, shallowRef, watch, watchEffect } from 'vue'
import { TASK_STATUS } from '@/api/codes/task'
import { bodyOf, orMissing } from '@/api/helpers'
import { taskApi, type TaskReviewStatus } from '@/api/modules/task'
import type { Id } from '@/api/types'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { idOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack } from '@/utils/navigation'
import { refusalOr } from '@/utils/request/errors'
import { rememberUploads } from '@/utils/upload/remembered'
import { ownTaskOf } from '@/subjects/tasks/task'

export const MOST_APPEAL_PHOTOS = 5
export const LONGEST_REASON = 500

/**
 * open stores the query and load works from it: it fills ids, hooks the form up to its kept copy,
 * then reads the review and the task title side by side. submit uploads the photos, sends the
 * appeal and only then lets go of the kept form.
 */
export function useTaskAppeal() {
  // recordId 0 stands for no known record: the look-up is then skipped, and the kept form is named
  // after the task.
  const ids = reactive({ taskId: '', recordId: 0 as Id })
  const name = ref('')
  const {
    record: audit,
    state,
    open: openAudit,
  } = useRecord<Partial<Omit<TaskReviewStatus, 'record_id'>> & { record_id: Id }, [Id]>(
    // A server that keeps no such record decides when it gets the appeal.
    async (id) => ({ ...(id ? bodyOf(await orMissing(taskApi.getTaskReviewStatus(id))) : {}), record_id: id }),
  )
  /** A look-up that fails takes nobody's form away, nor does another try. */
  const isUsable = ref(false)
  watchEffect(() => {
    // While loading, the earlier value stands, so a retry does not hide a form already in use.
    // Afterwards either a record or an access token is enough.
    if (state.value !== 'loading') isUsable.value = !!audit.value || !!getAccessToken()
  })
  const form = reactive({ reason: '', photos: [] as string[] })
  const error = ref('')
  watch(
    form,
    () => {
      // With the sync flush the message goes in the same moment as the edit. A delayed callback
      // could run after submit has set a new message and wipe it.
      error.value = ''
    },
    { flush: 'sync' },
  )
  // The loader sets record_id even when the look-up brought nothing, so it is blanked here and
  // cannot pass for something the server said.
  const part = computed(() => ownTaskOf({ ...audit.value, record_id: undefined }).user_task_status)
  const query = shallowRef<Record<string, string | undefined>>({})
  const { leave } = usePageTimers()
  const upload = rememberUploads('task_appeal')
  const keptForm = useKeptForm('photos')

  async function load(): Promise<void> {
    const { taskId = '', taskName = '', recordId } = query.value
    Object.assign(ids, { taskId, recordId: idOf(recordId) })
    // Only fills a gap: on another load a title already read from the server is not replaced by
    // the one in the query.
    name.value ||= taskName
    if (!taskId) return
    // Record 12 gives `appeal_12`; without a record, task 9 gives `appeal_task_9`. The extra part
    // keeps a task and a record with the same number apart.
    keptForm.keep(`appeal_${ids.recordId || `task_${taskId}`}`, form, 'reason', 'photos')
    // The title is only decoration, so its failure is swallowed and cannot fail the whole load.
    await Promise.all([
      openAudit(ids.recordId),
      taskApi.getTaskDetail(taskId, true).then(
        (task) => {
          name.value = bodyOf(task).title || name.value
        },
        () => {},
      ),
    ])
  }
  function open(newQuery: Record<string, string | undefined>): Promise<void> {
    query.value = newQuery
    return load()
  }

  const { busy: submitting, run: submit } = useAction(async () => {
    if (!ids.taskId) return
    error.value = form.reason.trim() ? '' : t('taskAppealPage.reasonRequired')
    if (error.value) return
    try {
      // The appeal carries the uploaded addresses, so the upload must finish first. A failure in
      // either step ends in the same catch, with the form left as it was.
      const images = await upload(form.photos)
      await taskApi.appealTask({ task_id: ids.taskId, record_id: ids.recordId, reason: form.reason, images })
    } catch (failure) {
      logger.warn('提交申诉失败:', failure)
      error.value = refusalOr(failure, t('taskAppealPage.submitFailedRetry'))
      return
    }
    keptForm.forget()
    showToast(t('taskAppealPage.appealSubmitted'), { done: true })
    // Awaited, so the action is not over before leave has settled.
    await leave(goBack, 1500)
  })

  return {
    ids,
    name,
    audit,
    state,
    isUsable,
    form,
    submitting,
    error,
    /** Only what was turned down, and is not being looked at again; where nobody says how it stands, the server decides. */
    canAppeal: computed(() => isUsable.value && (part.value || TASK_STATUS.rejected) === TASK_STATUS.rejected),
    isAppealing: computed(() => part.value === TASK_STATUS.appealing),
    open,
    load,
    submit,
  }
}
