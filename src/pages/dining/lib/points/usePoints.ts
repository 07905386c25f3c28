/** A restaurant's corner of gold eggs: what the member has, what a meal brings, and how to earn more. */
import { computed, ref } from 'vue'
import { bodyOf, extractList, storeIn } from '@/api/helpers'
import { brandApi, type StoreRecord } from '@/api/modules/brand'
import { diningApi } from '@/api/modules/dining'
import { squareApi } from '@/api/modules/square'
import { taskApi } from '@/api/modules/task'
import { useRecord } from '@/composables/useRecord'
import { countIn, countOf, flagIn, numberIn, recordOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { writeStorageSafe } from '@/utils/storage'
import { pointsTask } from './tasks'

const SHOWN = 6

export function usePoints() {
  const brandId = ref(0)
  const storeId = ref(0)
  const homepageId = ref(0)

  const balance = useRecord(
    async () => {
      const answer = bodyOf(await diningApi.getBalance(brandId.value ? { brand_id: brandId.value } : undefined))
      return {
        eggs: numberIn(answer, 'available_integral', 'balance', 'integral'),
        today: numberIn(answer, 'today_integral'),
        month: numberIn(answer, 'month_integral'),
      }
    },
    { failure: '[diningPoints] balance 失败' },
  )
  const tasks = useRecord(async () => extractList(await taskApi.getTaskList({ page: 1, limit: SHOWN })).map(pointsTask), {
    failure: '[diningPoints] tasks 失败',
  })
  const home = useRecord(async () => {
    if (!homepageId.value && storeId.value) {
      const store = storeIn<StoreRecord>(await squareApi.getSquareStore(storeId.value, {}, true).catch(() => undefined))
      homepageId.value = countIn(store, 'homepage_id', 'brand_id')
    }
    const id = homepageId.value || brandId.value
    if (!id) return undefined
    const brand = recordOf(bodyOf(await brandApi.getBrandHomeDining(id)).brand)
    const merchantId = numberIn(brand, 'merchant_id')
    if (merchantId) writeStorageSafe('last_merchant_id', String(merchantId))
    const { text, ratio } = brand.dining_rule ?? {}
    return {
      merchantId,
      isOwn: flagIn(brand, 'is_own'),
      name: brand.name ?? '',
      rule: text || (ratio ? t('diningPoints.ruleRatio', { n: ratio }) : ''),
    }
  })

  function open(query: Record<string, string | undefined>): Promise<unknown> {
    brandId.value = countOf(query.brand_id)
    storeId.value = countOf(query.store_id)
    homepageId.value = countOf(query.homepage_id)
    return Promise.all([balance.open(), tasks.open(), home.open()])
  }

  return { brandId, storeId, homepageId, balance, tasks, home: computed(() => home.record.value), open }
}
