/** Pictures of a form that may need a second try. */
import { t } from '@/utils/i18n'
import { uploadImageFile } from '.'
import { isOnServer } from './choose'

/** Uploads one after another. What received an address once is not sent again when another picture fails. */
export function rememberUploads(scene: string): (paths: string[]) => Promise<string[]> {
  const addresses = new Map<string, string>()
  return async (paths) => {
    for (const file of paths) {
      if (addresses.has(file) || isOnServer(file)) continue
      const { url, path, fullUrl } = await uploadImageFile(file, { scene })
      const address = url || path || fullUrl
      if (!address) throw new Error(t('common.uploadFailedRetry'))
      addresses.set(file, address)
    }
    return paths.map((path) => addresses.get(path) ?? path)
  }
}
