/** A plain upload that sends the picture as text when the server refuses the form. */
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { readEnvelope, sendForm, UPLOAD_URL, uploadHeaders } from './send'

export interface SimpleOptions {
  url?: string
  category?: string
  timeout?: number
}

/** Codes with which the server asks for the picture as text. */
const FORM_REFUSED = [UPLOAD_REFUSED.missing, 73006]

function addressOf(data?: Record<string, unknown> | null): string {
  return String(data?.url || data?.path || data?.full_url || '')
}

// #ifdef APP-PLUS
function readNative(path: string, done: (text: string) => void, fail: () => void): void {
  const read = (file: unknown) => {
    const reader = new plus.io.FileReader!()
    reader.onloadend = ({ target }) => done(String((target as { result?: unknown }).result).replace(/^data:.*?,/, ''))
    reader.onerror = fail
    reader.readAsDataURL(file as never)
  }
  plus.io.resolveLocalFileSystemURL(path, (entry) => (entry as unknown as PlusIoFileEntry).file(read, fail), fail)
}
// #endif

export function readBase64(filePath: string): Promise<string> {
  return new Promise((resolve, reject) => {
    // #ifdef APP-PLUS
    readNative(filePath, resolve, () => reject(new Error('base64-read-failed')))
    // #endif
    // #ifndef APP-PLUS
    const files = typeof uni.getFileSystemManager === 'function' ? uni.getFileSystemManager() : undefined
    if (!files) return reject(new Error('base64-fallback-unsupported'))
    files.readFile({
      filePath,
      encoding: 'base64',
      success: ({ data }) => resolve(String(data)),
      fail: () => reject(new Error('base64-read-failed')),
    })
    // #endif
  })
}

async function sendAsText(path: string, { url, category, timeout }: Required<SimpleOptions>): Promise<string> {
  const file = await readBase64(path)
  const { data } = await callPlatform('request', {
    url,
    method: 'POST',
    data: { file, category },
    header: { ...uploadHeaders(), 'Content-Type': 'application/json' },
    timeout,
  })
  const body = readEnvelope(data)
  if (Number(body?.code) !== 200) throw new Error(body?.message || t('upload.failed'))
  return addressOf(body!.data)
}

/** Resolves with the address of the picture. */
export async function sendSimply(path: string, options: SimpleOptions = {}): Promise<string> {
  const { url = UPLOAD_URL, category = 'tasks', timeout = 30000 } = options
  const answer = await sendForm(path, { category }, { url, timeout }).catch(() => undefined)
  const body = readEnvelope(answer?.data)
  const code = Number(body?.code)
  if (code === 200) return addressOf(body!.data)
  const refusal = new Error(body?.message || t('upload.failed'))
  if (body && !FORM_REFUSED.includes(code)) throw refusal
  return sendAsText(path, { url, category, timeout }).catch(() => {
    throw refusal
  })
}
