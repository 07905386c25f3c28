/** Ways from the mall's lists to what they show. */
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'

/** A product of a brand's shop says so: the detail page asks another address for it. */
export function openProductPage({ id, source }: { id?: number | string; source?: string }): Promise<boolean> | void {
  if (!id) return showToast(t('exchangeDetailPage.notFound'))
  return openPage(pageUrl('/pages/exchange/detail', { id, source: source === 'merchant' && source }))
}

export const openMall = (): Promise<boolean> => openPage('/pages/tab-exchange/index')
