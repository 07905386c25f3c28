/** Ways from the mall's lists to what they show. */
import { pageIdOf } from '@/subjects/products/product'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'

interface Listed {
  id?: number | string
  source?: string
  merchant_product_id?: number
}

/** A product of a brand's shop says so: the detail page asks another address for it. */
export function openProductPage(product: Listed): Promise<boolean> | void {
  const id = pageIdOf({ ...product, id: product.id })
  if (!id) return showToast(t('exchangeDetailPage.notFound'))
  return openPage(pageUrl('/pages/exchange/detail', { id, source: product.source === 'merchant' && 'merchant' }))
}

export const openMall = (): Promise<boolean> => openPage('/pages/tab-exchange/index')
