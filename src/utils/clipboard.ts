/** Text for the member to paste elsewhere: copyText(order.no, t('orderDetailPage.copied')) */
import { noticeDialog, showToast } from './dialog'
import { t } from './i18n'
import { callPlatform } from './platform'

/** Answers whether the phone took it. For whoever has words of their own where it doesn't. */
export const putOnClipboard = (text: string): Promise<boolean> =>
  callPlatform('setClipboardData', { data: text, showToast: false }).then(
    () => true,
    () => false,
  )

/**
 * `doneText` is what the member reads once it is copied. Where the phone refuses, the text itself stands there to be copied by hand, below
 * `title`. Answers whether it was copied.
 */
export async function copyText(text: string, doneText = '', title = t('common.copyByHand')): Promise<boolean> {
  const isCopied = await putOnClipboard(text)
  if (!isCopied) void noticeDialog({ title, note: text, ok: t('common.gotIt') })
  else if (doneText) showToast(doneText, { done: true })
  return isCopied
}
