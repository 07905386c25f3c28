/** What guests say about the shop, how they rate it, and answering them. */
import { computed, reactive, ref, watch } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { merchantApi, merchantApiModule, type ReviewStats } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { useListPage } from '@/composables/useListPage'
import { useRecord } from '@/composables/useRecord'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { merchantOnly, orNothing } from '@/subjects/merchants/merchant-only'
import { shopReview, type ShopReview } from '@/subjects/merchants/shop-review'

const STARS = [5, 4, 3, 2, 1]

export function useReviews() {
  const merchantId = ref('')
  const filter = ref('all')
  const {
    record: stats,
    state: statsState,
    open: loadStats,
  } = useRecord<Partial<ReviewStats>>(
    async () => {
      const answer = merchantApiModule.getMerchantReviewStats()
      if (!merchantId.value) return bodyOf(await merchantOnly(answer))
      // The figures are always those of one's own shop: whoever reads about another one gets none.
      const ownStats: Partial<ReviewStats> = bodyOf(await orNothing(answer))
      return String(ownStats.brand_id ?? merchantId.value) === merchantId.value ? ownStats : {}
    },
    { failure: '加载评价统计失败:' },
  )
  const { refresh: readStats } = useRefreshOnShow(loadStats, { mount: false })
  const { items, state, reload, reset, loadMore } = useListPage<ShopReview>(
    (page) =>
      merchantApi.getMerchantReviews({
        page,
        per_page: 20,
        ...(merchantId.value && { merchant_id: merchantId.value }),
        ...(filter.value !== 'all' && { filter: filter.value }),
      }),
    {
      open: ({ merchant_id = '' }) => {
        merchantId.value = merchant_id
      },
      beside: readStats,
      read: (answer) => extractList(answer).map(shopReview),
      failure: '加载评价失败:',
    },
  )

  const total = computed(() => numberOf(stats.value?.total_count))
  const average = computed(() => numberOf(stats.value?.average_rating))
  const bars = computed(() =>
    STARS.map((stars) => {
      const count = numberOf(stats.value?.rating_distribution?.[stars])
      return { stars, filter: `rating_${stars}`, count, share: Math.min(100, (100 * count) / (total.value || 1)) }
    }),
  )
  /** An empty filter keeps the way back. */
  const hasFilters = computed(() => total.value > 0 || items.value.length > 0 || filter.value !== 'all')

  function choose(next: string) {
    if (next === filter.value) return
    filter.value = next
    void reset()
  }

  /** Only its own people see the figures of a shop, and answer what is said about it. */
  const isMerchant = computed(() => !merchantId.value || stats.value?.total_count !== undefined)
  const isKnown = computed(() => !!stats.value)
  /** Nobody knows then whether the shop is one's own. */
  const isLost = computed(() => !isMerchant.value && statsState.value === 'error')
  const shopId = computed(() => merchantId.value || stats.value?.brand_id)

  const answered = ref<ShopReview>()
  const words = ref('')
  const keptForm = useKeptForm()
  watch(answered, (review) => review && keptForm.begin(`reply_${review.id}`, reactive({ words }), { words: '' }))
  const { busy: isReplying, run: reply } = useAction(
    async () => {
      if (!words.value.trim()) return showToast(t('merchantReviewPage.replyRequiredToast'))
      const { id } = answered.value!
      await merchantApi.replyMerchantReview(id, words.value)
      // Whatever becomes of reading the list anew: nobody is asked to answer twice.
      items.value = items.value.map((review) => (review.id === id ? { ...review, reply: words.value } : review))
      keptForm.forget()
      answered.value = undefined
      showToast(t('merchantReviewPage.replySuccessToast'), { done: true })
    },
    { failure: '回复评价失败:', afterwards: reload },
  )

  return {
    filter,
    items,
    state,
    total,
    average,
    bars,
    hasFilters,
    isMerchant,
    isKnown,
    isLost,
    shopId,
    answered,
    words,
    isReplying,
    choose,
    loadMore,
    readStats,
    reply,
  }
}
