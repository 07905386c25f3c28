/** What the server knows of a member's company, and how far it is with its shop. Of newcomers it may know nothing, and say so in any way. */
import { bodyOf, orRefused } from '@/api/helpers'
import { merchantApi, type MerchantApplication, type MerchantInfo } from '@/api/modules/merchant'
import { numberOf } from '@/utils/fields'
import { openPage } from '@/utils/navigation'

export const readCompany = async () => bodyOf(await orRefused(merchantApi.getMerchantInfo()))
export const readStanding = async () => bodyOf(await orRefused(merchantApi.getMerchantApplyStatus()))

/** Some servers name a shop as soon as somebody applies for it, others never: it opens once the application was accepted. */
export const hasShop = ({ name, brand_id }: Partial<MerchantInfo>, { application_status }: Partial<MerchantApplication>): boolean =>
  !!brand_id || numberOf(application_status, Number(!!name)) === 1

/** Whoever has a shop applies for none: the steps lead them to its workbench. */
export async function isOpenShop(company: Partial<MerchantInfo>): Promise<boolean> {
  const isOpen = !!company.name && hasShop(company, company.brand_id ? {} : await readStanding())
  if (isOpen) await openPage('/pages/merchant/index', { replace: true })
  return isOpen
}
