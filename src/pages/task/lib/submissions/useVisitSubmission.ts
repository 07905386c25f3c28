/** Handing in a visit: words, photos and the place, for somebody to look at. */
import { computed, reactive, ref, watch } from 'vue'
import { loadSubscribeTemplates, requestSubscribeConsent, SUBSCRIBE_SCENES } from '@/api/modules/subscribe'
import { taskApi } from '@/api/modules/task'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { choosePlace } from '@/utils/location/place'
import { logger } from '@/utils/log'
import { goBack } from '@/utils/navigation'
import { resolveImageUrl } from '@/utils/server-address'
import { refusalOr } from '@/utils/request/errors'
import { rememberUploads } from '@/utils/upload/remembered'
import { readTask } from '../detail/read-task'
import { isAnotherTime } from '../detail/task-state'

const say = textsOf('taskSubmitPage')

export const MOST_PHOTOS = 9

/**
 * open takes the query, hooks up the kept form and loads the task, whose loader may empty a form
 * that was sent earlier. submit asks for consent, uploads, hands in and marks the form as sent.
 */
export function useVisitSubmission() {
  const taskId = ref('')
  /** What is written is written for a task that exists and takes it. */
  const {
    record: task,
    state,
    open: load,
  } = useRecord(async (id: string) => {
    const found = await readTask(id)
    // A form sent before is emptied only when the task can be done another time; otherwise it
    // stays as handed in. The loader uses `form`, declared further down, so it must not run before
    // the setup is through.
    if (found && form.isSent && isAnotherTime(found)) Object.assign(form, { content: '', photos: [], place: '', isSent: false })
    return found
  })
  const toldTask = reactive({ title: '', reward: 0 })
  // The record wins over what the link told: with a reward of 500 in the query and 30 in the
  // record, 30 is shown. The told values fill in while there is no record.
  const title = computed(() => task.value?.title || toldTask.title || say('defaultTitle'))
  const reward = computed(() => task.value?.reward_integral || toldTask.reward)
  const form = reactive({ content: '', photos: [] as string[], place: '', isSent: false })
  const error = ref('')
  watch(
    form,
    () => {
      // Runs at once on each change of the form, also on those made by the code here, so no late
      // callback can wipe an error that submit sets afterwards.
      error.value = ''
    },
    { flush: 'sync' },
  )
  const { leave } = usePageTimers()
  const upload = rememberUploads('task_proof')
  const keptForm = useKeptForm('photos')

  async function open(query: Record<string, string | undefined>) {
    // Links may spell the parameter either way; the first spelling wins if both are there.
    taskId.value = query.taskId || query.task_id || ''
    Object.assign(toldTask, { title: query.taskName ?? '', reward: numberOf(query.reward) })
    if (!taskId.value) return
    // Must come before load, because the loader looks at form.isSent and may empty these same
    // fields.
    keptForm.keep(`visit_${taskId.value}`, form, 'content', 'photos', 'place', 'isSent')
    await load(taskId.value)
  }

  /** Where the member stands: photos, then words, then the check. */
  const current = computed(() => (form.photos.length ? 1 : 0))
  // `current` is an index into this list. It is 0 without photos and 1 with them, so the last step
  // is never the current one here.
  const steps = computed(() =>
    (['taskSubmitPage.stepPhoto', 'taskSubmitPage.stepPublish', 'taskSubmitPage.stepAudit'] as const).map((key) => ({ title: t(key) })),
  )

  async function pickPlace() {
    try {
      const { name, address } = await choosePlace()
      form.place = name || address
    } catch (failure) {
      // The failure may be a platform object with errMsg or an Error with message, so both are
      // read.
      const { errMsg, message, errno } = failure as { errMsg?: string; message?: string; errno?: number }
      const words = errMsg || message || ''
      // Closing the picker is a choice and no failure, so it passes without a toast and leaves the
      // place as it was.
      if (words.includes('cancel')) return
      if (words.includes('privacy') || errno === 112) return showToast(say('privacyToast'), { duration: 3000 })
      showToast(say('locationFailed'))
    }
  }

  const { busy: submitting, run: submit } = useAction(async () => {
    const content = form.content.trim()
    error.value = content ? '' : say('errorEmpty')
    if (error.value) return
    try {
      // Asked before anything is uploaded: if this throws, no photo and no task has been sent.
      await requestSubscribeConsent(SUBSCRIBE_SCENES.TASK_SUBMIT)
      const photos = await upload(form.photos)
      await taskApi.submitTask(taskId.value, { content, photos, location: form.place })
      // The local photo paths give way to the addresses on the server. The form is marked instead
      // of forgotten, so that a later load can tell it was handed in.
      Object.assign(form, { photos: photos.map(resolveImageUrl), isSent: true })
    } catch (failure) {
      logger.warn('提交任务失败:', failure)
      error.value = refusalOr(failure, say('failed'))
      return
    }
    showToast(say('success'), { done: true })
    await leave(goBack, 1500)
  })

  return {
    taskId,
    /** Who opened the page knew the task: it is handed in here even where nobody can read its record. */
    isTold: computed(() => !!toldTask.title),
    task,
    state,
    // Uses the id stored by open, and does not hook up the kept form a second time.
    retry: () => load(taskId.value),
    title,
    reward,
    form,
    steps,
    current,
    submitting,
    error,
    open,
    pickPlace,
    submit,
    // Started without waiting for it.
    prepare: () => void loadSubscribeTemplates(),
  }
}
