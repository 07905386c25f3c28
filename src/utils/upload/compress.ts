/** Makes a photo smaller on the device, by whatever means the platform has. */
import { callPlatform } from '@/utils/platform'

interface Size {
  width: number
  height: number
}

/** How long to wait for a picture to be drawn before it is sent as it is. */
const DRAWING_TIMEOUT_MS = 8000

// #ifdef H5
/** A browser draws the picture itself. */
async function drawInBrowser(path: string, { width, height }: Size, quality: number): Promise<string> {
  const image = new Image()
  image.src = path
  await image.decode()
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  const context = canvas.getContext('2d')!
  // A transparent picture would turn black as a JPEG.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.drawImage(image, 0, 0, width, height)
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!blob) throw new Error('The picture could not be written')
  return URL.createObjectURL(blob)
}
// #endif

async function draw(path: string, size: Size, quality: number): Promise<string> {
  // #ifdef H5
  if (typeof uni.compressImage !== 'function') return drawInBrowser(path, size, quality)
  // #endif
  const { tempFilePath } = await callPlatform('compressImage', {
    src: path,
    quality: Math.round(quality * 100),
    compressedWidth: size.width,
    compressedHeight: size.height,
  })
  return tempFilePath
}

/** The path of a JPEG of that size; fails when the platform does, or takes too long. */
export function drawSmaller(path: string, size: Size, quality: number): Promise<string> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('Drawing took too long')), DRAWING_TIMEOUT_MS)
    draw(path, size, quality)
      .then(resolve, reject)
      .finally(() => clearTimeout(timer))
  })
}

function fileInfo(filePath: string): Promise<{ size: number }> {
  // #ifdef MP-WEIXIN
  // The host no longer keeps up the operation that other platforms have.
  return new Promise((success, fail) => uni.getFileSystemManager().getFileInfo({ filePath, success, fail }))
  // #endif
  // #ifndef MP-WEIXIN
  return callPlatform('getFileInfo', { filePath })
  // #endif
}

/** Bytes of a file, 0 where they cannot be read. */
export const fileSize = (path: string): Promise<number> =>
  fileInfo(path).then(
    ({ size }) => Number(size) || 0,
    () => 0,
  )
