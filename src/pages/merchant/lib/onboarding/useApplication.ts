/** How far a member is with opening a shop, and the way on. */
import { computed, ref, watch } from 'vue'
import { bodyOf, orRefused } from '@/api/helpers'
import { merchantApi } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { cityState, locateCity } from '@/stores/city'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { hasShop, readCompany, readStanding } from './open-shop'
import { forgetRegion, keepRegion, keptRegion, type Region } from './region'

export const STEPS = [
  { key: 'company', icon: 'shop', to: '/pages/merchant/company-info' },
  { key: 'papers', icon: 'image', to: '/pages/merchant/qualification-upload' },
  { key: 'sign', icon: 'compose', to: '/pages/merchant/agreement-sign' },
] as const

export function useApplication() {
  const { record, state, open } = useRecord(async () => {
    const [requirements, standing, company] = await Promise.all([
      orRefused(merchantApi.getMerchantRequirements()),
      readStanding(),
      readCompany(),
    ])
    const knownNeeds = bodyOf(requirements)
    // The company's form leads to its papers: where nobody says whether they are there, the signature is open too.
    const { has_company = !!company.company_name, has_papers = has_company } = knownNeeds
    return { ...knownNeeds, ...standing, has_company, has_papers, is_merchant: hasShop(company, standing) }
  })

  /** Most open a shop where they are. Nobody is asked for their place here, and the page doesn't wait for it. */
  const { record: home, open: findHome } = useRecord(async () => {
    await locateCity()
    return bodyOf(await merchantApi.getMerchantRequirements({ ...cityState.position, city: cityState.result.city })).home
  })

  /** Where the member is now: a merchant, somebody who waits, or on the way. */
  const stage = computed(() => {
    const { application_status, is_merchant } = record.value ?? {}
    return is_merchant ? 'merchant' : (({ 0: 'waiting', 2: 'rejected' } as const)[application_status ?? -1] ?? 'open')
  })
  const current = computed(() => (!record.value?.has_company ? 0 : !record.value.has_papers ? 1 : 2))

  const region = ref<Region>()
  const placeIn = ({ province = '', city = '', district = '' }: Partial<Region>): Region => ({ province, city, district })
  watch(record, (answer) => {
    if (answer) region.value ??= keptRegion() ?? (answer.city ? placeIn(answer) : undefined)
  })

  const { busy, run: goOn } = useAction(async (step: number) => {
    if (step > current.value) return
    if (!region.value) return showToast(t('merchantApplyPage.regionFirst'))
    const chosen = placeIn(region.value)
    if (JSON.stringify(chosen) === JSON.stringify(placeIn(record.value ?? {}))) forgetRegion()
    else keepRegion(chosen)
    await openPage(STEPS[step]!.to)
  })

  return { record, state, open, home, findHome, stage, current, region, busy, goOn }
}
