/** What the server knows of a member's company, and how far it is with its shop. Of newcomers it may know nothing, and say so in any way. */
import { bodyOf, orRefused } from '@/api/helpers'
import { merchantApi, type MerchantApplication, type MerchantInfo } from '@/api/modules/merchant'
import { numberOf } from '@/utils/fields'
import { openPage } from '@/utils/navigation'
import { hushFailure } from '@/utils/request/failure-words'

export const readCompany = async () => bodyOf(await orRefused(merchantApi.getMerchantInfo()))
export const readStanding = async () => bodyOf(await orRefused(merchantApi.getMerchantApplyStatus()))
/** For whoever can do without it: nothing, and no word, where it can't be read. */
export const tryStanding = () =>
  readStanding().catch(() => {
    hushFailure()
    return undefined
  })

/** Some servers name a shop as soon as somebody applies for it, others never: it opens once the application was accepted. */
export function hasShop({ name, brand_id }: Partial<MerchantInfo>, { application_status }: Partial<MerchantApplication>): boolean {
  const status = numberOf(application_status, -1)
  return !!brand_id || status === 1 || (!!name && status !== 0 && status !== 2)
}

/** Whoever has a shop applies for none: the steps lead them to its workbench. */
export async function isOpenShop(company: Partial<MerchantInfo>, isGone: () => boolean): Promise<boolean> {
  if (!company.name) return false
  // Where that can't be read, the form that was asked for stays.
  const standing = company.brand_id ? {} : await tryStanding()
  const isOpen = !!standing && hasShop(company, standing)
  if (isOpen && !isGone()) await openPage('/pages/merchant/index', { replace: true })
  return isOpen
}
