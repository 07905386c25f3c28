/** What became of a payment, as the server knows it. */
import { computed, ref } from 'vue'
import { ORDER } from '@/api/codes/order'
import type { Id } from '@/api/types'
import { onCodeAccepted } from '@/composables/useNews'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { idOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { readOrder } from './order-view'

export type Outcome = 'success' | 'waiting' | 'fail' | 'canceled' | 'refunded' | 'unknown'

export function usePayResult() {
  const orderId = ref<Id>(0)
  const isMerchant = ref(false)
  /** The host said that nothing was paid; the server may know better. */
  const hasFailed = ref(false)
  /** The server could not be asked. */
  const isUnknown = ref(false)
  const { record: order, state, open: read, reload } = useRecord(load, { failure: '加载订单详情失败:' })
  const loading = computed(() => state.value === 'loading')
  const isMissing = computed(() => state.value === 'missing')
  const { later } = usePageTimers()
  // Whoever has just paid in the shop holds out the code right here.
  onCodeAccepted(reload)

  /** Without the order nobody can say that it worked, or that it did not. */
  const outcome = computed((): Outcome => {
    const status = order.value?.status ?? ORDER.unpaid
    if (status === ORDER.cancelled) return 'canceled'
    if (status === ORDER.refunded) return 'refunded'
    if (status > ORDER.unpaid) return 'success'
    if (isUnknown.value) return 'unknown'
    return hasFailed.value && order.value ? 'fail' : 'waiting'
  })

  function open(query: Record<string, string>): void {
    orderId.value = idOf(query.order_id, query.id, query.order_no)
    isMerchant.value = query.order_type === 'merchant'
    hasFailed.value = !!query.status && !['paid', 'success'].includes(query.status)
    if (orderId.value) return void read(orderId.value, isMerchant.value)
    showToast(t('common.openFromList'))
    later(800, goBack)
  }

  async function load(id: Id, merchant: boolean) {
    try {
      const found = await readOrder(id, merchant)
      isUnknown.value = false
      return found
    } catch (error) {
      isUnknown.value = true
      throw error
    }
  }

  async function refresh(): Promise<void> {
    const before = outcome.value
    await reload()
    if (isUnknown.value) return
    const isPaid = outcome.value === 'success'
    showToast(t(isPaid ? 'payResultPage.refreshPaid' : 'payResultPage.refreshUnpaid'), { done: isPaid && before !== 'success' })
  }

  return { loading, orderId, isMerchant, order, isMissing, outcome, open, refresh }
}
