/** The kitchen and the shop of a brand as its home shows them, with the samples that its machines hand out. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi, type BrandBenefit, type BrandBenefits } from '@/api/modules/brand'
import { useBalance } from '@/composables/useBalance'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRowAction } from '@/composables/useRowAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf, rowsOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { dishOf } from '@/subjects/brands/dish'
import { knownPlace } from '../known-place'
import { diningHome, type DiningHome } from './dining'
import type { BrandIds } from './useBrandLists'
import type { askCenter } from './useMemberCards'

const productOf = ({ product_id, id }: BrandBenefit) => numberOf(product_id) || numberOf(id)

export function useDining(ids: () => BrandIds) {
  const dining = shallowRef<DiningHome>()
  const samples = ref<(BrandBenefit & { product_id: number })[]>([])
  const { later } = usePageTimers()
  // Following the brand may be a task, which pays while the page is open.
  useBalance((points) => {
    if (dining.value) dining.value = { ...dining.value, assets: { ...dining.value.assets, points } }
  })

  async function loadHome(center: ReturnType<typeof askCenter>): Promise<void> {
    const { homepageId } = ids()
    if (!homepageId) return
    const answer = await brandApi.getBrandHomeDining(homepageId).catch(() => undefined)
    if (!answer) return
    const home = diningHome(answer)
    if (home.isDining) {
      const ownDishes = (await center)?.dishes ?? []
      if (ownDishes.length) home.memberDishes = ownDishes.map(dishOf)
    }
    dining.value = home
  }

  /** From where the machines were named: a sample is claimed from there too, or it would wait in another one. */
  let place = knownPlace()
  const brandQuery = () => ({ brand_id: ids().brandId, merchant_id: ids().brandId, homepage_id: ids().homepageId, ...place })

  async function loadSamples(): Promise<void> {
    const { brandId, homepageId } = ids()
    place = knownPlace()
    const answer = brandId || homepageId ? await brandApi.getBrandBenefits(brandQuery(), true, true).catch(() => undefined) : undefined
    const { device_benefits, benefits, my } = bodyOf<BrandBenefits>(answer)
    const isSample = ({ kind }: BrandBenefit) => kind === 'device'
    const rows = Array.isArray(device_benefits) ? device_benefits : (benefits ?? []).filter(isSample)
    const ownSamples = rowsOf(my).filter(isSample)
    samples.value = rows
      .map((row) => ({ ...row, product_id: productOf(row) }))
      .filter((row) => row.product_id > 0)
      // One that was fetched has no code any more.
      .map((row) => ({ ...row, status: ownSamples.find((sample) => productOf(sample) === row.product_id)?.status }))
  }

  const { isBusy, run: claimSample } = useRowAction(
    async (item: BrandBenefit) => {
      const product_id = productOf(item)
      if (!product_id) return
      if (!getAccessToken()) return void openLogin()
      const { already_claimed, order_id } = bodyOf(await brandApi.claimDeviceBenefit({ product_id, ...brandQuery() }))
      item.claimed = true
      showToast(t(already_claimed ? 'venueBrandPage.codeShown' : 'venueBrandPage.claimed'), { done: true })
      if (order_id)
        later(400, () =>
          openPage(pageUrl('/pages/trade/popup-store/pickup', { orderId: order_id }), { missing: t('venueBrandPage.pickupFailed') }),
        )
    },
    { keyOf: productOf, unsaid: 'venueBrandPage.claimFailed' },
  )

  return {
    dining,
    samples: computed(() => samples.value),
    /** The products that are being claimed. */
    claiming: computed(() => samples.value.filter(isBusy).map(productOf)),
    load: (center: ReturnType<typeof askCenter>) => Promise.all([loadHome(center), loadSamples()]),
    claimSample,
  }
}
