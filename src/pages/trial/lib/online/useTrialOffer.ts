/** One trial that is sent home: what it is, where the member stands with it, and applying. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { brandFollowApi } from '@/api/modules/brand'
import { trialApi, type TrialProgressRecord, type TrialRecord } from '@/api/modules/trial'
import { payAt } from '@/composables/payment'
import { useAction } from '@/composables/useAction'
import { useCountdown } from '@/composables/useCountdown'
import { useEggs } from '@/composables/useEggs'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { countIn, recordOf, textIn } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { untilPaid } from '@/utils/host-payment'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { parseServerTime } from '@/utils/server-time'
import { getUgcSwitch } from '@/subjects/community/ugc'
import { isKnownSource, sourceOf } from '../detail-facts'
import { NO_REVIEWS, readReviews } from '../reviews'
import { applyWord, canApply, isUnpaid, priceOf, priceText } from './offer'
import { useReceiver } from './useReceiver'

const say = textsOf('onlineTrialDetailPage')
/** How often one looks whether the money has come, once the host took it. */
const LOOK_MS = 3000

export function useTrialOffer() {
  const id = ref('')
  const source = ref('')
  const specId = ref<number>()
  const progress = shallowRef<TrialProgressRecord>({})
  const reviews = shallowRef(NO_REVIEWS)
  const ugc = shallowRef({ on: true, notice: '' })
  /** The host took the money and the server has not heard of it yet: nobody pays twice. */
  const isConfirming = ref(false)
  const { isGone, every } = usePageTimers()
  const receiver = useReceiver()
  const once = requestKeys()
  const { eggs, loadEggs } = useEggs()

  const product = useRecord(
    async (trialId: string, from: string) =>
      (await orMissing(trialApi.getTrialProductDetail(trialId, from), REFUSED.notThere)) as TrialRecord | undefined,
    { failure: '加载商品详情失败:', keeps: true },
  )
  /** After too many times without paying one waits a while; the page offers it again when the time has come. */
  useCountdown(
    () => parseServerTime(product.record.value?.can_apply_from),
    () => void product.reload(),
  )
  /** Where the member stands is newer than what came with the product. */
  const record = computed<TrialRecord | undefined>(() => {
    const found = product.record.value
    const { status } = progress.value
    return (
      found && { ...found, source: sourceOf(found, source.value), has_applied: status ? Number(status !== 'unpaid') : found.has_applied }
    )
  })
  const spec = computed(() => {
    const specs = record.value?.specifications ?? []
    return specs.find((each) => each.id === specId.value) ?? specs[0]
  })
  const price = computed(() => (record.value ? priceOf(record.value, spec.value) : { cash: 0, points: 0 }))
  const merchantId = computed(() => countIn(record.value, 'brand_id', 'merchant_id', 'homepage_id'))
  const name = computed(() => textIn(recordOf(record.value), 'title', 'name'))
  const isOpen = computed(() => !!record.value && canApply(record.value, spec.value, progress.value))
  /** What the member lacks for it. Nothing is said before the balance is known, or once the eggs are set aside. */
  const missingEggs = computed(() =>
    isOpen.value && !isUnpaid(progress.value) && getAccessToken() && eggs.value !== undefined
      ? Math.max(0, price.value.points - eggs.value)
      : 0,
  )
  /** It has arrived, or the server takes a report already: one that says nothing of it does. */
  const isReportDue = computed(
    () => progress.value.status === 'in_progress' || (progress.value.status === 'approved' && reviews.value.canWrite !== false),
  )
  /** What reviews and reports are about. */
  const subject = computed(() => {
    const { source: kind = source.value, id: biz_id } = record.value ?? {}
    return { biz_type: isKnownSource(kind) ? kind : 'trial', biz_id: biz_id ?? id.value }
  })

  async function loadProgress(): Promise<void> {
    // Who opens a friend's link need not log in.
    if (!getAccessToken()) return void (progress.value = {})
    try {
      const found = bodyOf(await trialApi.getTrialProgress(id.value, source.value))
      progress.value = found.status ? found : {}
      // An open application keeps its variant.
      if (found.spec_id) specId.value = found.spec_id
      if (found.status !== 'unpaid') isConfirming.value = false
    } catch (error) {
      logger.warn('加载试用进度失败:', error)
    }
  }

  async function loadReviews(): Promise<void> {
    try {
      reviews.value = await readReviews(subject.value.biz_type, id.value)
    } catch (error) {
      logger.warn('加载评论失败:', error)
      // Then nobody has said that a report may not be written.
      reviews.value = { ...reviews.value, canWrite: undefined }
    }
  }

  async function open(query: Record<string, string>): Promise<void> {
    id.value = query.id ?? ''
    source.value = query.source ?? ''
    if (!id.value) {
      product.state.value = 'missing'
      return
    }
    void getUgcSwitch('trial_review').then((found) => {
      ugc.value = found
    })
    const { biz_type: askedKind } = subject.value
    await Promise.all([product.open(id.value, source.value), loadProgress(), loadReviews(), getAccessToken() && loadEggs()])
    // Not every link says which kind of trial it is: then only its record does.
    if (subject.value.biz_type !== askedKind) await loadReviews()
  }

  const refresh = () => (product.record.value ? Promise.all([loadProgress(), loadReviews(), getAccessToken() && loadEggs()]) : undefined)

  /** Money for an application that exists. */
  async function pay(applicationId: number): Promise<void> {
    const outcome = await payAt(applicationId, 'brand_trial', '品牌试用申请')
    if (!outcome) return showToast(say('payFailed'))
    if (!outcome.success) return showToast(say('payUnfinished'))
    isConfirming.value = true
    const isPaid = await untilPaid(() => trialApi.confirmBrandTrialPayment(applicationId).then(() => true), isGone)
    void loadProgress()
    if (isPaid) return showToast(say('submitted'), { done: true })
    showToast(say('confirming'))
    const stop = every(LOOK_MS, async () => {
      await loadProgress()
      if (!isConfirming.value) stop()
    })
  }

  async function applyAtBrand(trial: TrialRecord): Promise<void> {
    const address = await receiver.find()
    if (!address) return showToast(say('addressRequired'))
    const isFree = !price.value.cash && !price.value.points
    const isSure = await confirmDialog({
      title: say('applyConfirmTitle'),
      note: say(isFree ? 'applyConfirmFreeContent' : 'applyConfirmPayContent', {
        name: name.value,
        price: priceText(price.value),
        address: address.fullAddress,
      }),
      yes: t('common.confirm'),
      no: t('common.cancel'),
    })
    if (!isSure) return
    const wish = {
      receiver_name: address.receiver,
      receiver_phone: address.phone,
      receiver_address: address.fullAddress,
      spec_id: spec.value?.id,
    }
    const answer = await trialApi.applyBrandTrial(merchantId.value, trial.id || id.value, once(wish))
    const { application_id, need_pay, pay_cash = 0 } = bodyOf(answer)
    // Also where the server says no more of it: nobody applies twice.
    const mark = () => void (product.record.value = product.record.value && { ...product.record.value, has_applied: 1 })
    mark()
    void Promise.all([loadProgress(), product.reload()]).then(mark)
    if (Number(need_pay) && pay_cash > 0) return pay(application_id!)
    showToast(say('submitted'), { done: true })
  }

  const { busy, run: apply } = useAction(async () => {
    const trial = record.value
    if (!trial || isConfirming.value || !isOpen.value) return
    if (!getAccessToken()) return void openLogin()
    if (missingEggs.value) return void openPage('/pages/tab-task/index')
    // Where no variant has a number of its own, the trial has one for all of them.
    const isSpecGone = spec.value?.stock === 0 && trial.specifications?.some(({ stock }) => stock > 0)
    if (!isUnpaid(progress.value) && isSpecGone) return showToast(say('specGone'))
    const query = { id: trial.id || id.value, spec_id: spec.value?.id }
    if (trial.source !== 'brand')
      return void openPage(
        price.value.cash > 0 ? pageUrl('/pages/trial/payment/index', query) : pageUrl('/pages/trial/online/apply', query),
      )
    try {
      await (isUnpaid(progress.value) && progress.value.application_id ? pay(progress.value.application_id) : applyAtBrand(trial))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('error')))
      // What was refused may have ended meanwhile: the button offers what is possible now.
      void Promise.all([loadProgress(), product.reload()])
    }
  })

  const { busy: isFollowBusy, run: follow } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    const isFollowed = Number(record.value!.is_followed) === 1
    await (isFollowed ? brandFollowApi.unfollowBrand(merchantId.value) : brandFollowApi.followBrand(merchantId.value))
    product.record.value = { ...product.record.value!, is_followed: Number(!isFollowed) }
    showToast(say(isFollowed ? 'unfollowDone' : 'followDone'), { done: true })
  })

  const writeReport = () => openPage(pageUrl('/pages/trial/report/submit', { ...subject.value, name: name.value }))
  const writeReview = () => (ugc.value.on ? writeReport() : showToast(ugc.value.notice || say('reviewsOff')))

  return {
    id,
    source,
    state: product.state,
    record,
    name,
    spec,
    price,
    progress,
    reviews,
    merchantId,
    busy,
    isFollowBusy,
    isConfirming,
    canApply: isOpen,
    isReportDue,
    applyText: computed(() =>
      isConfirming.value
        ? say('confirmingShort')
        : missingEggs.value
          ? say('eggsShort', { n: formatCount(missingEggs.value) })
          : record.value
            ? applyWord(record.value, spec.value, progress.value)
            : '',
    ),
    chooseSpec: (next: number) => {
      if (!progress.value.status) specId.value = next
    },
    open,
    reload: product.reload,
    refresh,
    apply,
    follow,
    writeReport,
    writeReview,
  }
}
