/** Writing about a brand: the server knows who has been its guest, and who has written already. */
import { reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { getAccessToken } from '@/utils/auth'
import { noticeDialog, showToast } from '@/utils/dialog'
import { flagIn, presentIn } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'

const say = textsOf('venueBrandPage')
const SHORTEST = 2

export function useReviewForm(brandId: () => number, published: () => unknown) {
  const form = reactive({ visible: false, rating: 5, content: '' })
  const keptForm = useKeptForm()

  const { busy: isAsking, run: open } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    if (!brandId()) return
    const answer = bodyOf(await brandApi.getBrandReviewPermission({ brand_id: brandId() }))
    if (presentIn(answer, 'reviewed', 'eligible') === undefined) return
    if (flagIn(answer, 'reviewed')) return showToast(say('alreadyReviewed'))
    if (!flagIn(answer, 'eligible')) {
      return void noticeDialog({
        title: say('notEligibleTitle'),
        note: answer.block_reason || say('notEligibleContent'),
        ok: say('reconsider'),
      })
    }
    keptForm.begin(`brand_review_${brandId()}`, form, { rating: 5, content: '' })
    form.visible = true
  })

  const { busy: isSending, run: submit } = useAction(async () => {
    const content = form.content.trim()
    if (content.length < SHORTEST) return showToast(t('brandReviewPage.tooShort'))
    try {
      await brandApi.submitBrandReview({ brand_id: brandId(), rating: form.rating, content })
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('submitFailed')))
      return
    }
    keptForm.forget()
    form.visible = false
    showToast(say('reviewSuccess'), { done: true })
    void published()
  })

  return { form, isAsking, isSending, open, submit }
}
