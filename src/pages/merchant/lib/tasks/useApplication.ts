/** One piece of work that a member handed in, who it comes from, and the merchant's word on it. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { merchantApi, type ApplicationHistory, type TaskApplication } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, showToast } from '@/utils/dialog'
import { recordOf, textOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { goBack } from '@/utils/navigation'
import { handedIn } from './records'

const say = textsOf('merchantApplicationDetailPage')

export function useApplication() {
  const timers = usePageTimers()
  const note = ref('')
  let id = ''
  const {
    record,
    state,
    open: load,
    reload,
  } = useRecord(
    async () => {
      const answer = bodyOf(await orMissing(merchantOnly(merchantApi.getApplicationDetail(id)), REFUSED.notThere))
      const application = answer.application ?? (answer as Partial<TaskApplication> as TaskApplication)
      return application.id || application.task_title
        ? { application: handedIn(application), history: answer.user_history ?? {} }
        : undefined
    },
    { failure: '加载申请详情失败:' },
  )

  function open(askedId?: string) {
    if (askedId) {
      id = askedId
      return void load()
    }
    showToast(t('common.openFromList'))
    timers.later(800, goBack)
  }

  /** The word that is on its way, once it was confirmed. */
  const sent = ref<boolean>()
  const { busy, run: decide } = useAction(
    async (approved: boolean) => {
      sent.value = undefined
      const isSure = await confirmDialog({
        title: say(approved ? 'confirmApproveTitle' : 'confirmRejectTitle'),
        note: say(approved ? 'confirmApproveContent' : 'confirmRejectContent'),
        yes: say(approved ? 'accept' : 'reject'),
        no: t('merchantTasksShared.cancel'),
      })
      if (!isSure) return
      sent.value = approved
      const answer = recordOf(
        await (approved ? merchantApi.approveApplication(id, note.value) : merchantApi.rejectApplication(id, note.value)),
      )
      if (answer.success === false) return showToast(textOf(answer.message) || say('opFailed'))
      showToast(say(approved ? 'approvedToast' : 'rejectedToast'), { done: true })
      await timers.leave(goBack, 1500)
    },
    // A colleague may have been first.
    { failure: '审核申请失败:', reread: reload },
  )

  return {
    application: computed(() => record.value?.application),
    history: computed<Partial<ApplicationHistory>>(() => record.value?.history ?? {}),
    state,
    note,
    busy,
    sent,
    open,
    reload,
    approve: () => decide(true),
    reject: () => (note.value.trim() ? decide(false) : showToast(say('rejectReasonRequired'))),
  }
}
