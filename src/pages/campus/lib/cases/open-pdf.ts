/** Opens a whole PDF. Its address is asked for at the last moment, as it is good for a few minutes only. */
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { whileLoading } from '@/utils/request'
import { resolveImageUrl } from '@/utils/server-address'

const say = textsOf('campusCase')

export async function openPdf(findAddress: () => Promise<string | undefined>): Promise<void> {
  // #ifdef H5
  // A browser opens a tab only within the tap itself.
  const tab = window.open('', '_blank')
  try {
    const address = resolveImageUrl(await findAddress())
    if (!address) throw new Error('No address')
    if (tab) tab.location.replace(address)
    else window.location.assign(address)
  } catch {
    tab?.close()
    showToast(say('openFailed'))
  }
  // #endif
  // #ifndef H5
  try {
    const { statusCode, tempFilePath } = await whileLoading(say('preparing'), async () =>
      callPlatform('downloadFile', { url: resolveImageUrl(await findAddress()) }),
    )
    if (statusCode === 200) await callPlatform('openDocument', { filePath: tempFilePath, fileType: 'pdf', showMenu: true })
    else showToast(say('downloadFailed'))
  } catch {
    showToast(say('openFailed'))
  }
  // #endif
}
