/** The money that a member has paid a brand in advance, and buying more of it. */
import { computed, ref, type Ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import type { PlainRecord } from '@/utils/fields'
import { payAtHost, type PaymentOrder } from '@/utils/host-payment'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { isEmptyRecord, PREVIEWS, readAccount, readEntry, readPackage, type ValuePackage } from './stored-value'

/** `ids` are sent as they are known, the others not at all. */
export function useStoredValue(ids: () => Partial<Record<string, number>>, isColdStartUi: Ref<boolean>) {
  const isLoggedIn = ref(!!getAccessToken())
  const own = <Found,>(ask: () => Promise<Found>) => useRecord(async () => (getAccessToken() ? ask() : undefined))
  const account = own(async () => readAccount(bodyOf(await brandApi.getStoredValueAccount(ids())) as object as PlainRecord))
  const entries = own(async () => extractList(await brandApi.getStoredValueTransactions({ ...ids(), page: 1, limit: 20 })).map(readEntry))
  const offers = useRecord(async () => extractList(await brandApi.getStoredValuePackages(ids())).map(readPackage))

  const isLoading = computed(() => [account, entries, offers].some(({ state }) => state.value === 'loading'))
  /** Not loaded is not the same as none. */
  const hasFailed = computed(() => [account, entries, offers].some(({ state }) => state.value === 'error'))
  const isPreview = computed(() => isColdStartUi.value && offers.state.value !== 'loading' && !offers.record.value?.length)
  const packages = computed(() => (isPreview.value ? PREVIEWS : (offers.record.value ?? [])))
  const chosenId = ref<ValuePackage['id']>()
  const chosen = computed(() => packages.value.find(({ id }) => id === chosenId.value) ?? packages.value[0])
  const canBuy = computed(() => !isPreview.value && Number(chosen.value?.id) > 0)

  async function load(): Promise<void> {
    isLoggedIn.value = !!getAccessToken()
    await Promise.all([account.open(), entries.open(), offers.open()])
  }
  onSessionChanged(load)

  /** Until its answer is there, the same wish is the same order. After that a new one begins: the old payment may be cancelled. */
  let once = requestKeys()

  async function pay(params: object | undefined): Promise<string> {
    if (isEmptyRecord(params)) return t('storedValuePage.ordered')
    const order = params as PaymentOrder
    if (!order.package || !order.paySign) throw new Error(t('storedValuePage.badParams'))
    const { success, errMsg } = await payAtHost(order)
    if (!success) throw new Error(errMsg || t('storedValuePage.unpaid'))
    return t('storedValuePage.paid')
  }

  const { busy: isBuying, run: buy } = useAction(async () => {
    if (isPreview.value) return showToast(t('storedValuePage.notYet'))
    if (!canBuy.value) return
    if (!getAccessToken()) {
      isLoggedIn.value = false
      return void openLogin()
    }
    try {
      const answer = bodyOf(await brandApi.purchaseStoredValue(once({ ...ids(), package_id: chosen.value!.id, payment_channel: 'wechat' })))
      once = requestKeys()
      showToast(await pay(answer.pay_params), { done: true })
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('storedValuePage.closed')))
      return
    }
    await load()
  })

  return {
    isLoggedIn,
    isLoading,
    isPreview,
    isBuying,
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
