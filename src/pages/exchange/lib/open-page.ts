/** Ways from the mall's lists to what they show. */
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'

const sayFailed = () => showToast(t('parts.pageFailed'))

export const openPage = (url: string): Promise<void> => callPlatform('navigateTo', { url }).then(() => {}, sayFailed)
/** Going back then leads past the page that was left. */
export const replacePage = (url: string): Promise<void> => callPlatform('redirectTo', { url }).then(() => {}, sayFailed)

/** A product of a brand's shop says so: the detail page asks another address for it. */
export function openProductPage({ id, source }: { id?: number | string; source?: string }): Promise<void> | void {
  if (!id) return showToast(t('exchangeDetailPage.notFound'))
  return openPage(`/pages/exchange/detail?id=${encodeURIComponent(id)}${source === 'merchant' ? '&source=merchant' : ''}`)
}

export const openMall = (): Promise<void> => callPlatform('switchTab', { url: '/pages/tab-exchange/index' }).then(() => {}, goBack)
