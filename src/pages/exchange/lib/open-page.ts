/** Ways from the mall's lists to what they show. */
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'

export const openPage = (url: string): Promise<void> =>
  callPlatform('navigateTo', { url }).then(() => {}, () => showToast(t('parts.pageFailed')))

/** A product of a brand's shop says so: the detail page asks another address for it. */
export function openProductPage({ id, source }: { id?: number | string, source?: string }): Promise<void> | void {
  if (!id)
    return showToast(t('exchangeDetailPage.notFound'))
  return openPage(`/pages/exchange/detail?id=${encodeURIComponent(id)}${source === 'merchant' ? '&source=merchant' : ''}`)
}
