/** Uploads photos: made smaller on the device, three at a time, tried again when one fails. */
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { callPlatform } from '@/utils/platform'
import { drawSmaller, fileSize } from './compress'
import { sendImage, type UploadError, type UploadOptions, type UploadProgress, type UploadResult } from './send'
import { sendSimply, type SimpleOptions } from './simple'

export { getUploadToken, uploadHeaders, type UploadError, type UploadOptions, type UploadProgress, type UploadResult } from './send'

const settings = {
  compression: { enabled: true, quality: 0.8, maxWidth: 1920, maxHeight: 1080, maxSize: 5242880 },
  upload: { maxConcurrent: 3, timeout: 30000, retryCount: 3, retryDelay: 1000 },
  /** Suffixes by which the storage service answers a picture in another size. */
  oss: {
    enabled: true,
    processRules: {
      thumbnail: 'image/resize,m_fill,w_200,h_200/format,jpg/interlace,1',
      preview: 'image/resize,m_lfit,w_800,h_600/format,jpg/interlace,1',
      quality: 'image/quality,q_80/format,jpg/interlace,1',
    } as Record<string, string>,
  },
}
type Settings = typeof settings
type Compression = Settings['compression']

export interface BatchOptions extends Omit<UploadOptions, 'onProgress'> {
  maxConcurrent?: number
  retry?: boolean
  retryCount?: number
  retryDelay?: number
  onItemProgress?: (index: number, progress: UploadProgress) => void
  onProgress?: (progress: BatchProgress) => void
}
export interface BatchProgress {
  completed: number
  total: number
  progress: number
}
export interface BatchSuccess {
  index: number
  success: true
  data: UploadResult
  retryCount?: number
}
export interface BatchFailure {
  index: number
  success: false
  error: UploadError
  retryCount?: number
}
export interface BatchResult {
  results: BatchSuccess[]
  errors: BatchFailure[]
  successCount: number
  totalCount: number
}

const delay = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

export class UploadManager {
  private settings = settings

  setConfig(changes: { [Group in keyof Settings]?: Partial<Settings[Group]> }): void {
    const { compression, upload, oss } = this.settings
    this.settings = {
      compression: { ...compression, ...changes.compression },
      upload: { ...upload, ...changes.upload },
      oss: { ...oss, ...changes.oss },
    }
  }

  chooseImage(options: Partial<UniApp.ChooseImageOptions> = {}): Promise<UniApp.ChooseImageSuccessCallbackResult> {
    return callPlatform('chooseImage', { count: 9, sizeType: ['original', 'compressed'], sourceType: ['album', 'camera'], ...options })
  }

  /** The same path when the photo is small enough, or when it cannot be made smaller. */
  compressImage(path: string, options: Partial<Compression> = {}): Promise<string> {
    return this.shrink(path, options).catch(() => path)
  }

  private async shrink(path: string, options: Partial<Compression>): Promise<string> {
    const { enabled, quality, maxWidth, maxHeight, maxSize } = { ...this.settings.compression, ...options }
    if (!enabled) return path
    const failed = (step: string) => (error: unknown) => {
      logger.error(step, error)
      throw error
    }
    const { width, height } = await callPlatform('getImageInfo', { src: path }).catch(failed('获取图片信息失败:'))
    const size = await fileSize(path)
    // Of a long chat, only a thin line would be left.
    const isLong = height > 4 * width
    const scale = Math.min(maxWidth / width, isLong ? 1 : maxHeight / height, 1)
    if (scale === 1 && size && size < maxSize) return path
    return drawSmaller(path, { width: Math.round(width * scale), height: Math.round(height * scale) }, quality).catch(
      failed('Canvas压缩失败:'),
    )
  }

  /** A photo that cannot be made smaller keeps its path. */
  async batchCompressImages(paths: string[], { showProgress = true } = {}) {
    const compressedPaths: string[] = []
    const errors: { index: number; error: unknown }[] = []
    const report = () => showProgress && showStep('compressing', compressedPaths.length, paths.length)
    report()
    for (const [index, path] of paths.entries()) {
      compressedPaths.push(
        await this.shrink(path, {}).catch((error) => {
          errors.push({ index, error })
          return path
        }),
      )
      report()
    }
    return { compressedPaths, errors }
  }

  /** Smaller only where it is too heavy to be sent as it is. */
  async lighten(path: string, options: Partial<Compression> = {}): Promise<string> {
    const { enabled, maxSize } = { ...this.settings.compression, ...options }
    return enabled && (await fileSize(path)) > maxSize ? this.compressImage(path, options) : path
  }

  /** Rejects with an `UploadError`. */
  async uploadImage(path: string, options: UploadOptions = {}): Promise<UploadResult> {
    return sendImage(await this.lighten(path), { timeout: this.settings.upload.timeout, ...options })
  }

  /** Resolves in every case: the result tells what failed. */
  async batchUploadImages(paths: string[], options: BatchOptions = {}): Promise<BatchResult> {
    const { upload } = this.settings
    const { maxConcurrent = upload.maxConcurrent, onProgress } = options
    const outcomes: (BatchSuccess | BatchFailure)[] = []
    let next = 0
    const work = async () => {
      while (next < paths.length) {
        const index = next++
        outcomes.push(await this.uploadPersistently(paths[index]!, index, options))
        const completed = outcomes.length
        onProgress?.({ completed, total: paths.length, progress: Math.floor((completed * 100) / paths.length) })
      }
    }
    await Promise.all(Array.from({ length: Math.min(maxConcurrent, paths.length) }, work))
    outcomes.sort((one, other) => one.index - other.index)
    const results = outcomes.filter((outcome) => outcome.success)
    return { results, errors: outcomes.filter((outcome) => !outcome.success), successCount: results.length, totalCount: paths.length }
  }

  private async uploadPersistently(path: string, index: number, options: BatchOptions): Promise<BatchSuccess | BatchFailure> {
    const { upload } = this.settings
    const { retry = true, retryCount = upload.retryCount, retryDelay = upload.retryDelay, onItemProgress, ...rest } = options
    const sending = { ...rest, onProgress: onItemProgress && ((progress: UploadProgress) => onItemProgress(index, progress)) }
    for (let tries = 0; ; tries++) {
      const retried = tries ? { retryCount: tries } : {}
      try {
        return { index, success: true, data: await this.uploadImage(path, sending), ...retried }
      } catch (error) {
        logger.error(`上传图片 ${index} 失败:`, error)
        if (!retry || tries >= retryCount) return { index, success: false, error: error as UploadError, ...retried }
        await delay(retryDelay * (tries + 1))
      }
    }
  }

  /** From choosing photos to their addresses on the server. */
  async uploadWithCompression({ count = 9, scene = 'general', compress = true, showProgress = true } = {}) {
    try {
      if (showProgress) uni.showLoading({ title: t('upload.choosing'), mask: true })
      let paths = [...(await this.chooseImage({ count })).tempFilePaths]
      if (compress && this.settings.compression.enabled) paths = (await this.batchCompressImages(paths, { showProgress })).compressedPaths
      const report = (done: number) => showProgress && showStep('sending', done, paths.length)
      report(0)
      const { results, errors, totalCount } = await this.batchUploadImages(paths, {
        scene,
        onProgress: ({ completed }) => report(completed),
      })
      if (!results.length) throw new Error(t('upload.allFailed'))
      return { success: true as const, uploadedImages: results.map(({ data }) => data), failedCount: errors.length, totalCount }
    } catch (error) {
      logger.error('上传流程失败:', error)
      throw error
    } finally {
      if (showProgress) uni.hideLoading()
    }
  }

  /** The address of the same picture in another size. */
  getProcessedImageUrl(url: string, rule = 'preview', custom = ''): string {
    const { enabled, processRules } = this.settings.oss
    const text = custom || processRules[rule]
    if (!enabled || !url || !text) return url
    const parameter = `x-oss-process=${text}`
    return url.includes('x-oss-process=image')
      ? url.replace(/x-oss-process=image[^&]*/, parameter)
      : `${url}${url.includes('?') ? '&' : '?'}${parameter}`
  }
}

function showStep(step: 'compressing' | 'sending', done: number, total: number): void {
  uni.showLoading({ title: t(`upload.${step}`, { done, total }), mask: true })
}

export const uploadManager = new UploadManager()

export const uploadImageFile = (path: string, options?: UploadOptions) => uploadManager.uploadImage(path, options)

/** Resolves with the address of the picture, which also servers that take no forms get. */
export const uploadImageSimple = async (path: string, options?: SimpleOptions): Promise<string> =>
  sendSimply(await uploadManager.lighten(path), options)
