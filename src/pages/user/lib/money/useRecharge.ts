/** Buying gold eggs: choosing an amount, paying it at the host, and waiting until the server has credited it. */
import { computed, reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { paymentApi } from '@/api/modules/payment'
import { walletApi, type RechargePackage } from '@/api/modules/wallet'
import { beside, useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { payAtHost, paymentScene, type PaymentOrder } from '@/utils/host-payment'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { isAlreadyTold, reasonOr, whileLoading } from '@/utils/request'

const say = textsOf('walletPage')
const TRIES = 12
const PAUSE_MS = 1200

/** `reload` reads the wallet again; `close` puts the panel away once the eggs are there. */
export function useRecharge(reload: () => Promise<unknown>, close: () => void) {
  const packages = ref<RechargePackage[]>([])
  const offer = reactive({ rate: 100, least: 10, most: 10_000 })
  const packageId = ref<number>()
  const isCustom = ref(false)
  const typed = ref('')
  const notice = ref('')
  const { later } = usePageTimers()

  const customAmount = computed(() => {
    const amount = Number(typed.value)
    return Number.isFinite(amount) && amount > 0 ? amount : 0
  })
  const isInRange = computed(() => customAmount.value >= offer.least && customAmount.value <= offer.most)
  const chosen = computed(() => packages.value.find(({ id }) => id === packageId.value))
  /** In yuan. */
  const due = computed(() => (isCustom.value ? customAmount.value : (chosen.value?.amount ?? 0)))
  /** Reckoned in fen: 19.99 times 100 is a little less than 1,999 in binary fractions. */
  const eggs = computed(() =>
    isCustom.value ? Math.floor((Math.round(customAmount.value * 100) * offer.rate) / 100) : (chosen.value?.total_integral ?? 0),
  )

  async function openRechargePanel(): Promise<void> {
    if (packages.value.length) return
    const { list = [], rate, min_amount, max_amount } = bodyOf(await walletApi.getRechargePackages().catch(() => undefined))
    if (!list.length) return
    // Sums may come as "10.00".
    packages.value = list.map((offered) => ({
      ...offered,
      amount: numberOf(offered.amount),
      total_integral: numberOf(offered.total_integral),
    }))
    Object.assign(offer, {
      rate: numberOf(rate) || offer.rate,
      least: numberOf(min_amount) || offer.least,
      most: numberOf(max_amount) || offer.most,
    })
    packageId.value ??= (list[1] ?? list[0])!.id
  }

  function choosePackage(id: number): void {
    packageId.value = id
    isCustom.value = false
  }

  function chooseCustomAmount(): void {
    isCustom.value = true
    notice.value = ''
  }

  /** The open order, and what the host's payment needs for it; nothing when that failed, and the member knows why. */
  async function prepare(amount: number): Promise<{ recordId: number; order: PaymentOrder } | undefined> {
    let problem: TextKey = 'walletPage.rechargeFailed'
    try {
      const prepared = await whileLoading(say('creatingOrder'), async (tell) => {
        const { record_id: recordId } = bodyOf(await walletApi.recharge({ amount, pay_method: 'wechat' }))
        if (!recordId) throw new Error(say('orderCreateFailed'))
        tell(say('launchingPay'))
        const scene = await paymentScene()
        problem = 'walletPage.payParamsFailed'
        const order = bodyOf<PaymentOrder>(
          await paymentApi.createPayment({
            order_id: recordId,
            order_type: 'recharge',
            channel: 'wechat',
            ...scene,
          }),
        )
        return { recordId, order }
      })
      const { channel, timeStamp, timestamp } = prepared.order
      if (channel === 'xpay' || timeStamp || timestamp) return prepared
      showToast(say('payParamsFailedRetry'))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t(problem)))
    }
  }

  const { busy, run: startRechargePayment } = useAction(async () => {
    if (isCustom.value && !isInRange.value) return showToast(say('customAmountRange', { min: offer.least, max: offer.most }))
    if (!due.value) return
    notice.value = ''
    const prepared = await prepare(due.value)
    if (!prepared) return
    const { recordId, order } = prepared
    const { success, canceled, errMsg } = await payAtHost(order)
    if (success) {
      showToast(say('paySuccessCrediting'))
      await waitForRechargeCredited(recordId)
    } else if (order.channel !== 'xpay') {
      notice.value = say('payIncompleteTip')
      showToast(say('payIncomplete'))
    } else if (!canceled) showToast(errMsg || say('payParamsFailedRetry'))
  })

  /** The host has taken the money, but only the server's record says that the eggs are there. The wait ends with the page. */
  async function waitForRechargeCredited(recordId: number): Promise<boolean> {
    for (let round = 0; round < TRIES; round++) {
      await new Promise<void>((resolve) => void later(PAUSE_MS, resolve))
      const { status, total_integral } = bodyOf(await walletApi.getRechargeStatus(recordId).catch(() => undefined))
      if (status !== 'success') continue
      notice.value = ''
      showToast(say('rechargeSuccess', { n: total_integral ?? '' }), { done: true })
      close()
      beside(reload)
      return true
    }
    notice.value = say('paymentConfirmed')
    beside(reload)
    return false
  }

  return {
    packages,
    offer,
    packageId,
    isCustom,
    typed,
    notice,
    due,
    eggs,
    busy,
    openRechargePanel,
    choosePackage,
    chooseCustomAmount,
    startRechargePayment,
    waitForRechargeCredited,
  }
}
