/** The gold eggs that wait for what a member bought before, and under whose name the page shows them. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { consumerClaimApi, type ConsumerClaimProfile } from '@/api/modules/consumer-claim'
import { beside, useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { useBrandStore } from '@/stores/brand'
import { confirmDialog, showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { textsOf } from '@/utils/i18n'
import { openLogin, pageUrl } from '@/utils/navigation'
import { isSilent401, type ApiRequestError } from '@/utils/request/errors'

const say = textsOf('consumerEquityPage')

/** Whose members these are while no other brand is known. */
export const MAKER_BRAND_LABEL = 'Velquor'

export function useConsumerClaim() {
  /** Missing without a session. */
  const {
    record: profile,
    state,
    reload: load,
  } = useRecord<ConsumerClaimProfile>(async () => {
    try {
      return bodyOf(await consumerClaimApi.getConsumerClaimProfile()) as ConsumerClaimProfile
    } catch (error) {
      if (isSilent401(error as ApiRequestError)) return undefined
      throw error
    }
  })

  /** All that a tap brings: for the purchases, and once for coming at all. */
  const total = computed(() => numberOf(profile.value?.claimable_points) + numberOf(profile.value?.claim_gift_points))

  const namedBrand = ref('')
  /** The brand of the address, else the one that the member chose last, else the only one where they bought something. */
  const brand = computed(() => {
    if (namedBrand.value && namedBrand.value !== MAKER_BRAND_LABEL) return namedBrand.value
    const names = new Set((profile.value?.accounts ?? []).map(({ brand_name }) => brand_name?.trim()).filter(Boolean))
    return names.size === 1 ? [...names][0]! : MAKER_BRAND_LABEL
  })

  function start(brandName: string): void {
    const brands = useBrandStore()
    brands.restoreBrandFromStorage()
    namedBrand.value = brandName.trim() || brands.currentBrandName.trim()
  }

  const { busy: claiming, run: claim } = useAction(async () => {
    const agreed = await confirmDialog({
      title: say('confirmTitle'),
      note: say('confirmContent', { n: formatCount(total.value) }),
      yes: say('confirmTitle'),
      no: say('notYet'),
    })
    if (!agreed) return
    const { granted_points, claim_gift_points } = bodyOf(await consumerClaimApi.claimConsumerPoints())
    const granted = numberOf(granted_points) + numberOf(claim_gift_points)
    showToast(granted > 0 ? say('claimedToast', { n: granted }) : say('alreadyToast'), {
      done: granted > 0,
    })
    // Nothing offers itself again, also where the page can't be read anew.
    if (profile.value)
      profile.value = {
        ...profile.value,
        claimable_points: 0,
        claim_gift_points: 0,
        claimed_points: numberOf(profile.value.claimed_points) + granted,
        accounts: profile.value.accounts?.map((account) =>
          account.claimed ? account : { ...account, claimed: true, claimed_points: account.claimable_points },
        ),
      }
    beside(load)
  })

  const logIn = () =>
    openLogin(pageUrl('/pages/user/consumer-equity', { brand_name: brand.value === MAKER_BRAND_LABEL ? '' : brand.value }))

  return {
    brand,
    profile,
    total,
    state,
    claiming,
    start,
    load,
    claim,
    logIn,
  }
}
