/** The page of a store: which one it is, at which table the member sits, and what can be done there. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { extractList, orMissing, storeIn } from '@/api/helpers'
import type { StoreRecord } from '@/api/modules/brand'
import { squareApi } from '@/api/modules/square'
import { useRecord } from '@/composables/useRecord'
import { copyText } from '@/utils/clipboard'
import { showToast } from '@/utils/dialog'
import { isNo } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { showPlace } from '@/utils/location/place'
import { openPage, pageUrl } from '@/utils/navigation'
import { scanCode, tableNumberIn } from '@/utils/scan-code'
import { writeStorageSafe } from '@/utils/storage'
import { dial } from '@/utils/dial'
import { claimScanTicket, startScanTicketFlow } from '@/composables/scan-ticket'
import { onSessionChanged } from '@/composables/useSessionChange'
import { readStoreQuery, tableIn } from './codes'
import { offersOf } from './store-offers'
import { otherStoresOf, storeView } from './store-view'

const BOOKING = '/pages/tab-booking/index'

export function useStoreDetail() {
  const storeId = ref(0)
  const tableNo = ref('')
  /** Whoever looks at one store may sit in another: what they order comes to their table. */
  const tableStoreId = ref(0)
  const others = shallowRef<Partial<StoreRecord>[]>([])

  const {
    record,
    state,
    open: load,
    reload,
  } = useRecord(
    async (id: number) => {
      const store = storeIn<Partial<StoreRecord>>(await orMissing(squareApi.getSquareStore(id, {}, true), REFUSED.notThere))
      if (store) void findOthers(store)
      return store
    },
    { failure: '[store-detail] 门店加载失败' },
  )

  /** They are an extra: without them the page is whole. */
  async function findOthers(store: Partial<StoreRecord>): Promise<void> {
    const merchantId = Number(store.merchant_id)
    const answer = merchantId > 0 ? await squareApi.getSquareStores({ merchant_id: merchantId, limit: 10 }, true).catch(() => []) : []
    others.value = otherStoresOf(extractList(answer), { ...store, id: storeId.value })
  }

  /** Answers whether there is a store to show. */
  function open(query: Record<string, string | undefined>): boolean {
    const askedStore = readStoreQuery(query)
    storeId.value = tableStoreId.value = askedStore.storeId
    tableNo.value = askedStore.tableNo
    if (!askedStore.storeId) return false
    void load(askedStore.storeId)
    void startScanTicketFlow(askedStore.scanType, askedStore.storeId)
    return true
  }
  onSessionChanged(claimScanTicket)

  const view = computed(() => record.value && storeView(record.value))
  const offers = computed(() => offersOf({ ...record.value, id: storeId.value }, tableNo.value, tableStoreId.value))
  /** Unless the store says that nobody waits there for a table, or books one. */
  const takesNumbers = computed(() => !isNo(record.value?.queue_enabled) && view.value?.isOpen !== false)
  const takesBookings = computed(() => !!view.value && !isNo(record.value?.reservation_enabled ?? record.value?.queue_enabled))

  /** Only says where one sits: it changes neither the store nor its ticket. */
  async function scanTable(): Promise<void> {
    const scan = await scanCode('table').catch(() => undefined)
    const found = tableIn(scan?.path || scan?.result || '')
    const table = found.tableNo || tableNumberIn(scan?.result)
    if (table) [tableNo.value, tableStoreId.value] = [table, found.storeId || storeId.value]
    if (table) showToast(t('squareStoreDetailPage.tableNoSeated', { no: table }))
    else if (scan?.result) showToast(scan.result)
  }

  function call(): void {
    const phone = view.value?.phone
    if (phone) dial(phone)
    else showToast(t('squareStoreDetailPage.noPhone'))
  }
  const copyAddress = () => view.value?.address && copyText(view.value.address, t('common.copied'))

  function navigate(): void {
    const { latitude = 0, longitude = 0, isGuess, name = '', address = '' } = view.value ?? {}
    if (latitude && longitude) showPlace({ latitude, longitude, isGuess, name, address, scale: 16 }).catch(() => {})
    else showToast(t('squareStoreDetailPage.noLocation'))
  }

  function takeNumber(): void {
    // The booking page also opens without an address, and then remembers the last store.
    writeStorageSafe('last_store_id', String(storeId.value))
    void openPage(pageUrl(BOOKING, { store_id: storeId.value }), { missing: t('squareStoreDetailPage.queueFail') })
  }

  /** A closed store gives no numbers, but keeps a table for another time. */
  const book = () => openPage(pageUrl(BOOKING, { store_id: storeId.value, mode: 'reservation' }))

  return {
    storeId,
    tableNo,
    tableStoreId,
    others,
    view,
    state,
    offers,
    takesNumbers,
    takesBookings,
    open,
    reload,
    scanTable,
    call,
    copyAddress,
    navigate,
    takeNumber,
    book,
  }
}
