/** Text for the member to paste elsewhere: copyText(order.no, t('orderDetailPage.copied')) */
import { showToast } from './dialog'
import { callPlatform } from './platform'

/** `doneText` is what the member reads once it is copied. Answers whether it was. */
export async function copyText(text: string, doneText = ''): Promise<boolean> {
  try {
    await callPlatform('setClipboardData', { data: text, showToast: false })
  } catch {
    return false
  }
  if (doneText) showToast(doneText, { done: true })
  return true
}
