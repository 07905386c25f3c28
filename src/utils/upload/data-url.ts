/** A chosen picture as text, for the few calls that take it among their fields. */
import { uploadManager } from '.'
import { readBase64 } from './simple'

const TYPES: Record<string, string> = { png: 'image/png', webp: 'image/webp' }
const typeOf = (path: string) => TYPES[/\.(\w+)$/.exec(path)?.[1]?.toLowerCase() ?? ''] ?? 'image/jpeg'

/** Text is a third larger, and servers take less of it than of a file. The words of a slip stay readable. */
const LARGEST = { maxWidth: 4200, maxHeight: 4200, maxSize: 10 * 1024 * 1024 }

export async function readDataUrl(chosen: string): Promise<string> {
  let path = chosen
  // #ifdef H5
  // An album on the web hands out photos however large they are.
  path = await uploadManager.lighten(path, LARGEST)
  // A browser has no files, only the picture itself.
  if (typeof uni.getFileSystemManager !== 'function') {
    const picture = await (await fetch(path)).blob()
    return new Promise((resolve, reject) => {
      const reader = new FileReader()
      reader.onload = () => resolve(String(reader.result))
      reader.onerror = reject
      reader.readAsDataURL(picture)
    })
  }
  // #endif
  return `data:${typeOf(path)};base64,${await readBase64(path)}`
}
