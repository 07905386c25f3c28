/** Opens what a text or a banner leads to: a page of the app, the secure web inside the app, a phone number. */
import { t } from './i18n'
import { callPlatform } from './platform'
import { isSafeLink } from './rich-text'

const WEB_PAGE = '/pages/user/webview/index'

export async function openLink(link: string): Promise<boolean> {
  const address = link.trim()
  try {
    if (!isSafeLink(address))
      throw new Error(`Not a safe link: ${address}`)
    if (/^tel:/i.test(address))
      await callPlatform('makePhoneCall', { phoneNumber: address.slice(4) })
    else
      await callPlatform('navigateTo', { url: address.startsWith('/') ? address : `${WEB_PAGE}?url=${encodeURIComponent(address)}` })
    return true
  }
  catch {
    uni.showToast({ title: t('parts.linkFailed'), icon: 'none' })
    return false
  }
}
