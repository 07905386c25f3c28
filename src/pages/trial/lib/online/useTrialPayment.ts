/** Paying for a trial, with gold eggs or at the host. Only the server says that it is paid. */
import { computed, ref } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { trialApi, type TrialApplicationRecord } from '@/api/modules/trial'
import { useAction } from '@/composables/useAction'
import { useCountdown } from '@/composables/useCountdown'
import { useEggs } from '@/composables/useEggs'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { payAtHost, untilPaid, type PaymentOrder } from '@/utils/host-payment'
import { recordOf, textIn } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { requestKeys } from '@/utils/request-key'
import { parseServerTime } from '@/utils/server-time'
import { within } from '@/utils/within'
import { useNeededId } from '../device/useNeededId'
import { priceOf } from './offer'
import { paymentSum, type PayMethod } from './payment-sum'
import { useReceiver } from './useReceiver'

const say = textsOf('trialPaymentPage')
/** How often one looks whether the money has come, once the host took it. */
const LOOK_MS = 3000
const PATIENCE_MS = 6000

export function useTrialPayment() {
  /** The price that the trial names, with its money: the same in eggs alone costs many more. */
  const method = ref<PayMethod>('wechat')
  const isAgreed = ref(false)
  const specId = ref('')
  let hasApplied = false
  /** The host took the money and the server has not heard of it yet: nobody pays twice. */
  const isConfirming = ref(false)
  const { leave, every, isGone } = usePageTimers()
  const needId = useNeededId()
  const receiver = useReceiver()
  const { eggs: balance, loadEggs } = useEggs()

  /** Some servers only know the orders of those who have applied: what it costs stands in the trial itself. */
  async function priced(id: string | number): Promise<Partial<TrialApplicationRecord> | undefined> {
    const trial = hasApplied ? undefined : await trialApi.getTrialProductDetail(id).catch(() => void hushFailure())
    if (!trial?.id) return undefined
    const { cash: amount, points: integral } = priceOf(
      trial,
      trial.specifications?.find((spec) => String(spec.id) === specId.value),
    )
    return {
      id: trial.id,
      source: trial.source,
      amount,
      integral,
      product: { name: textIn(recordOf(trial), 'name', 'title'), image: trial.image },
    }
  }

  /** An application that waits for money, or what a trial would cost. */
  async function read(id: string | number): Promise<TrialApplicationRecord | undefined> {
    const order = trialApi.getPayOrder({ id, spec_id: specId.value || undefined }).then(
      async (answer) => (bodyOf<Partial<TrialApplicationRecord>>(answer).id ? answer : priced(id)),
      async (error: unknown) => {
        const offer = await priced(id)
        if (!offer) throw error
        hushFailure()
        return offer
      },
    )
    const answer = await orMissing(order, REFUSED.notThere)
    const found = bodyOf<Partial<TrialApplicationRecord>>(answer)
    return found.id ? (found as TrialApplicationRecord) : undefined
  }
  const order = useRecord(async (id: string) => {
    const found = await read(id)
    if (found?.progress !== 'ended' || !found.good_id) return found
    // It was not paid in time: the same can be applied for anew, right here.
    specId.value = String(found.spec_id || '')
    return read(found.good_id)
  })
  const sum = computed(() => paymentSum(order.record.value ?? {}, method.value))
  const isPaid = computed(() => sum.value.isPaid)
  /** None before the balance is known: the server checks it again. */
  const lackOf = (due: number) => (balance.value === undefined ? 0 : Math.max(0, due - balance.value))
  const missingEggs = computed(() => lackOf(sum.value.eggPrice + sum.value.eggPart))
  const lacking = computed(() => (isPaid.value ? 0 : lackOf(sum.value.dueEggs)))
  /** A brand wants its money. */
  const takesEggs = computed(() => order.record.value?.source !== 'brand')
  useCountdown(
    () => parseServerTime(order.record.value?.pay_until),
    () => void order.reload(),
  )

  async function open({ id = '', spec_id = '', applied = '' }: Record<string, string>): Promise<void> {
    specId.value = spec_id
    hasApplied = !!applied
    if (!needId(id)) {
      order.state.value = 'missing'
      return
    }
    await Promise.all([order.open(id), loadEggs(), receiver.loadUsual()])
  }

  const once = requestKeys()
  const ask = async (addressId?: number) =>
    bodyOf(
      await trialApi.payOrder({
        ...once({ id: order.record.value!.id, spec_id: specId.value || undefined, method: method.value }),
        ...(addressId && { address_id: addressId }),
      }),
    )

  /** Whoever has no address yet chooses one, and the payment goes on with it; without one there is no answer. */
  async function request() {
    try {
      return await ask(receiver.address.value.id)
    } catch (error) {
      if (!isRefused(error, REFUSED.addressMissing)) throw error
      const address = await receiver.choose()
      return address && ask(address.id)
    }
  }

  const finish = () => {
    showToast(say('paySuccess'), { done: true })
    return leave(() => openPage('/pages/trial/my/list', { replace: true }), 1500)
  }

  async function payMoney(applicationId: number, params?: PaymentOrder): Promise<void> {
    // From now on it is this application that waits for its money.
    void Promise.all([order.reload(), loadEggs()])
    const outcome = params && (await payAtHost(params))
    if (!outcome?.success) return showToast(outcome?.errMsg || say('payFailed'))
    isConfirming.value = true
    const look = async () => {
      const found = bodyOf(await trialApi.getPayOrder({ id: applicationId }))
      return found.progress && found.progress !== 'unpaid' ? found : undefined
    }
    if (await untilPaid(look, isGone)) return finish()
    showToast(say('confirming'))
    const stop = every(LOOK_MS, async () => {
      if (!(await look())) return
      stop()
      await finish()
    })
  }

  const { busy, run: pay } = useAction(async () => {
    if (!order.record.value || isPaid.value || isConfirming.value) return
    if (!isAgreed.value) return showToast(say('agreeFirst'))
    try {
      const answer = await request()
      if (!answer) return showToast(t('onlineTrialDetailPage.addressRequired'))
      const { paid, application_id, pay_params } = answer
      // Some servers say no more than that it went well.
      await ((paid ?? !pay_params) ? finish() : payMoney(application_id!, pay_params))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('payFailed')))
      // It may have ended meanwhile, or be paid although the answer got lost: the page shows what is possible now.
      await within(PATIENCE_MS, Promise.all([order.reload(), loadEggs()]))
      if (isPaid.value) await finish()
    }
  })

  return {
    order: order.record,
    state: order.state,
    reload: order.reload,
    open,
    address: receiver.address,
    chooseAddress: receiver.choose,
    method,
    isAgreed,
    balance,
    sum,
    missingEggs,
    lacking,
    takesEggs,
    isPaid,
    isConfirming,
    busy,
    pay,
  }
}
