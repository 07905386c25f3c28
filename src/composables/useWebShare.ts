/** For pages that people open in a browser: keeps the page's share data true, and shares it in the best way there is. */
import { onShow } from '@dcloudio/uni-app'
import { toValue, watch, type MaybeRefOrGetter } from 'vue'
import { t } from '@/utils/i18n'
import { applyHostShareData, bindHostBridgeShare, isHostBrowser, loadHostSdk, setCurrentShare } from '@/subjects/share/host-sdk'
import { applyShareMeta, copyInBrowser, showWebToast, type WebShareData } from '@/subjects/share/web-page'

type ShareData = Partial<WebShareData>

export function useWebShare(data?: MaybeRefOrGetter<ShareData | null | undefined>) {
  function apply(givenData?: ShareData): WebShareData {
    const share = applyShareMeta(givenData ?? toValue(data) ?? {})
    setCurrentShare(share)
    return share
  }

  /** The host's share menu shows what it was told last, so it hears of each change. */
  function syncShare(givenData?: ShareData): WebShareData {
    const share = apply(givenData)
    if (isHostBrowser())
      loadHostSdk()
        .then(() => applyHostShareData(share))
        .catch(bindHostBridgeShare)
    return share
  }

  async function shareBrowser(givenData?: ShareData): Promise<void> {
    const share = apply(givenData)
    if (typeof document === 'undefined') return
    const { title, description, url } = share
    const copy = () => copyInBrowser([title, description, url].filter(Boolean).join('\n'))

    if (isHostBrowser()) {
      try {
        await loadHostSdk()
        applyHostShareData(share)
        return showWebToast(t('share.useHostMenu'))
      } catch {
        if (bindHostBridgeShare()) return showWebToast(t('share.useHostMenu'))
        return showWebToast(t((await copy()) ? 'share.textCopied' : 'share.hostFailed'))
      }
    }

    if (typeof navigator.share === 'function') {
      try {
        return await navigator.share({ title, text: description, url })
      } catch (error) {
        if ((error as Error).name === 'AbortError') return
      }
    }
    showWebToast(t((await copy()) ? 'share.allCopied' : 'share.copyFailed'))
  }

  function keepTrue() {
    if (!toValue(data)) return
    syncShare()
    Object.assign(globalThis, { __H5_PAGE_SHARE__: true })
  }
  watch(() => toValue(data), keepTrue, { immediate: true, deep: true })
  // The page that lay above may have spoken for itself.
  onShow(keepTrue)

  return { shareBrowser, syncShare }
}
