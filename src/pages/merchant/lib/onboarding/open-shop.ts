/** Whoever has a shop applies for none: the steps lead them to its workbench. */
import type { MerchantInfo } from '@/api/modules/merchant'
import { openPage } from '@/utils/navigation'

export async function isOpenShop({ name }: Partial<MerchantInfo>): Promise<boolean> {
  if (name) await openPage('/pages/merchant/index', { replace: true })
  return !!name
}
