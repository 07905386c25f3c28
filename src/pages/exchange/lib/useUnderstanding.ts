/** What is known of one product: read once, quietly, for members and visitors alike. */
import { computed, ref, shallowRef } from 'vue'
import type { ProductUnderstanding, SimilarProduct } from '@/api/modules/exchange'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { getAccessToken } from '@/utils/auth'
import { API_BASE_URL } from '@/utils/build-env'
import { formatCount } from '@/utils/gold-eggs'
import { t, type TextKey } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import type { ApiEnvelope } from '@/utils/request'
import { toPlainValues } from '@/utils/request/plain-values'
import { readNewest } from '@/utils/request/readings'
import { noteRewards } from '@/utils/request/rewards'

/** Types of products: 1 the mall's, 3 those of brand shops. The pages of type 2 stand elsewhere. */
const ELSEWHERE = 2
const BRAND_SHOP = 3
const USUAL_REWARD = 20
const WELL_KNOWN = 55

export type EggHint = { kind: 'login' | 'enough' | 'short'; text: string } | undefined

/** No eggs are a reason to log in, but not for somebody who has. */
export function eggHint({ product, actions }: ProductUnderstanding): EggHint {
  const mine = Number(actions?.my_integral) || 0
  const price = Number(product?.integral_price) || 0
  if (!price) return undefined
  if (!mine && !(actions?.my_integral === 0 && getAccessToken())) return { kind: 'login', text: t('productUnderstandPage.loginHint') }
  return mine >= price
    ? {
        kind: 'enough',
        text: t('productUnderstandPage.enoughHint', { mine: formatCount(mine), n: actions?.enough_to_buy ?? Math.floor(mine / price) }),
      }
    : { kind: 'short', text: t('productUnderstandPage.notEnoughHint', { n: formatCount(price - mine) }) }
}

export const gradeKey = (grade?: string): TextKey =>
  `productUnderstandPage.grade${(['A', 'B', 'C'] as const).find((one) => one === grade) ?? 'D'}`
export const sourceKey = ({ review_status, completeness_score = 0 }: NonNullable<ProductUnderstanding['profile']>): TextKey =>
  review_status === 1 || completeness_score > WELL_KNOWN ? 'productUnderstandPage.sourceRule' : 'productUnderstandPage.sourceManual'

export function useUnderstanding() {
  const type = ref(1)
  const id = ref(0)
  const isLoading = ref(true)
  /** The server did not say whether there is such a product. What was known stays. */
  const hasFailed = ref(false)
  const record = shallowRef<ProductUnderstanding>()
  const reward = computed(() => Number(/(\d+)\s*(?:金蛋|gold egg)/.exec(record.value?.notes?.empty_hint ?? '')?.[1] ?? USUAL_REWARD))

  /** A late answer still counts. */
  const patience = useLoadTimeout({
    onTimeout: () => {
      isLoading.value = false
      hasFailed.value = true
    },
  })

  async function loadProductUnderstanding(): Promise<void> {
    const token = getAccessToken()
    isLoading.value = true
    patience.arm()
    try {
      const url = `${API_BASE_URL}/products/${type.value}/${id.value}/understand`
      const { statusCode, body } = await readNewest(url, async () => {
        const answer = await callPlatform('request', { url, method: 'GET', ...(token && { header: { Authorization: `Bearer ${token}` } }) })
        const body = toPlainValues((answer.data || {}) as ApiEnvelope<ProductUnderstanding | undefined>)
        noteRewards(body)
        return { statusCode: answer.statusCode, body }
      })
      hasFailed.value = statusCode >= 500
      const { code, data } = body
      if (!hasFailed.value) record.value = code === 200 && data?.found === true ? data : undefined
    } catch {
      hasFailed.value = true
    }
    patience.clear()
    isLoading.value = false
  }

  function open(query: Record<string, string>): Promise<void> {
    type.value = Number(query.type || 1)
    id.value = Number(query.id) || 0
    return loadProductUnderstanding()
  }

  const openDetail = () =>
    type.value === ELSEWHERE
      ? undefined
      : openPage(pageUrl('/pages/exchange/detail', { id: id.value, source: type.value === BRAND_SHOP && 'merchant' }))
  const openSimilar = (other: SimilarProduct) =>
    Number(other.type) === ELSEWHERE ? undefined : openPage(pageUrl('/pages/exchange/understand', { type: other.type, id: other.id }))

  return { isLoading, hasFailed, record, reward, open, loadProductUnderstanding, openDetail, openSimilar }
}
