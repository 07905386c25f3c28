/** The parcels of a shop: what waits, what has left, and sending one order or all of one person. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { merchantApi, type DeliverOrder, type DeliveryCounts } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { onShopNews } from '@/composables/useNews'
import { usePagedList } from '@/composables/usePagedList'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { numberIn, presentIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { callPlatform } from '@/utils/platform'
import { requestKeys } from '@/utils/request-key'
import { COURIERS } from './couriers'

const PAGE_SIZE = 20
const TYPING_PAUSE = 500

const say = textsOf('merchantMobileDeliveryPage')

/** What goes there can go in one parcel. */
const placeOf = ({ receiver_name, receiver_phone, receiver_address }: DeliverOrder) =>
  JSON.stringify([receiver_name, receiver_phone, receiver_address])

/** `ownOnly` decides what somebody without a shop gets. */
export function useDelivery(ownOnly = merchantOnly) {
  const tab = ref('pending')
  const keyword = ref('')
  const { later } = usePageTimers()
  const {
    record,
    state: countState,
    open: readCounts,
  } = useRecord(async () => bodyOf(await ownOnly(merchantApi.getDeliveryStats())) as Partial<DeliveryCounts>)
  const figure = (name: keyof DeliveryCounts) => numberIn(record.value, name)
  const counts = computed<DeliveryCounts>(() => ({
    pending: figure('pending'),
    today: figure('today'),
    total: figure('total'),
    returns: figure('returns'),
    all: figure('all'),
  }))
  // The tab and the keyword are read when a page is asked for, so they have to be set before the
  // list is started anew.
  const { items, state, loadMore, refresh, reload, reset } = usePagedList<DeliverOrder>(
    (page) => ownOnly(merchantApi.getDeliverList({ status: tab.value, keyword: keyword.value, page, per_page: PAGE_SIZE })),
    { failure: '加载发货列表失败:' },
  )
  /** What one packs first: the order that has waited longest. Only the list of those that wait begins with it. */
  const next = computed(() => (tab.value === 'pending' ? items.value[0]?.id : undefined))
  const load = () => Promise.all([readCounts(), refresh()])
  // Counts and list are read together, so that the figures and the orders below them don't drift
  // apart.
  const readAgain = () => Promise.all([readCounts(), reload()])
  onShopNews(readAgain)

  // Does nothing until a search has set a timer, so it can be called at any time.
  let stopWaiting = () => {}
  function readAnew(): void {
    // A search still waiting would otherwise start the list a second time.
    stopWaiting()
    void reset()
  }
  // The keyword changes at once, the list only after a pause in typing. Each letter drops the
  // timer of the one before, so three typed quickly lead to a single reading.
  function search(text: string): void {
    keyword.value = text
    stopWaiting()
    stopWaiting = later(TYPING_PAUSE, reset)
  }
  function choose(id: string | number): void {
    tab.value = String(id)
    readAnew()
  }

  // The order whose form is open, undefined while none is. Sending relies on it, so prepare has to
  // come first.
  const order = shallowRef<DeliverOrder>()
  const draft = reactive({ courier: '', number: '', remark: '', together: false })
  const once = requestKeys()
  const keptForm = useKeptForm()
  // What was typed is kept under the order's id, apart from that of other orders. Sending together
  // isn't kept but switched off each time, so that a choice made for one person doesn't carry over
  // to the next order.
  function prepare(chosen: DeliverOrder): void {
    keptForm.begin(`parcel_${chosen.id}`, draft, { courier: '', number: '', remark: '' })
    draft.together = false
    order.value = chosen
  }
  // The draft stays: only a parcel that was sent makes the form forget it.
  function close(): void {
    order.value = undefined
  }

  const { busy, run: send } = useAction(
    async () => {
      // An empty or unknown code finds no courier. Both this and the number are checked before a
      // request is built.
      const courier = COURIERS.find(({ code }) => code === draft.courier)
      if (!courier) return showToast(say('selectLogistics'))
      const tracking_no = draft.number.trim()
      if (!tracking_no) return showToast(say('trackingNoPlaceholder'))
      const body = once({
        order_id: order.value!.id,
        logistics_code: courier.code,
        logistics_name: courier.name,
        tracking_no,
        remark: draft.remark.trim(),
      })
      // Settled before the call and used again after it, so that the marks and the message fit
      // what was sent. With one order waiting, a ticked box still sends a single parcel.
      const isBatch = draft.together && counts.value.pending > 1
      await (isBatch ? merchantApi.batchDeliver(body) : merchantApi.submitDeliver(body))
      // Whatever becomes of reading the list anew: the same parcel must not be sent twice.
      const place = placeOf(order.value!)
      // The order itself is known by its id, the others of a batch by the same name, phone and
      // address. If orders 1 and 2 agree in all three and order 3 has another phone, a batch from
      // order 1 marks 1 and 2. Only orders already loaded can be marked.
      const isPacked = (each: DeliverOrder) => each.id === body.order_id || (isBatch && placeOf(each) === place)
      items.value = items.value.map((each) => (isPacked(each) ? { ...each, is_sent: true } : each))
      // Reached only when the server has accepted the parcel. A failed call leaves before this,
      // with the form open and its draft kept for another try.
      keptForm.forget()
      close()
      showToast(say(isBatch ? 'batchSuccess' : 'deliverSuccess'), { done: true })
      void callPlatform('vibrateShort', { type: 'light' }).catch(() => {})
    },
    { failure: '发货失败:', afterwards: readAgain },
  )

  return {
    load,
    /** Not every server lists what comes back. */
    hasReturns: computed(() => presentIn(record.value, 'returns') !== undefined),
    isCounted: computed(() => !!record.value),
    countState,
    counts,
    tab,
    keyword,
    items,
    next,
    state,
    loadMore,
    search,
    readAnew,
    choose,
    order,
    draft,
    prepare,
    close,
    busy,
    send,
  }
}
