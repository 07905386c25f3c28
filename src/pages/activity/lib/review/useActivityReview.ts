/** Saying how a game of the activity centre was. */
import { reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { activityApi } from '@/api/modules/activity'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin, openPage } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { ACTIVITY_REVIEW_TYPES } from '@/subjects/sales/reviewed-games'
import { rememberUploads } from '@/utils/upload/remembered'

export function useActivityReview() {
  const form = reactive({ type: '', rating: 5, content: '', images: [] as string[] })
  const { leave } = usePageTimers()
  const upload = rememberUploads('activity_review')
  const once = requestKeys()
  const keptForm = useKeptForm('images')

  /** Why a game cannot be reviewed, as far as the server has said. */
  const reasons = ref(new Map<string, string>())

  function open({ type = '' }: Record<string, string>): void {
    if (ACTIVITY_REVIEW_TYPES.some((game) => game === type)) form.type = type
    keptForm.keep(`activity_review_${form.type}`, form, 'type', 'rating', 'content', 'images')
  }

  /** Each time the page is shown: who was told to play first comes back from there. */
  async function readReasons(): Promise<void> {
    if (!getAccessToken()) return
    const { games } = bodyOf(await activityApi.getMyActivityReviews({ page: 1, limit: 1 }).catch(() => undefined))
    if (!games) return
    reasons.value = new Map(games.filter((game) => game.block_reason).map((game) => [game.type, game.block_reason]))
    if (reasons.value.has(form.type)) choose(form.type)
  }

  /** Nobody writes what will not be taken. */
  function choose(type: string): void {
    const reason = reasons.value.get(type)
    form.type = reason ? '' : type
    if (reason) showToast(reason)
  }

  const { busy, run: submit } = useAction(async () => {
    if (!form.type) return showToast(t('activityReviewPage.typeMissing'))
    if (!form.content.trim()) return showToast(t('activityReviewPage.contentMissing'))
    if (!getAccessToken()) return void openLogin()
    const { type, rating, content } = form
    try {
      const images = await upload(form.images)
      // The game's name alone says what is meant.
      await activityApi.submitActivityReview(once({ activity_type: type, activity_id: 0, rating, content, images }))
    } catch (error) {
      logger.warn('提交活动评价失败:', error)
      return showToast(reasonOr(error, t('activityReviewPage.submitFailed')))
    }
    keptForm.forget()
    showToast(t('activityReviewPage.submitSuccess'), { done: true })
    await leave(() => openPage('/pages/activity/review-list', { replace: true }), 800)
  })

  return { form, reasons, busy, open, readReasons, choose, submit }
}
