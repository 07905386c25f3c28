/** The merchant's own brand. Until the server has told of it, or where there is none, a sample stands in its place. */
import { computed } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi, type BrandPromotion, type OwnBrandRecord } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { brandOf } from '@/subjects/brands/brand'
import { showToast } from '@/utils/dialog'
import { rowsOf, toldIn, withoutNulls } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { hushFailure } from '@/utils/request/failure-words'

const SAMPLE = {
  name: '示例品牌',
  cover_image: '/static/images/covers/activity-market.png',
  followers: 12800,
  fans: 56800,
  isFollowed: false,
}

/** The words for it may be English. */
export const isRunning = ({ status, status_key }: BrandPromotion) => (status_key ? status_key === 'ongoing' : status === '进行中')

/** One call tells of it in the names of this page, or in those of the brand's public one, where some lists are mere counts. */
function ownBrandOf(answer: OwnBrandRecord): OwnBrandRecord {
  const { id, name, logo, cover, isFollowed } = brandOf(answer)
  return {
    ...answer,
    id: id || undefined,
    name: name || undefined,
    logo,
    ...(cover && { cover_image: cover }),
    isFollowed: isFollowed || !!answer.isFollowed,
    // Named without a number, there are none: that of the sample isn't for a real brand then.
    followers: toldIn(answer, 'followers', 'followers_count', 'fans_count') ?? ('followers' in answer ? 0 : undefined),
    fans: toldIn(answer, 'fans', 'fans_count') ?? ('fans' in answer ? 0 : undefined),
    stores: rowsOf(answer.stores),
    goods: rowsOf(answer.goods),
    activities: rowsOf(answer.activities),
    feeds: rowsOf(answer.feeds),
  }
}

export function useOwnBrand() {
  const { record, state, open } = useRecord(
    async () => {
      try {
        const answer = bodyOf(await brandApi.getDetail()) as OwnBrandRecord
        return Object.keys(answer).length ? withoutNulls(ownBrandOf(answer)) : undefined
      } catch (error) {
        hushFailure()
        showToast(t('brandProfilePage.loadFailedToast'))
        throw error
      }
    },
    { failure: '加载品牌数据失败:', keeps: true },
  )
  const brand = computed(() => ({ ...SAMPLE, ...record.value }))
  /** Of the brand itself alone. */
  const toldBrand = computed(() => record.value ?? {})

  /** Shown at once, and taken back when the server does not do it. */
  const { run: follow } = useAction(async () => {
    const { id, isFollowed } = brand.value
    if (!id) return
    const show = (followed: boolean) => {
      record.value = { ...record.value, isFollowed: followed }
    }
    show(!isFollowed)
    try {
      await (isFollowed ? brandApi.unfollow : brandApi.follow)({ brand_id: id })
    } catch (error) {
      show(isFollowed)
      throw error
    }
  })

  return { brand, toldBrand, isLoaded: computed(() => !!record.value), state, open, follow }
}
