/** A short review of what one has tried or exchanged, once the server says that it may be written. */
import { reactive, ref } from 'vue'
import { isNotThere, REFUSED } from '@/api/codes'
import { TRIAL_STATUS } from '@/api/codes/trial'
import { bodyOf } from '@/api/helpers'
import { orderReviewApi } from '@/api/modules/order-review'
import { trialApi, type TrialApplicationRecord } from '@/api/modules/trial'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { textOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { goBack, openPage } from '@/utils/navigation'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request'
import { isPassing } from '@/utils/request/errors'
import { requestKeys } from '@/utils/request-key'
import { applicationStatus } from '../applications'
import { imageOf, titleOf } from '../online/useMyTrials'

export const LONGEST_REVIEW = 1000
export const DIMENSIONS = ['effect', 'exp', 'value', 'design'] as const

const say = textsOf('trialReviewPage')

interface Target {
  name: string
  image: string
  spec: string
  canReview: boolean
  isReviewed: boolean
  /** Told of before, in a report. */
  hasReport: boolean
  /** Why not. */
  reason: string
}
const gate = (reason: TextKeys['trialReviewPage']): Target => ({
  name: '',
  image: '',
  spec: '',
  canReview: false,
  isReviewed: false,
  hasReport: false,
  reason: say(reason),
})

const REASONS: Partial<Record<number, TextKeys['trialReviewPage']>> = {
  [TRIAL_STATUS.pending]: 'msgTrialAuditing',
  [TRIAL_STATUS.approved]: 'msgTrialApproved',
  [TRIAL_STATUS.rejected]: 'msgTrialRejected',
}

async function readTrial(id: number): Promise<Target> {
  const application = bodyOf(await trialApi.getPayOrder({ id })) as TrialApplicationRecord
  const { application_no, product, can_review, reviewed, report_id, status_text } = application
  // The number of a trial, not of an application.
  if (application_no === '' && !Number(can_review)) return gate('msgNoTarget')
  const reason = REASONS[applicationStatus(application) ?? -1]
  return {
    name: titleOf(application) || say('productFallback'),
    image: imageOf(application),
    spec: textOf(product?.spec),
    canReview: !!Number(can_review),
    isReviewed: !!Number(reviewed),
    hasReport: !!report_id,
    reason: reason ? say(reason) : status_text || say('msgCurrentNotEligible'),
  }
}

async function readOrder(id: number): Promise<Target> {
  const { eligible, reviewed, message } = bodyOf(await orderReviewApi.checkReview('order', id))
  const answer = bodyOf(await orderReviewApi.getReviewedOrder(id).catch(() => undefined))
  const { product_name, goods_name, title, image, cover_image } = answer.order ?? answer
  return {
    name: textOf(product_name, goods_name, title) || say('exchangeProductFallback'),
    image: textOf(image, cover_image),
    spec: '',
    canReview: !!Number(eligible),
    isReviewed: !!Number(reviewed),
    hasReport: false,
    reason: message || say('msgOrderDone'),
  }
}

export function useTrialReview() {
  const targetId = ref(0)
  const isOrder = ref(false)
  const form = reactive({ rating: 5, scores: { effect: 5, exp: 5, value: 5, design: 5 }, content: '' })
  const { leave } = usePageTimers()
  const keptForm = useKeptForm()
  const once = requestKeys()

  /** What is not the member's is no failure; without an answer one can try again. */
  const target = useRecord(async () => {
    if (!targetId.value) return gate('msgNoTarget')
    return (isOrder.value ? readOrder : readTrial)(targetId.value).catch((error: unknown) => {
      // Of an order the server may say no in a way of its own.
      if (isOrder.value && isRefusal(error) && !isPassing(error)) return gate('msgOrderIncomplete')
      if (isNotThere(error, REFUSED.orderMissing)) return gate('msgNoTarget')
      throw error
    })
  })
  function open({ type, id }: Record<string, string>): Promise<void> {
    isOrder.value = type === 'order'
    targetId.value = Number(id) || 0
    if (targetId.value) keptForm.keep(`review_${isOrder.value ? 'order' : 'trial'}_${targetId.value}`, form, 'rating', 'scores', 'content')
    return target.open()
  }

  function goOut(): void {
    if (getCurrentPages().length > 1) goBack()
    else void openPage('/pages/trial/my-applications/index', { relaunch: true })
  }

  const { busy, run: submit } = useAction(async () => {
    const content = form.content.trim()
    if (!content) return showToast(say('toastNeedContent'))
    const { rating, scores } = form
    const title = `${target.record.value!.name} 评测报告`
    try {
      await (isOrder.value
        ? orderReviewApi.submitOrderReview(once({ order_id: targetId.value, content, rating, images: [] }))
        : trialApi.submitTrialReport(
            targetId.value,
            once({ title, content, rating, scores, advantage: '', disadvantage: '', suggestion: '', images: [] }),
          ))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('toastSubmitFailed')))
      return
    }
    keptForm.forget()
    showToast(say('toastSubmitSuccess'), { done: true })
    await leave(goOut, 300)
  })

  return { isOrder, target: target.record, state: target.state, form, busy, open, reload: target.reload, submit, goOut }
}
