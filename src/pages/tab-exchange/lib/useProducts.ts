/** The grid of the mall, eight products at a time. */
import { reactive, ref } from 'vue'
import { extractList, isFullPage } from '@/api/helpers'
import { exchangeApi, type ProductQuery } from '@/api/modules/exchange'
import { normalizeExchangeProduct, type ExchangeProductItem } from '@/components/exchange/product'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { usePagedList } from '@/composables/usePagedList'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { readSnapshot, saveSnapshot } from './snapshot'

const PAGE_SIZE = 8

export interface ProductHooks {
  isOn: () => boolean
  buildProductQuery: (base?: ProductQuery) => ProductQuery
  /** Names the present way to look at the mall, for the few that are worth keeping. */
  snapshotSuffix: () => string | undefined
}

export function useProducts({ isOn, buildProductQuery, snapshotSuffix }: ProductHooks) {
  const benefitStats = reactive({ coupon: 0, digital: 0 })
  const loaded = ref(false)
  /** The products on the page are still those of the choice before. */
  const isOutdated = ref(false)
  const { items, state, refresh, reload, loadMore } = usePagedList<ExchangeProductItem>(
    async (page) => {
      const answer = await exchangeApi.getProductList(buildProductQuery({ page, per_page: PAGE_SIZE }))
      // It takes nothing away that is shown; behind the last page it is the end.
      if (!answer && page === 1 && items.value.length) throw new Error('No answer')
      const stats = answer?.benefit_stats
      if (stats) Object.assign(benefitStats, { coupon: Number(stats.coupon) || 0, digital: Number(stats.digital) || 0 })
      return answer
    },
    {
      hasMore: isFullPage(PAGE_SIZE),
      keyOf: ({ source, id }) => `${source}-${id}`,
      read: (answer) => extractList(answer).map(normalizeExchangeProduct),
    },
  )

  /** Where the member stands is no choice: a few steps leave the list as long as it was. */
  const currentQuery = () => JSON.stringify({ ...buildProductQuery(), latitude: undefined, longitude: undefined })
  /** What was asked for when the products on the page were loaded. */
  let shown = ''
  let loads = 0

  function paint(wantedQuery: string): void {
    const suffix = snapshotSuffix()
    const snapshot = suffix === undefined ? undefined : readSnapshot(suffix)
    if (!snapshot) return
    items.value = snapshot.productList
    Object.assign(benefitStats, snapshot.benefitStats)
    state.value = snapshot.hasMore ? 'more' : 'end'
    shown = wantedQuery
  }

  /** Nobody looks longer at the products of the choice before: another try is offered, and a late answer still counts. */
  const { arm, clear } = useLoadTimeout({
    onTimeout: () => {
      isOutdated.value = false
      items.value = []
      state.value = 'error'
    },
  })

  async function loadProducts(): Promise<void> {
    if (!isOn()) return void (loaded.value = true)
    const load = ++loads
    const wantedQuery = currentQuery()
    if (wantedQuery !== shown) paint(wantedQuery)
    isOutdated.value = wantedQuery !== shown && items.value.length > 0
    clear()
    if (isOutdated.value) arm()
    await refresh()
    if (load !== loads) return
    clear()
    isOutdated.value = false
    loaded.value = true
    if (state.value === 'error') {
      // Products of another choice would pass for those of this one.
      if (wantedQuery !== shown) items.value = []
      // Where nothing is left to show, the page itself says so.
      return items.value.length ? showToast(t('common.loadFailed')) : undefined
    }
    shown = wantedQuery
    const suffix = snapshotSuffix()
    if (suffix !== undefined && items.value.length)
      saveSnapshot(suffix, { productList: items.value, hasMore: state.value === 'more', benefitStats: { ...benefitStats } })
  }

  async function loadMoreProducts(): Promise<void> {
    if (!isOn() || !items.value.length) return
    const isTry = state.value === 'more' || state.value === 'error'
    await loadMore()
    if (isTry && state.value === 'error' && items.value.length) showToast(t('common.loadFailed'))
  }

  /** For a page that comes back, or whose member is found elsewhere. Whoever reads on keeps their place, also while the next products are on their way. */
  async function refreshTop(): Promise<void> {
    if (state.value === 'loadingMore') await loadMore()
    return items.value.length <= PAGE_SIZE || currentQuery() !== shown ? loadProducts() : reload()
  }

  /** What the member did from a card stands there, also where the list was read anew meanwhile. */
  function redraw({ source, id }: ExchangeProductItem, news: Partial<ExchangeProductItem>): void {
    items.value = items.value.map((item) => (item.source === source && item.id === id ? { ...item, ...news } : item))
  }

  /** Another member: the favourites and prices on the cards are not theirs. */
  function resetProducts(): void {
    shown = ''
    items.value = []
  }

  return {
    products: items,
    productState: state,
    isOutdated,
    loaded,
    benefitStats,
    loadProducts,
    loadMoreProducts,
    refreshTop,
    redraw,
    resetProducts,
  }
}
