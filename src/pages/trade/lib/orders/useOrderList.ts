/** The member's orders, by where they stand and what was searched for. */
import { ref } from 'vue'
import { ORDER } from '@/api/codes/order'
import { bodyOf, extractList } from '@/api/helpers'
import { orderApi, type OrderRecord } from '@/api/modules/order'
import type { Id } from '@/api/types'
import { useAction } from '@/composables/useAction'
import { useListPage } from '@/composables/useListPage'
import { showToast } from '@/utils/dialog'
import { ORDER_SEARCHES } from '@/subjects/members/member-keys'
import { toOrder, type Order } from '@/subjects/orders/order'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { t } from '@/utils/i18n'
import { whileLoading } from '@/utils/request'

/**
 * Limits the remembered words, both when they are read and when one is added. The page size of the
 * request is a number of its own.
 */
const MOST = 10
export const ORDER_FILTERS = ['all', 'pending', 'processing', 'shipped', 'completed', 'cancelled'] as const

/** What the member's page calls them. */
const ASKED: Record<string, (typeof ORDER_FILTERS)[number]> = {
  pending_ship: 'processing',
  pending_receive: 'shipped',
  pending_review: 'completed',
}

/**
 * Held while the member is being asked; answer() reads the action and the order from it. There,
 * whatever is not 'cancel' confirms receipt, so a third action needs a branch of its own.
 */
export interface Question {
  action: 'cancel' | 'confirm'
  orderId: Id
  note?: string
}

export function useOrderList() {
  const filter = ref('all')
  const keyword = ref('')
  const counts = ref<Record<string, number>>({})
  const history = ref<string[]>([])
  const isSearching = ref(false)
  const question = ref<Question>()

  const list = useListPage<Order>(
    async (page) => {
      // The filter and the word are read when the request is made, so whoever changes one has to
      // reset the list afterwards, as choose, search and showAll do.
      const answer = await orderApi.getOrderList({ page, status: filter.value, keyword: keyword.value, per_page: 10 })
      const { status_counts } = bodyOf(answer)
      // Merged, not replaced: an answer without counts, or with only some, leaves the others
      // standing.
      counts.value = { ...counts.value, ...status_counts }
      return answer
    },
    {
      open,
      // An unpaid one ends by itself, and shops send while nobody looks.
      live: true,
      read: (answer) => extractList<OrderRecord>(answer).map(toOrder),
      failure: '加载订单列表失败:',
    },
  )

  // Translates the status that the page was opened with: 'pending_ship' becomes 'processing', and
  // a name that ASKED lacks becomes 'all'. It only prepares the state and asks for no orders
  // itself.
  function open({ status = '' }: { status?: string } = {}) {
    filter.value = ASKED[status] ?? 'all'
    const stored = readStorageSafe<unknown>(ORDER_SEARCHES, [])
    history.value = (Array.isArray(stored) ? (stored as string[]) : []).slice(0, MOST)
  }
  function choose(next: string | number) {
    filter.value = String(next)
    return list.reset()
  }

  function search(text: string) {
    const wantedWord = text.trim()
    if (!wantedWord) return
    // The old entry is dropped before the cut, so with ten words remembered, searching one of them
    // again loses none.
    history.value = [wantedWord, ...history.value.filter((entry) => entry !== wantedWord)].slice(0, MOST)
    writeStorageSafe(ORDER_SEARCHES, history.value)
    keyword.value = wantedWord
    isSearching.value = false
    return list.reset()
  }
  function showAll() {
    keyword.value = ''
    return list.reset()
  }
  // Clears the stored words and the shown ones, but not the current keyword, so the list stays
  // narrowed.
  function forget() {
    removeStorageSafe(ORDER_SEARCHES)
    history.value = []
  }

  const { busy, run: answer } = useAction(
    async () => {
      // Needs an open question. Both values are taken before the first wait, so a later change of
      // the question cannot mix up the order.
      const { action, orderId } = question.value!
      // If the request fails, nothing below runs: no success toast, and the question stays open
      // for another try.
      await whileLoading(t('orderListPage.processingToast'), async () => {
        await (action === 'cancel' ? orderApi.cancelOrder(orderId) : orderApi.confirmReceive({ order_id: orderId }))
      })
      showToast(t('orderListPage.opSuccess'), { done: true })
      question.value = undefined
      const status = action === 'cancel' ? ORDER.cancelled : ORDER.completed
      // Shows the new state without waiting for the reload. The status text is emptied because it
      // still describes the old status.
      list.items.value = list.items.value.map((order) => (order.id === orderId ? { ...order, status, status_text: '' } : order))
    },
    {
      // The reload has to finish before the emptiness is looked at, or the old rows would still
      // count.
      afterwards: async () => {
        await list.reload()
        // What has come stands among the completed orders now, where it can be reviewed.
        if (filter.value === 'shipped' && list.isEmpty.value) await choose('completed')
      },
    },
  )

  return { ...list, filter, keyword, counts, history, isSearching, question, busy, choose, search, showAll, forget, answer }
}
