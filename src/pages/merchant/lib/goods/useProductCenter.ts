/** The merchant's own products: found, sorted, and taken off the shelf or put back. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf, extractList, isFullPage } from '@/api/helpers'
import { merchantApi, type MerchantProduct, type ProductCategory } from '@/api/modules/merchant'
import { useListPage } from '@/composables/useListPage'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { useRowAction } from '@/composables/useRowAction'
import { showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { ownGoods } from './own-goods'

/**
 * Both the page size asked for and the measure that isFullPage gets: were they to differ, the end
 * of the list would be misjudged.
 */
const PAGE_SIZE = 20
const TYPING_PAUSE = 500

/** One tap leads to the next, and from the last to the first. */
export const SORTS = [
  { id: 'default', label: 'sortDefault' },
  { id: 'sales', label: 'sortSales' },
  { id: 'price_asc', label: 'sortAsc' },
  { id: 'price_desc', label: 'sortDesc' },
  { id: 'stock', label: 'sortStock' },
] as const

const FIGURES = [
  ['statAll', 'total'],
  ['statOnSale', 'onSale'],
  ['statOffShelf', 'offShelve'],
  ['statLowStock', 'lowStock'],
] as const

const say = textsOf('merchantProductCenterPage')

export function useProductCenter() {
  const keyword = ref('')
  const category = ref<string | number>('all')
  const sort = shallowRef<(typeof SORTS)[number]>(SORTS[0])
  const { later } = usePageTimers()

  // Stats and categories are records of their own, so the list can be read anew without them.
  const { record: stats, open: readStats } = useRecord(async () => bodyOf(await merchantOnly(merchantApi.getProductStats())))
  const { record: categories, open: readCategories } = useRecord(
    async () => extractList(await merchantOnly(merchantApi.getProductCategories())) as ProductCategory[],
  )
  // Keyword, category and sort are read when a page is asked for. Changing one of them sends
  // nothing by itself: the functions below call reset for that.
  const { items, state, loadMore, reload, reset } = useListPage<MerchantProduct>(
    (page) =>
      merchantOnly(
        merchantApi.getCurrentMerchantProducts({
          page,
          per_page: PAGE_SIZE,
          keyword: keyword.value.trim(),
          category: category.value,
          sort: sort.value.id,
        }),
      ),
    {
      beside: () => Promise.all([readStats(), readCategories()]),
      read: (answer) => extractList(answer).map(ownGoods),
      // The total beside the list may be that of all products, whatever part of them was asked for.
      hasMore: isFullPage(PAGE_SIZE),
      failure: '加载商品失败:',
    },
  )

  // A dash stands for figures that have not come; a field missing from stats that did come counts
  // as 0. With { total: 12 } the row reads 12, 0, 0, 0.
  const figures = computed(() => FIGURES.map(([key, field]) => ({ key, figure: stats.value ? (stats.value[field] ?? 0) : '–' })))
  // Until the categories are there, only the chip for all is shown. An "all" that the server lists
  // itself is dropped, so that the id does not occur twice.
  const chips = computed(() => [
    { id: 'all', name: t('common.all') },
    ...(categories.value ?? []).map(({ id, name }) => ({ id, name })).filter(({ id }) => String(id) !== 'all'),
  ])

  // Does nothing at first, so that searchNow and search may call it before anything waits.
  let stopWaiting = () => {}
  /** What stands around the list may not have come with it. */
  function readAnew(): void {
    if (!stats.value) void readStats()
    if (!categories.value) void readCategories()
    void reset()
  }
  function searchNow(): void {
    // A pause still running from typing would otherwise ask the server a second time.
    stopWaiting()
    readAnew()
  }
  function search(text: string): void {
    keyword.value = text
    stopWaiting()
    // Each letter starts the pause again: letters at 0, 200 and 400 ms lead to one search, at 900
    // ms.
    stopWaiting = later(TYPING_PAUSE, readAnew)
  }
  function chooseCategory(id: string | number = 'all'): void {
    category.value = id
    searchNow()
  }
  function nextSort(): void {
    // indexOf needs the very object from SORTS, which shallowRef hands back. A deep ref would give
    // a proxy, found at -1, and each tap would land on the default. From the last, (4 + 1) % 5 is
    // 0.
    sort.value = SORTS[(SORTS.indexOf(sort.value) + 1) % SORTS.length]!
    searchNow()
  }

  const { isBusy: isSwitching, run: switchShelf } = useRowAction(
    async ({ id, status }: MerchantProduct) => {
      // Whatever is not 1, a missing status included, counts as off the shelf and is put back.
      const next = status === 1 ? 0 : 1
      // The row changes only after the server has agreed; if this throws, the list stays as it was
      // and no toast tells of success.
      await merchantApi.updateProductStatus(id, next)
      // Whatever becomes of reading the list anew: a second tap must not do the same again.
      items.value = items.value.map((product) => (product.id === id ? { ...product, status: next } : product))
      showToast(say(next ? 'onToast' : 'statOffShelf'), { done: true })
    },
    { failure: '切换商品状态失败:', afterwards: () => Promise.all([readStats(), reload()]) },
  )

  return {
    brandId: computed(() => stats.value?.brand_id),
    figures,
    chips,
    items,
    state,
    loadMore,
    keyword,
    category,
    sort,
    search,
    searchNow,
    chooseCategory,
    nextSort,
    isSwitching,
    switchShelf,
  }
}
