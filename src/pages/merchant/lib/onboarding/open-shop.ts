/** What the server knows of a member's company, and how far it is with its shop. Of newcomers it may know nothing, and say so. */
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { merchantApi, type MerchantInfo } from '@/api/modules/merchant'
import { openPage } from '@/utils/navigation'

export const readCompany = async () => bodyOf(await orMissing(merchantApi.getMerchantInfo(), REFUSED.notAllowed))
export const readStanding = async () => bodyOf(await orMissing(merchantApi.getMerchantApplyStatus(), REFUSED.notAllowed))

/** Whoever has a shop applies for none: the steps lead them to its workbench. */
export async function isOpenShop({ name }: Partial<MerchantInfo>): Promise<boolean> {
  if (name) await openPage('/pages/merchant/index', { replace: true })
  return !!name
}
