/** The figures of a brand's reputation and what its guests wrote. */
import { ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { useRowAction } from '@/composables/useRowAction'
import { useListPage } from '@/composables/useListPage'
import { getAccessToken } from '@/utils/auth'
import { flagIn, numberOf, presentIn } from '@/utils/fields'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { hushFailure } from '@/utils/request/failure-words'
import { readBrandQuery } from './brand-query'
import { lastPageOf } from './brand-product'
import { emptyStats, mergeStats, reviewItem, withSummary, type BrandReviewItem } from './reviews'

const PAGE = 10

export function useBrandReviews() {
  const ids = ref({ brandId: 0, homepageId: 0 })
  const stats = shallowRef(emptyStats())
  const hasStats = ref(false)

  const list = useListPage(
    async (page) => (ids.value.brandId ? brandApi.getBrandReviews({ brand_id: ids.value.brandId, page, page_size: PAGE }) : []),
    {
      open: (rawQuery) => {
        const { brandId, homepageId } = readBrandQuery(rawQuery)
        ids.value = { brandId, homepageId }
      },
      beside: () => loadStats(),
      // Only answers that still count are read.
      read: (answer) => {
        const reviews = extractList(answer).map(reviewItem)
        if (!Array.isArray(answer)) stats.value = withSummary(stats.value, answer, reviews.length)
        return reviews
      },
      hasMore: (answer, page) => page < lastPageOf(answer) && extractList(answer).length > 0,
    },
  )

  async function loadStats(): Promise<void> {
    const { brandId, homepageId } = ids.value
    if (!brandId) return
    try {
      const answer = await brandApi.getBrandReviewStats({ brand_id: brandId, homepage_id: homepageId })
      stats.value = mergeStats(stats.value, answer)
      hasStats.value = true
    } catch (error) {
      // The reviews stand without them.
      hushFailure()
      logger.warn('品牌口碑加载失败:', error)
    }
  }
  const refresh = () => Promise.all([loadStats(), list.refresh()])

  const { run: like } = useRowAction(async ({ id, ...before }: BrandReviewItem) => {
    if (!getAccessToken()) return void openLogin()
    const answer = bodyOf(await brandApi.likeBrandReview({ review_id: id }))
    // Whatever the server leaves unsaid is what was asked for.
    const liked = presentIn(answer, 'liked') === undefined ? !before.liked : flagIn(answer, 'liked')
    const like_count = numberOf(answer.like_count, Math.max(0, before.like_count + Number(liked) - Number(before.liked)))
    list.items.value = list.items.value.map((review) => (review.id === id ? { ...review, liked, like_count } : review))
  })

  return { ...list, ids, stats, hasStats, refresh, like }
}
