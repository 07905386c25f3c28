/** Opens what a text or a banner leads to: a page of the app, the secure web inside the app, a phone number, a mailbox. */
import { copyText } from './clipboard'
import { t } from './i18n'
import { openPage } from './navigation'
import { callPlatform } from './platform'
import { isSafeLink, webAddressOf } from './rich-text'

const WEB_PAGE = '/pages/user/webview/index'

async function open(address: string): Promise<void> {
  if (/^tel:/i.test(address)) return void (await callPlatform('makePhoneCall', { phoneNumber: address.slice(4) }))
  if (/^mailto:/i.test(address)) {
    if (await copyText(address.slice(7))) uni.showToast({ title: t('parts.mailCopied'), icon: 'none' })
    return
  }
  const isPage = /^\/pages(-h5)?\//.test(address)
  const url = isPage ? address : `${WEB_PAGE}?url=${encodeURIComponent(webAddressOf(address))}`
  if (!(await openPage(url, { missing: '' }))) throw new Error(`Does not open: ${address}`)
}

export async function openLink(link: string): Promise<boolean> {
  const address = link.trim()
  try {
    if (!isSafeLink(address)) throw new Error(`Not a safe link: ${address}`)
    await open(address)
    return true
  } catch {
    uni.showToast({ title: t(address.startsWith('/pages') ? 'parts.pageFailed' : 'parts.linkFailed'), icon: 'none' })
    return false
  }
}
