/** What waits for this member at the brand: eggs for what was bought before, and the way to the next level. */
import { reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { consumerClaimApi, type ConsumerClaimProfile } from '@/api/modules/consumer-claim'
import { getAccessToken } from '@/utils/auth'
import { flagIn, numberOf } from '@/utils/fields'
import { canOpen, openLogin, openPage } from '@/utils/navigation'
import { membershipOf, type Membership } from '../member/membership'
import type { BrandIds } from './useBrandLists'

const NO_CARD = { visible: false, isMember: false, loggedIn: false, levelName: '', growth: 0, nextGrowth: 0, isMemberDay: false }
const CLAIM = '/pages/venue/brand/member-claim'
const EQUITY = '/pages/user/consumer-equity'
/** Where eggs for earlier purchases are claimed; without that page of the brands, where all of them are listed. */
export const claimPage = (merchant: number, src: 'brand' | 'parcel') => (canOpen(CLAIM) ? `${CLAIM}?m=${merchant}&src=${src}` : EQUITY)

/** What the brand knows of this member: the card, and prices of their own. */
export const askCenter = ({ brandId, homepageId }: BrandIds): Promise<Membership | undefined> =>
  brandId
    ? brandApi
        .getBrandMemberCenter({ brand_id: brandId, ...(homepageId && { homepage_id: homepageId }) }, true, true)
        .then(membershipOf, () => undefined)
    : Promise.resolve(undefined)

export function useMemberCards(ids: () => BrandIds) {
  const card = reactive({ ...NO_CARD })
  const claim = reactive({ visible: false, loggedIn: false, found: false, claimable: 0 })

  async function loadCard(center: ReturnType<typeof askCenter>): Promise<void> {
    const { member, levels, nextGrowth, isMemberDay } = (await center) ?? membershipOf(undefined)
    // A brand without levels has no membership.
    if (!levels.length) return void Object.assign(card, NO_CARD)
    Object.assign(card, {
      visible: true,
      isMember: member.is_member,
      loggedIn: !!getAccessToken(),
      levelName: member.level_name,
      growth: member.growth,
      nextGrowth,
      isMemberDay,
    })
  }

  async function loadClaim(): Promise<void> {
    const loggedIn = !!getAccessToken()
    const unknown = { visible: true, loggedIn, found: false, claimable: 0 }
    if (!loggedIn) return void Object.assign(claim, unknown)
    try {
      const { brandId } = ids()
      const body = bodyOf<ConsumerClaimProfile>(
        await consumerClaimApi.getConsumerClaimProfile(brandId ? { merchant_id: brandId } : undefined),
      )
      const [found, claimable] = [flagIn(body, 'found'), numberOf(body.claimable_points)]
      Object.assign(claim, { visible: found && claimable > 0, loggedIn, found, claimable })
    } catch {
      Object.assign(claim, unknown)
    }
  }

  /** Whoever is not logged in may have eggs waiting, too. */
  function openClaim(): void {
    if (!getAccessToken()) void openLogin()
    else void openPage(claimPage(ids().brandId, 'brand'))
  }

  return { card, claim, load: (center: ReturnType<typeof askCenter>) => Promise.all([loadCard(center), loadClaim()]), openClaim }
}
