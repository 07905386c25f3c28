/** Goods that a distributor can recommend: finding them, and recommending one. */
import { computed, ref, shallowRef } from 'vue'
import { isRefused } from '@/api/codes'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { bodyOf } from '@/api/helpers'
import { distributionApi } from '@/api/modules/distribution'
import { exchangeApi } from '@/api/modules/exchange'
import { useAction } from '@/composables/useAction'
import { useListPage } from '@/composables/useListPage'
import { confirmDialog, showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { isRefusal } from '@/utils/request/errors'
import { hushFailure } from '@/utils/request/failure-words'
import { ifDistributor, rowsIn } from '../answers'
import { useSearch } from '../useSearch'
import { arranged, CATEGORIES, promotedGood, type PromotedGood, type Sort } from './good'

const say = textsOf('distributionProductsPage')

export function useGoods() {
  const { keyword, askedKeyword, confirm, narrow } = useSearch()
  const category = ref('all')
  const sort = ref<Sort>('default')
  const isRising = ref(false)
  const categories = ref<string[]>([])
  const isNone = ref(false)
  /** What is just being shared. */
  const shared = shallowRef<PromotedGood>()

  const { items, state, loadMore, reset } = useListPage<PromotedGood>(
    async (page): Promise<unknown> => {
      const answer = await ifDistributor(
        exchangeApi.getProductList({
          promotable: 1,
          page,
          per_page: 20,
          ...(category.value !== 'all' && { category: category.value }),
          ...(askedKeyword.value && { keyword: askedKeyword.value }),
          sort_by: sort.value,
          sort_order: sort.value === 'price' && isRising.value ? 'asc' : 'desc',
        }),
      )
      isNone.value = !answer && !items.value.length
      const offered: unknown = answer?.categories ?? bodyOf(answer).categories
      categories.value = CATEGORIES.filter((name) => !Array.isArray(offered) || offered.includes(name))
      return answer
    },
    { read: (answer) => rowsIn(answer).map(promotedGood), keyOf: ({ key }) => key, live: true, failure: '加载推广商品失败:' },
  )

  function search() {
    confirm()
    return reset()
  }
  function chooseCategory(id: string | number) {
    category.value = String(id)
    return search()
  }
  /** A second tap on the price turns the order around. */
  function chooseSort(id: string | number) {
    if (id === 'price') isRising.value = sort.value === 'price' && !isRising.value
    sort.value = id as Sort
    return search()
  }

  const { run: promote } = useAction(async (good: PromotedGood) => {
    const { name } = good
    const isSure = await confirmDialog({
      title: say('promoteConfirmTitle'),
      note: say('promoteConfirmContent', { name }),
      yes: say('promoteNow'),
      no: say('notNow'),
    })
    if (!isSure) return
    // A server that keeps no list of them refuses it: the mark then lasts as long as the page.
    await distributionApi.track({ type: 'promote', product_id: good.id }).catch((error: unknown) => {
      if (!isRefusal(error) || isRefused(error, DISTRIBUTION_REFUSED.notDistributor)) throw error
      hushFailure()
    })
    items.value = items.value.map((row) => (row.key === good.key ? { ...row, isPromoted: true } : row))
    showToast(say('promoteSuccess'), { done: true })
    shared.value = good
  })

  const shown = computed(() =>
    arranged(
      narrow(items.value, ({ name }) => [name]),
      category.value,
      sort.value,
      isRising.value,
    ),
  )

  return {
    keyword,
    category,
    categories,
    sort,
    isRising,
    isNone,
    items,
    shown,
    state,
    shared,
    loadMore,
    search,
    chooseCategory,
    chooseSort,
    promote,
  }
}
