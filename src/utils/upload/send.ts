/** Sends one picture as a form, and reads the answer of the server. */
import { getAccessToken } from '@/utils/auth'
import { API_BASE_URL } from '@/utils/build-env'
import { getLocale, t } from '@/utils/i18n'
import { withoutPlatformWords } from '@/utils/platform'

export interface UploadProgress {
  progress: number
  totalBytesSent: number
  totalBytesExpected: number
}
export interface UploadOptions {
  url?: string
  name?: string
  headers?: Record<string, string>
  /** What the picture is for. */
  scene?: string
  formData?: Record<string, unknown>
  timeout?: number
  onProgress?: (progress: UploadProgress) => void
}
export interface UploadResult {
  url: string
  path: string
  fullUrl: string
  [field: string]: unknown
}
export interface UploadError {
  code: number | string
  message: string
}

interface Answer {
  statusCode: number
  data: string
}
interface Envelope {
  code?: number | string
  message?: string
  data?: Record<string, unknown>
}

export const UPLOAD_URL = `${API_BASE_URL}/upload/image`

/** The session's token, else one that an earlier version of the app left behind. */
export function getUploadToken(): string {
  return (
    getAccessToken() ||
    ['token', 'access_token'].map((key) => uni.getStorageSync(key)).find((token) => token && typeof token === 'string') ||
    ''
  )
}

export const uploadHeaders = () => ({ Authorization: `Bearer ${getUploadToken()}`, 'Accept-Language': getLocale() })

/** The envelope, or nothing when the answer is none: a proxy's error page, for example. */
export function readEnvelope(data: unknown): Envelope | undefined {
  try {
    const body = (typeof data === 'string' ? JSON.parse(data) : data) as Envelope | null
    return body?.code === undefined || body.code === null ? undefined : body
  } catch {
    return undefined
  }
}

/** Rejects with the platform's failure record. */
export function sendForm(filePath: string, formData: object, { url, name, headers, timeout, onProgress }: UploadOptions): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const task = uni.uploadFile({
      url: url || UPLOAD_URL,
      filePath,
      name: name || 'file',
      header: { ...uploadHeaders(), ...headers },
      formData,
      timeout,
      success: resolve,
      fail: reject,
    })
    if (onProgress) {
      task?.onProgressUpdate?.(({ progress, totalBytesSent, totalBytesExpectedToSend }) =>
        onProgress({ progress, totalBytesSent, totalBytesExpected: totalBytesExpectedToSend }),
      )
    }
  })
}

/** Rejects with an `UploadError`. */
export async function sendImage(path: string, options: UploadOptions): Promise<UploadResult> {
  const refuse = (code: UploadError['code'], message: string): never => {
    throw { code, message } satisfies UploadError
  }
  const answer = await sendForm(path, { scene: options.scene || 'general', ...options.formData }, options).catch(
    ({ errno, errCode, errMsg }: { errno?: number; errCode?: number; errMsg?: string }) =>
      refuse(errno ?? errCode ?? -1, withoutPlatformWords(errMsg, t('common.uploadFailedRetry'))),
  )
  const body = readEnvelope(answer.data) ?? refuse(answer.statusCode, t('upload.httpError', { status: answer.statusCode }))
  if (!(Number(body.code) >= 200 && Number(body.code) < 300)) refuse(body.code!, body.message || t('upload.failed'))
  const { url, path: stored, full_url: fullUrl = '', src = '' } = (body.data ?? {}) as Record<string, string>
  // Not every server names it in each way, and some forms read the first one alone.
  return { ...body.data, url: url || stored || src || fullUrl, path: stored || src, fullUrl }
}
