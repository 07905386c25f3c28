/** The kitchen and the shop of a brand as its home shows them, with the samples that its machines hand out. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi, type BrandBenefit, type BrandBenefits } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { dishOf } from '@/subjects/brands/dish'
import { diningHome, type DiningHome } from './dining'
import type { BrandIds } from './useBrandLists'
import type { askCenter } from './useMemberCards'

export function useDining(ids: () => BrandIds) {
  const dining = shallowRef<DiningHome>()
  const samples = ref<(BrandBenefit & { product_id: number })[]>([])
  const { later } = usePageTimers()

  async function loadHome(center: ReturnType<typeof askCenter>): Promise<void> {
    const { homepageId } = ids()
    if (!homepageId) return
    const answer = await brandApi.getBrandHomeDining(homepageId).catch(() => undefined)
    if (!answer) return
    const home = diningHome(answer)
    if (home.isDining) {
      const own = (await center)?.dishes ?? []
      if (own.length) home.memberDishes = own.map(dishOf)
    }
    dining.value = home
  }

  const named = () => ({ brand_id: ids().brandId, merchant_id: ids().brandId, homepage_id: ids().homepageId })

  async function loadSamples(): Promise<void> {
    const { brandId, homepageId } = ids()
    const answer = brandId || homepageId ? await brandApi.getBrandBenefits(named(), true, true).catch(() => undefined) : undefined
    const { device_benefits, benefits } = bodyOf<BrandBenefits>(answer)
    const rows = Array.isArray(device_benefits) ? device_benefits : (benefits ?? []).filter(({ kind }) => kind === 'device')
    samples.value = rows
      .map((row) => ({ ...row, product_id: numberOf(row.product_id) || numberOf(row.id) }))
      .filter((row) => row.product_id > 0)
  }

  const claiming = ref(0)
  const { run: claimSample } = useAction(
    async (item: BrandBenefit) => {
      const product_id = numberOf(item.product_id) || numberOf(item.id)
      if (!product_id) return
      if (!getAccessToken()) return void openLogin()
      claiming.value = product_id
      try {
        const { already_claimed, order_id } = bodyOf(await brandApi.claimDeviceBenefit({ product_id, ...named() }))
        item.claimed = true
        showToast(t(already_claimed ? 'venueBrandPage.codeShown' : 'venueBrandPage.claimed'), { done: true })
        if (order_id)
          later(400, () =>
            openPage(pageUrl('/pages/trade/popup-store/pickup', { orderId: order_id }), { missing: t('venueBrandPage.pickupFailed') }),
          )
      } finally {
        claiming.value = 0
      }
    },
    { unsaid: 'venueBrandPage.claimFailed' },
  )

  return {
    dining,
    samples: computed(() => samples.value),
    claiming,
    load: (center: ReturnType<typeof askCenter>) => Promise.all([loadHome(center), loadSamples()]),
    claimSample,
  }
}
