/** One member's report, and what others say under it. */
import { computed, reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { orMissing } from '@/api/helpers'
import { trialApi } from '@/api/modules/trial'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'

export function useReportView() {
  const {
    record: report,
    state,
    open: read,
    reload,
  } = useRecord(
    async (id: string) => {
      const answer = await orMissing(trialApi.getTrialReport(id), REFUSED.notThere)
      // Some servers answer with an empty list, or with nothing but empty lists, where there is none.
      return answer?.id ? answer : undefined
    },
    { failure: '加载报告失败:' },
  )
  const words = ref('')
  const keptForm = useKeptForm()
  function open(id: string): Promise<void> {
    // Once sent it is empty, and that is kept as well.
    keptForm.keep(`report_comment_${id}`, reactive({ words }), 'words')
    return read(id)
  }
  const isLiked = ref(false)
  let once = requestKeys()

  /** Counted on this page alone. */
  const likes = computed(() => {
    const count = numberOf(report.value?.like_count)
    return isLiked.value ? count + 1 : count
  })
  function like(): void {
    isLiked.value = !isLiked.value
    if (isLiked.value) showToast(t('trialReportPage.likedToast'), { done: true })
  }

  /** The words stay in their field until the server has them. */
  const { busy, run: send } = useAction(async () => {
    if (!words.value.trim()) return
    if (!getAccessToken()) return void openLogin()
    const [{ id, comments }, content] = [report.value!, words.value]
    try {
      await trialApi.commentReport(once({ report_id: id, content }))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('trialReportPage.commentFail')))
      return
    }
    once = requestKeys()
    report.value = {
      ...report.value!,
      comments: [{ user_name: t('parts.me'), time: t('trialReportPage.justNow'), content }, ...(comments ?? [])],
    }
    if (words.value === content) words.value = ''
    showToast(t('trialReportPage.commentSuccess'), { done: true })
  })

  return { report, state, words, isLiked, likes, busy, open, reload, like, send }
}
