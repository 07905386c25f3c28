/** Lets the member choose pictures to upload. */
import { callPlatform } from '@/utils/platform'

/** Their paths on the device; none when the member changed their mind. */
export async function choosePictures(count: number, sourceType: ('album' | 'camera')[] = ['album', 'camera']): Promise<string[]> {
  const choice = await callPlatform('chooseImage', { count, sizeType: ['compressed'], sourceType }).catch(() => undefined)
  // A browser gives all that were chosen.
  return [choice?.tempFilePaths ?? []].flat().slice(0, count)
}
