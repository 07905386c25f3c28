/** Lets the member choose pictures to upload. */
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'

type Source = 'album' | 'camera'

const chosen = new Set<string>()
/** Sent before, it has an address there. The host of a mini program names its own files in nearly the same way. */
export const isOnServer = (path: string) => !chosen.has(path) && /^(?:https?:\/\/(?!tmp\/)|\/uploads\/)/i.test(path)

/** What was chosen lies there as long as the app runs. Of a form that was kept longer these are left, and who misses some is told. */
export function stillThere<Picture extends string | { localPath: string }>(pictures: Picture[]): Picture[] {
  const picturesLeft = pictures.filter((picture) => {
    const path = typeof picture === 'string' ? picture : picture.localPath
    return chosen.has(path) || isOnServer(path)
  })
  if (picturesLeft.length < pictures.length) showToast(t('common.picturesGone'), { duration: 3000 })
  return picturesLeft
}

/** Their paths on the device; none when the member changed their mind. */
export const choosePictures = (count: number, from?: Source[]): Promise<string[]> => pickPictures(count, from).catch(() => [])

/** The same for a page that says when the phone could not do it. */
export async function pickPictures(count: number, sourceType: Source[] = ['album', 'camera']): Promise<string[]> {
  const choice = await callPlatform('chooseImage', { count, sizeType: ['compressed'], sourceType }).catch(
    (failure: { errMsg?: string }) => {
      if (!/cancel/i.test(failure?.errMsg ?? '')) throw failure
      return undefined
    },
  )
  // A browser gives all that were chosen.
  const paths = [choice?.tempFilePaths ?? []].flat().slice(0, count)
  for (const path of paths) chosen.add(path)
  return paths
}
