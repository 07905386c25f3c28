/** What a tap on a benefit does: claim it, or open where it can be had. */
import { brandApi, type BrandBenefit } from '@/api/modules/brand'
import { pageIdOf } from '@/subjects/products/product'
import { isAlreadyClaimed } from '@/subjects/sales/coupon'
import { getAccessToken } from '@/utils/auth'
import { t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { flagIn } from '@/utils/fields'
import { reasonOr } from '@/utils/request'
import { requestSubscribeConsent, SUBSCRIBE_SCENES } from './consent'

/**
 * Each field may be missing, so the functions below decide by whatever the item brings along.
 */
export type BenefitItem = Partial<BrandBenefit> & { merchant_product_id?: unknown }
/**
 * `ok` is true only when this very call claimed the benefit. `claimed` comes with a false `ok` and
 * says that the member had it before.
 */
export interface ClaimResult {
  ok: boolean
  claimed?: boolean
  needLogin?: boolean
  message?: string
}

const toast = (title: string, icon: 'none' | 'success' = 'none') => void uni.showToast({ title, icon })

/**
 * Answers refusals as a result instead of throwing them. It doesn't check what sort of benefit it
 * is given: `openBenefitItem` sorts that out first.
 */
export async function claimFeaturedBenefit(item?: BenefitItem | null): Promise<ClaimResult> {
  if (!item) return { ok: false }
  if (flagIn(item, 'claimed')) {
    toast(t('squareBenefitsPage.actionClaimed'))
    return { ok: false, claimed: true }
  }
  if (!getAccessToken()) {
    await openLogin()
    return { ok: false, needLogin: true }
  }
  try {
    // The answer is ignored: a no, a cooldown or a missing template must not keep the member from
    // the coupon.
    await requestSubscribeConsent(SUBSCRIBE_SCENES.COUPON_CLAIM)
    await brandApi.claimFeaturedCoupon({ coupon_id: item.id! })
    // Written into the caller's own object, so that a second tap ends at the check above without a
    // request.
    item.claimed = true
    toast(t('squareBenefitsPage.claimOk'), 'success')
    return { ok: true }
  } catch (error) {
    const text = reasonOr(error, t('squareBenefitsPage.claimFail'))
    toast(text)
    if (!isAlreadyClaimed(error)) return { ok: false, message: text }
    item.claimed = true
    return { ok: false, message: text, claimed: true }
  }
}

export const openBrandBenefitPage = (item: BenefitItem) =>
  openPage(pageUrl('/pages/venue/brand/benefit', { brand_id: item.merchant_id, tab: 'available' }))

/**
 * `action` outranks the rest: { action: 'exchange', kind: 'coupon' } is no claim, while { kind:
 * 'coupon' } alone is one.
 */
const isClaim = ({ action, kind = '', source = '' }: BenefitItem) =>
  action === 'claim' ||
  (action !== 'exchange' && (['coupon', 'digital'].includes(kind) || ['brand_coupon', 'digital_benefit'].includes(source)))

export async function openBenefitItem(item?: BenefitItem | null): Promise<void> {
  if (!item) return
  if (!isClaim(item)) {
    const id = pageIdOf({ ...item, id: item.id })
    if (id) await openPage(pageUrl('/pages/exchange/detail', { id, source: item.source === 'merchant' ? 'merchant' : 'integral' }))
  } else if (item.kind === 'digital' || item.source === 'digital_benefit') {
    await openBrandBenefitPage(item)
  } else {
    await claimFeaturedBenefit(item)
  }
}
