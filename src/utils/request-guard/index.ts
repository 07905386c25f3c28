/**
 * Wraps the platform's request function: no plain HTTP leaves the machine, and calls of the API are signed and name the
 * member's language.
 */
import { buildEnv } from '@/utils/build-env'
import { getLocale } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { learnServerTime, sentNow, serverNow } from '@/utils/server-time'
import { createNonce, hmacSha256Hex } from './signature'
import { isLocalHttp, withoutQuery } from './transport'

export { hmacSha256Hex }

const BLOCK_CODE = 'INSECURE_HTTP'

interface Options {
  url?: string
  method?: string
  data?: unknown
  header?: Record<string, unknown>
  success?: (answer: { statusCode?: number; header?: unknown }) => void
  fail?: (error: object) => void
  complete?: (error: object) => void
  [key: string]: unknown
}
type RequestFunction = ((options: Options) => unknown) & { __velquorGuardInstalled?: boolean; __velquorOriginalRequest?: RequestFunction }
interface Platform {
  request?: RequestFunction
  __velquorRequestGuardInstalled?: boolean
  $emit: (name: string, value: object) => void
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

function readSigningKey(): string {
  const storedKey: unknown = uni.getStorageSync('app_sign_secret')
  return typeof storedKey === 'string' && storedKey ? storedKey : buildEnv.requestSignKey
}

/** The caller gets a task that does nothing, and hears of the refusal once it has that task. */
function refuse(platform: Platform, options: Options, url: string): object {
  const error = { errMsg: `request:fail ${BLOCK_CODE} only https allowed`, code: BLOCK_CODE, errCode: BLOCK_CODE }
  logger.error('[request-guard] 已拦截明文 HTTP 请求: ', withoutQuery(url))
  platform.$emit('request:blocked', { url, code: BLOCK_CODE, at: Date.now() })
  setTimeout(() => {
    options.fail?.(error)
    options.complete?.(error)
  }, 0)
  const task: Record<string, unknown> = { __blocked: true, abort: () => {} }
  for (const name of ['onHeadersReceived', 'offHeadersReceived', 'onChunkReceived', 'offChunkReceived']) task[name] = () => task
  return task
}

/** The path as it goes over the wire. */
function pathOf(url: string): string {
  const [, rest = url] = /^[a-z][a-z\d+.-]*:\/\/[^/]*(.*)$/is.exec(url) ?? []
  return withoutQuery(rest) || '/'
}

function jsonText(value: unknown): string {
  try {
    return JSON.stringify(value) ?? ''
  } catch {
    return ''
  }
}

/** The text that will be sent, as far as it is part of the signature. A record is sent as the text that was signed. */
function bodyText(options: Options, method: string, header: Record<string, unknown>): string {
  const typeName = Object.keys(header).find((name) => name.toLowerCase() === 'content-type')
  const type = typeName ? String(header[typeName] ?? '').toLowerCase() : ''
  if (method === 'GET' || method === 'HEAD' || (type && !type.includes('json'))) return ''
  if (typeof options.data === 'string') return options.data
  if (!options.data || typeof options.data !== 'object') return ''
  const text = jsonText(options.data)
  if (text) {
    options.data = text
    header[typeName ?? 'content-type'] = 'application/json'
  }
  return text
}

function sign(options: Options, path: string, key: string): void {
  const method = String(options.method || 'GET').toUpperCase()
  const header = options.header && typeof options.header === 'object' ? options.header : (options.header = {})
  const body = bodyText(options, method, header)
  const time = String(Math.floor(serverNow() / 1000))
  const nonce = createNonce()
  header['X-Ts'] = time
  header['X-Nonce'] = nonce
  // The server answers in it. A browser would name its own language, which may not be the app's.
  header['Accept-Language'] = getLocale()
  if (key) header['X-Sign'] = hmacSha256Hex(key, [method, path, time, nonce, body].join('\n'))
}

// #ifdef H5
/** What is sent while the browser closes the page would be called off with it, except in this way. */
let isClosing = false
const noteClosing = ({ type }: Event) => void (isClosing = type === 'pagehide')
function sendLast({ url = '', method, header, data }: Options): void {
  const body = typeof data === 'string' ? data : undefined
  void fetch(url, { method, headers: header as Record<string, string>, body, keepalive: true }).catch(() => {})
}
// #endif

/** A call that was refused because the phone's clock is wrong is sent once more, since its answer named the right time. */
function learnFromAnswer(options: Options, resend: () => void): void {
  const { success } = options
  if (!success) return
  const sent = sentNow()
  options.success = (answer) => {
    const wasWrong = learnServerTime(answer?.header, sent)
    if (!wasWrong || answer.statusCode !== 403) return success(answer)
    options.success = success
    resend()
  }
}

export function installRequestGuard(): boolean {
  try {
    const platform = uni as unknown as Platform
    const original = platform.request
    if (typeof original !== 'function' || original.__velquorGuardInstalled || platform.__velquorRequestGuardInstalled) return false
    const key = readSigningKey()

    const guarded: RequestFunction = (options) => {
      const url = String(options.url ?? '').trim()
      if (/^http:\/\//i.test(url) && !isLocalHttp(url)) return refuse(platform, options, url)
      const path = pathOf(url)
      if (path !== '/api' && !path.startsWith('/api/')) return original.call(platform, options)
      const send = () => {
        try {
          sign(options, path, key)
        } catch (error) {
          logger.warn('[request-guard] 签名头生成失败（已放行）: ', messageOf(error))
        }
        // #ifdef H5
        if (isClosing) return sendLast(options)
        // #endif
        return original.call(platform, options)
      }
      learnFromAnswer(options, send)
      return send()
    }
    guarded.__velquorGuardInstalled = true
    guarded.__velquorOriginalRequest = original
    platform.request = guarded
    platform.__velquorRequestGuardInstalled = true
    // #ifdef H5
    // Before all others who hear of it.
    for (const type of ['pagehide', 'pageshow']) window.addEventListener(type, noteClosing, true)
    // #endif
    return true
  } catch (error) {
    logger.warn('[request-guard] 安装失败（已跳过）: ', messageOf(error))
    return false
  }
}
