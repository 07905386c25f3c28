/** What a brand gives away, and what the member has of it. */
import { computed, reactive, ref } from 'vue'
import { bodyOf, orRefused } from '@/api/helpers'
import { brandApi, type BrandBenefit, type BrandBenefits, type BrandQuery } from '@/api/modules/brand'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { useRowAction } from '@/composables/useRowAction'
import { isAlreadyClaimed } from '@/subjects/sales/coupon'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { flagIn, numberIn, presentIn, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { hushFailure } from '@/utils/request/failure-words'
import { knownPlace } from '../known-place'

export const benefitOf = (benefit: Foreign<BrandBenefit>) =>
  ({
    ...benefit,
    id: numberIn(benefit, 'id'),
    kind: textIn(benefit, 'kind') || 'digital',
    title: textIn(benefit, 'title', 'name'),
    worth: [textIn(benefit, 'value'), textIn(benefit, 'condition')].filter(Boolean).join(' · '),
    product_id: numberIn(benefit, 'product_id'),
    remain_count: numberIn(benefit, 'remain_count'),
    /** Where nobody says how many are left, some may be. */
    isGone: presentIn(benefit, 'remain_count') !== undefined && !numberIn(benefit, 'remain_count'),
    expire_days: numberIn(benefit, 'expire_days'),
    claimed: flagIn(benefit, 'claimed'),
  }) as BrandBenefit & {
    title: string
    worth: string
    product_id: number
    remain_count: number
    isGone: boolean
    expire_days: number
    claimed: boolean
  }
export type Benefit = ReturnType<typeof benefitOf>

export const keyOf = ({ kind, id }: Pick<BrandBenefit, 'kind' | 'id'>) => `${kind}-${id}`

export function useBrandBenefits() {
  const ids = ref<BrandQuery>({})
  const tab = ref('available')
  const { later } = usePageTimers()

  const { record, state, reload } = useRecord(async () => {
    if (!Object.keys(ids.value).length) return undefined
    const place = knownPlace()
    const { benefits, my } = bodyOf<BrandBenefits>(await orRefused(brandApi.getBrandBenefits({ ...ids.value, ...place }, true, true)))
    return { benefits: reactive(rowsOf(benefits).map(benefitOf)), my: rowsOf(my).map(benefitOf), place }
  })

  function open(askedIds: BrandQuery, wantedTab = ''): Promise<void> {
    ids.value = askedIds
    tab.value = ['mine', 'my'].includes(wantedTab) ? 'mine' : 'available'
    return reload()
  }

  const openPickup = (orderId?: number) => orderId && openPage(pageUrl('/pages/trade/popup-store/pickup', { orderId }))

  /** Gives the order that waits in a machine, if there is one. */
  async function take({ id, kind, product_id }: Benefit): Promise<number | undefined> {
    if (kind === 'coupon') {
      await brandApi.claimFeaturedCoupon({ coupon_id: id }).catch((error: unknown) => {
        // The answer to the tap before was lost.
        if (!isAlreadyClaimed(error)) throw error
        hushFailure()
      })
      return undefined
    }
    const { order_id } = bodyOf(
      await (kind === 'device'
        ? // From where its machine was named, or it would wait in another one.
          brandApi.claimDeviceBenefit({ ...ids.value, ...record.value?.place, product_id: product_id || id })
        : brandApi.claimBrandBenefit({ ...ids.value, kind, id, batch_id: id })),
    )
    return order_id
  }

  const { isBusy: isClaiming, run: claim } = useRowAction(
    async (benefit: Benefit) => {
      if (!getAccessToken()) return void openLogin()
      const orderId = await take(benefit)
      benefit.claimed = true
      showToast(t('brandBenefitPage.got'), { done: true })
      if (orderId) later(400, () => openPickup(orderId))
    },
    { keyOf, afterwards: reload },
  )

  return {
    tab,
    state,
    record,
    shown: computed(() => record.value?.[tab.value === 'mine' ? 'my' : 'benefits'] ?? []),
    open,
    reload,
    isClaiming,
    claim,
    openPickup,
  }
}
