/** The member's exchange orders, by where they stand. */
import { computed, ref } from 'vue'
import { ORDER } from '@/api/codes/order'
import { bodyOf } from '@/api/helpers'
import { exchangeApi, type ExchangeOrderCounts } from '@/api/modules/exchange'
import { orderApi } from '@/api/modules/order'
import { useAction } from '@/composables/useAction'
import { useListPage } from '@/composables/useListPage'
import { onCodeAccepted } from '@/composables/useNews'
import { confirmDialog, showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { yuanText } from '@/utils/money'
import { isMerchantOrder, isUnder, type ExchangeOrder, type RecordTab } from './exchange-order'

const say = textsOf('exchangeRecordsPage')
const PAGE_SIZE = 20

/** Only a server that reckons what calling off costs is known to pay back the rest. */
function cancelNote({ is_gift, cancel_fee }: ExchangeOrder): string {
  if (is_gift) return say('cancelGiftContent')
  if (cancel_fee === undefined) return say('cancelIsFinal')
  return cancel_fee ? say('cancelFeeContent', { fee: yuanText(cancel_fee) }) : say('cancelConfirmContent')
}

export function useRecords() {
  const tab = ref<RecordTab>('all')
  /** Nobody knows them until the server has told. */
  const counts = ref<Partial<ExchangeOrderCounts>>({})

  const list = useListPage<ExchangeOrder>(
    (page) => {
      if (page === 1) void loadOrderStatusCounts()
      return exchangeApi.getMyOrders({ page, limit: PAGE_SIZE, ...(tab.value !== 'all' && { status: tab.value }) })
    },
    { keyOf: (order) => `${isMerchantOrder(order)}-${order.id}`, failure: '加载兑换记录失败:' },
  )
  onCodeAccepted(list.reload)
  const shown = computed(() => list.items.value.filter((order) => isUnder(order, tab.value)))
  /** An order that left this tab meanwhile says nothing about what is under it. */
  const state = computed(() =>
    shown.value.length ? list.state.value : list.isRefreshing.value ? 'loading' : list.state.value === 'error' ? 'error' : 'empty',
  )

  async function loadOrderStatusCounts(): Promise<void> {
    try {
      const { total, pending_ship, pending_receive, after_sale } = bodyOf(await exchangeApi.getOrderStatusCounts({ mall: 1 }))
      counts.value = {
        total: Number(total) || 0,
        pending_ship: Number(pending_ship) || 0,
        pending_receive: Number(pending_receive) || 0,
        after_sale: Number(after_sale) || 0,
      }
    } catch (error) {
      logger.warn('加载订单状态统计失败:', error)
    }
  }

  function choose(next: RecordTab) {
    tab.value = next
    return list.reset()
  }

  /** What is asked first, then done, then told. */
  const { run: change } = useAction(ask, {
    unsaid: (_, action) => `exchangeRecordsPage.${action === 'cancel' ? 'cancelFailed' : 'confirmFailed'}`,
    // Also whoever is refused sees how the order stands now.
    afterwards: list.reload,
  })
  async function ask(order: ExchangeOrder, action: 'cancel' | 'confirm') {
    const isCancel = action === 'cancel'
    const sure = await confirmDialog(
      isCancel
        ? {
            title: say('cancelConfirmTitle'),
            note: cancelNote(order),
            yes: say('cancelOrder'),
            no: say('keep'),
            danger: true,
          }
        : {
            title: say('confirmReceive'),
            note: say('confirmContent'),
            yes: say('confirmReceive'),
            no: say('notYet'),
          },
    )
    if (!sure) return
    await (!isCancel ? exchangeApi.confirmReceipt : isMerchantOrder(order) ? exchangeApi.cancelMerchantOrder : orderApi.cancelOrder)(
      order.id,
    )
    showToast(say(isCancel ? 'cancelledToast' : 'confirmedToast'), { done: true })
    const status = isCancel ? ORDER.cancelled : ORDER.completed
    list.items.value = list.items.value.map((row) => (row === order ? { ...row, status, status_text: '' } : row))
  }

  return { tab, counts, shown, state, loadMore: list.loadMore, refresh: list.refresh, choose, change }
}
