/** The money that a member has paid a brand in advance, and buying more of it. */
import { computed, ref, type Ref } from 'vue'
import { bodyOf, extractList, orRefused } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { payAtHost, untilPaid, type PaymentOrder } from '@/utils/host-payment'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { randomText, requestKeys } from '@/utils/request-key'
import { isEmptyRecord, PREVIEWS, readAccount, readEntry, readPackage, type ValuePackage } from './stored-value'

const say = textsOf('storedValuePage')

/** Whether a payment went through is known by then: afterwards a new order ends the old one, whose money would go back. */
const CONFIRMING_MS = 60_000
const LOOK_MS = 15_000

/** Orders that were cancelled here, or for which no payment opened: nobody need wait until the server has heard of it. */
const unpaid = new Set<number>()

/** `ids` are sent as they are known, the others not at all. */
export function useStoredValue(ids: () => Partial<Record<string, number>>, isColdStartUi: Ref<boolean>) {
  const isLoggedIn = ref(!!getAccessToken())
  const ownRecord = <Found,>(ask: () => Promise<Found>) => useRecord(async () => (getAccessToken() ? ask() : undefined))
  const account = ownRecord(async () => {
    // Some servers open an account with the first top-up, and refuse to show one before.
    const answer = await orRefused(brandApi.getStoredValueAccount(ids()))
    return answer && readAccount(bodyOf(answer))
  })
  const readEntries = async () =>
    extractList(await orRefused(brandApi.getStoredValueTransactions({ ...ids(), page: 1, limit: 20 }))).map(readEntry)
  const entries = ownRecord(readEntries)
  const offers = useRecord(async () => {
    const answer = await orRefused(brandApi.getStoredValuePackages(ids()))
    return { list: extractList(answer).map(readPackage), isSoldOut: !!bodyOf(answer).sold_out }
  })

  const isLoading = computed(() => [account, entries, offers].some(({ state }) => state.value === 'loading'))
  /** Not loaded is not the same as none. */
  const hasFailed = computed(() => [account, entries, offers].some(({ state }) => state.value === 'error'))
  const isSoldOut = computed(() => !!offers.record.value?.isSoldOut)
  const isPreview = computed(
    () => isColdStartUi.value && offers.state.value === 'ready' && !offers.record.value?.list.length && !isSoldOut.value,
  )
  const packages = computed(() => (isPreview.value ? PREVIEWS : (offers.record.value?.list ?? [])))
  const chosenId = ref<ValuePackage['id']>()
  const chosen = computed(() => packages.value.find(({ id }) => id === chosenId.value) ?? packages.value[0])
  /** The host did not say how a payment ended, and the money is not here: nobody is to pay twice meanwhile. */
  const isWaiting = ref(false)
  const isConfirming = computed(() => {
    const { payment = '', order = 0 } = account.record.value ?? {}
    return isWaiting.value || (payment === 'open' && !unpaid.has(order))
  })
  const canBuy = computed(() => !isPreview.value && !isConfirming.value && Number(chosen.value?.id) > 0)
  const { later, isGone } = usePageTimers()

  let stopLooking = () => {}
  async function load(): Promise<void> {
    isLoggedIn.value = !!getAccessToken()
    await Promise.all([account.open(), entries.open(), offers.open()])
    stopLooking()
    if (account.record.value?.payment === 'open') stopLooking = later(LOOK_MS, load)
  }
  onSessionChanged(load)

  /** Until its answer is there, the same wish is the same order. After that a new one begins: the old payment may be cancelled. */
  const newKeys = () => requestKeys(() => `stored-value:${Date.now()}:${randomText()}`)
  let once = newKeys()

  const lastTopUp = async () => Math.max(0, ...(await readEntries()).filter(({ principal }) => principal > 0).map(({ id }) => id))

  /** Only the server tells a payment that failed from one whose answer was lost. One that says nothing of payments leaves it to the host. */
  const wasDeclined = () =>
    orRefused(brandApi.getStoredValueAccount(ids())).then(
      (answer) => ['failed', 'cancelled', undefined].includes(bodyOf(answer).latest_payment),
      () => false,
    )

  async function pay(params: object | undefined, orderId: number, before?: number): Promise<void> {
    if (isEmptyRecord(params)) return showToast(say('ordered'), { done: true })
    const order = params as PaymentOrder
    if (!order.package || !order.paySign) throw new Error(say('badParams'))
    const { success, canceled, unopened, errMsg } = await payAtHost(order)
    if (canceled || unopened) {
      unpaid.add(orderId)
      throw new Error(errMsg || say('unpaid'))
    }
    if (success) showToast(say('paid'), { done: true })
    else if (await wasDeclined()) throw new Error(errMsg || say('unpaid'))
    const hasCome = before === undefined ? success : await untilPaid(async () => (await lastTopUp()) > before || undefined, isGone)
    if (hasCome) return success ? undefined : showToast(say('paid'), { done: true })
    isWaiting.value = true
    later(CONFIRMING_MS, async () => {
      await load()
      isWaiting.value = false
    })
    if (!success) showToast(say('confirmingNote'))
  }

  const { busy: isBuying, run: buy } = useAction(async () => {
    if (isPreview.value) return showToast(say('notYet'))
    if (!canBuy.value) return
    if (!getAccessToken()) {
      isLoggedIn.value = false
      return void openLogin()
    }
    try {
      // Whoever can't see the changes can still top up.
      const before = await lastTopUp().catch(() => void hushFailure())
      const answer = bodyOf(await brandApi.purchaseStoredValue(once({ ...ids(), package_id: chosen.value!.id, payment_channel: 'wechat' })))
      once = newKeys()
      await pay(answer.pay_params, numberOf(answer.order_id), before)
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('closed')))
      return
    }
    if (!isGone()) void load()
  })

  return {
    isLoggedIn,
    isLoading,
    isPreview,
    isSoldOut,
    isBuying,
    isConfirming,
    canBuy,
    account: account.record,
    entries: computed(() => entries.record.value ?? []),
    hasFailed,
    isNotOffered: computed(() => offers.state.value === 'ready' && !packages.value.length),
    packages,
    chosen,
    choose: (id: ValuePackage['id']) => void (chosenId.value = id),
    load,
    buy,
  }
}
