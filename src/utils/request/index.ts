/** The one road from the app to the application server. */
import { isRefused, REFUSED } from '@/api/codes'
import { getAccessToken, getEndedSessions, getRefreshToken } from '@/utils/auth'
import { isOpeningLogin } from '@/utils/auth/login-redirect'
import { isRenewalDue, renewSession } from '@/utils/auth/renewal'
import { API_BASE_URL, getClientPlatform, getMiniProgramAppId } from '@/utils/build-env'
import { initErrorHandler } from '@/utils/errorHandler'
import { maskSecrets } from '@/utils/errorHandler/secrets'
import { getLocale, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { withoutQuery } from '@/utils/request-guard/transport'
import { areKeysKept, takeUpWish } from '@/utils/request-key'
import { noteAskedSize } from './asked-size'
import { noteCall, tellDoubt } from './changes'
import { ErrorInterceptor } from './errorInterceptor'
import {
  createRequestError,
  describeCode,
  isAlreadyTold,
  isEnvelopeSuccess,
  reasonOr,
  toRequestError,
  type ApiEnvelope,
  type ApiRequestError,
  isRefusal,
} from './errors'
import { sayFailure } from './failure-words'
import { LoadingOverlay } from './overlay'
import { bareAnswer, toPlainValues } from './plain-values'
import { isRecommendationPersonal } from './privacy'
import { readNewest } from './readings'
import { noteRewards } from './rewards'
import { isLoginCall, isSessionCode, recoverSession, type Refusal } from './session-recovery'
import { delay, sendRequest, type Response } from './transport'
import type { RequestOptions } from './options'

const say = textsOf('request')

export {
  createSilent401Error,
  isAlreadyTold,
  isEnvelopeSuccess,
  isRefusal,
  reasonOr,
  type ApiEnvelope,
  type ApiRequestError,
} from './errors'
export { takeFailure } from './failure-words'
export { safeHideLoading, whileLoading } from './overlay'
export { getPrivacySettings, PRIVACY_SETTINGS_KEY, setPersonalizedRecommendation, type PrivacySwitch } from './privacy'

const RATE_LIMIT_RETRY_DELAY_MS = 1200

const isReading = ({ method = 'GET' }: RequestOptions) => method.toUpperCase() === 'GET'
/** What a reading asks for, and what its caller takes for an answer. */
const nameOf = ({ url, data, silent401, only200 }: RequestOptions) => JSON.stringify([url, data, silent401, only200])

const toast = (title: string) => uni.showToast({ title, icon: 'none', duration: 2000 })
const isGood = (status: number) => status >= 200 && status <= 299

/** 401 in words counts only as a number of its own, not as a part of an order's. */
const saysExpired = (message = '') => message === '登录已过期，请重新登录' || /(?:^|\D)401(?:\D|$)/.test(message)

function statusError(status: number): ApiRequestError {
  if (status === 404) return createRequestError(say('notFound'), { statusCode: status })
  if (status === 403) return createRequestError(say('forbidden'), { statusCode: status })
  return createRequestError(status >= 500 ? say('serverBroke') : describeCode(status) || `HTTP ${status}`, {
    statusCode: status,
    isUnanswered: status > 500,
  })
}

export class RequestClient {
  baseURL = API_BASE_URL
  headers = { 'Content-Type': 'application/json', Accept: 'application/json' }
  timeout = 30000
  readonly errorInterceptor: ErrorInterceptor
  private readonly overlay = new LoadingOverlay()

  constructor() {
    initErrorHandler({ enableLogging: true, enableReporting: true, enableUserNotification: true })
    this.errorInterceptor = new ErrorInterceptor(this)
  }

  request<T = unknown>(options: RequestOptions): Promise<T> {
    return this._performRequest<T>(options)
  }

  get<T = unknown>(url: string, data: object = {}, silent401 = false, silentBizError = false): Promise<T> {
    return this.request<T>({ url, method: 'GET', data, silent401, silentBizError })
  }

  post<T = unknown>(url: string, data: object = {}, silent401 = false, silentBizError = false): Promise<T> {
    return this.request<T>({ url, method: 'POST', data, silent401, silentBizError })
  }

  put<T = unknown>(url: string, data: object = {}, silent401 = false, silentBizError = false): Promise<T> {
    return this.request<T>({ url, method: 'PUT', data, silent401, silentBizError })
  }

  delete<T = unknown>(url: string, data: object = {}, silent401 = false, silentBizError = false): Promise<T> {
    return this.request<T>({ url, method: 'DELETE', data, silent401, silentBizError })
  }

  /** A header that cannot be made is left out; the rest goes on. */
  getHeaders(): Record<string, string> {
    const headers: Record<string, string> = { ...this.headers }
    const add = (name: string, read: () => string) => {
      try {
        const value = read()
        if (value) headers[name] = value
      } catch {
        /* see above */
      }
    }
    add('Authorization', () => getAccessToken() && `Bearer ${getAccessToken()}`)
    add('X-Mp-Appid', getMiniProgramAppId)
    add('X-Personalized', () => (isRecommendationPersonal() ? '1' : '0'))
    add('X-Client-Platform', getClientPlatform)
    // #ifdef MP
    // Some things can be done there alone.
    add('X-Client-Host', () => 'mini-program')
    // #endif
    return headers
  }

  private async _performRequest<T>(options: RequestOptions): Promise<T> {
    const begun = Date.now()
    const wish = takeUpWish(options.url, options.data)
    const { isLook, end } = noteCall(options)
    let isLost = false
    try {
      const call = wish ? { ...options, data: wish.body } : options
      const ask = () => this.exchange<T>(call)
      const answer = await (isReading(options) && !options.changes ? readNewest(nameOf(options), ask) : ask())
      if (isReading(options)) noteAskedSize(answer, options.data)
      wish?.answered()
      return answer
    } catch (failure) {
      const error = toRequestError(failure, say('failed'))
      if (isRefusal(error)) wish?.answered()
      else if (wish && error.isUnanswered)
        Object.assign(error, { message: say(areKeysKept() ? 'inDoubt' : 'inDoubtLook'), isInDoubt: true })
      this.tellMember(error, options, { begun, isLook })
      if (error.isInDoubt || isRefused(error, REFUSED.eggsShort)) tellDoubt()
      // A wish can be sent again as it is, and the page keeps what it needs for that.
      isLost = !wish && !!error.isUnanswered
      throw error
    } finally {
      end(isLost)
    }
  }

  private async exchange<T>(options: RequestOptions): Promise<T> {
    const { method = 'GET', headers, showLoading = method.toUpperCase() !== 'GET' } = options
    const release = showLoading && !headers?.isSilent ? this.overlay.hold(say('loading')) : () => {}
    try {
      // The auth interceptor lets quiet calls through; a refresh that fails is no matter of theirs.
      if (options.silent401 && isRenewalDue() && getRefreshToken()) await renewSession().catch(() => {})
      const session = getEndedSessions()
      const response = await this.send(options)
      release()
      return await this.read<T>(options, response, session)
    } finally {
      release()
    }
  }

  private send({ url, method = 'GET', data = {}, headers, timeout = this.timeout }: RequestOptions): Promise<Response> {
    return sendRequest({ url: this.baseURL + url, method, data, header: { ...this.getHeaders(), ...headers }, timeout })
  }

  private async read<T>(options: RequestOptions, { statusCode: status, data: body }: Response, session: number): Promise<T> {
    const { url, method = 'GET' } = options
    const recover = (refusal: Omit<Refusal, 'session'>) =>
      recoverSession(options, { ...refusal, session }, () => this.exchange<T>({ ...options, retryCount: 1 }))

    if (status === 429) return this.sendOnceMore<T>(options)
    if (status === 401 && !isLoginCall(url)) return recover({})
    if (status === 401) throw createRequestError((body && body.message) || say('loginFirst'), { statusCode: status })
    if (!isGood(status)) {
      if (status >= 500) logger.error(`服务器错误 (${status}): `, withoutQuery(this.baseURL + url))
      throw statusError(status)
    }

    if (isEnvelopeSuccess(body) && !(options.only200 && Number(body.code) !== 200)) return this.unwrap<T>(body)
    if (!body) throw createRequestError(say('badAnswer'), { isUnanswered: true })
    const { code, message, data = null } = body
    if (isSessionCode(code, options) || (!isLoginCall(url) && !options.retryCount && saysExpired(message))) return recover({ body })
    logger.warn('业务校验未通过:', maskSecrets(body), `(${method} ${withoutQuery(url)})`)
    throw createRequestError(message || say('failed'), {
      statusCode: code || 400,
      bizCode: code,
      data: data && toPlainValues(data),
      isWordless: !message,
    })
  }

  private unwrap<T>(body: ApiEnvelope): T {
    noteRewards(body)
    return toPlainValues(bareAnswer(body.data as T))
  }

  private async sendOnceMore<T>(options: RequestOptions): Promise<T> {
    if (!options.retryCount) {
      await delay(RATE_LIMIT_RETRY_DELAY_MS)
      const { statusCode, data: body } = await this.send(options)
      if (isGood(statusCode) && isEnvelopeSuccess(body)) return this.unwrap<T>(body)
    }
    throw createRequestError(say('tooMany'), { statusCode: 429, isRateLimit: true })
  }

  /** One message for one failure. */
  private tellMember(error: ApiRequestError, options: RequestOptions, { begun, isLook }: { begun: number; isLook: boolean }): void {
    const { url, method = 'GET', silentFail, isSettled, silentBizError, timeout = this.timeout } = options
    const call = `${method} ${withoutQuery(url)}`
    if (silentFail) logger.warn(`[静默请求失败] ${call}:`, error.message)
    else if (error.isTimeout) logger.error(`网络请求超时(${Math.round(timeout)}ms): ${call}`)
    // Whoever is led to the login page reads why: the page that they leave can't say it in its place.
    const isForPage = isReading(options) && !(error.isSessionOver && isOpeningLogin())
    // That a page couldn't look again is no news: the member has read that there was no answer.
    const isHushed = silentFail || isSettled?.() || (isForPage && isLook)
    // These a caller cannot explain.
    const isQuiet = isHushed || (silentBizError && !isAlreadyTold(error))
    sayFailure(error, { isReading: isForPage, isQuiet, begun })
  }

  /** Resolves with the envelope's data. Uploads carry the access token only, and are not signed. */
  async uploadFile<T = unknown>(filePath: string, url: string, formData: object = {}, onProgress?: (percent: number) => void): Promise<T> {
    const release = this.overlay.hold(say('uploading'), { isWatched: false })
    try {
      const text = await new Promise<string>((resolve, reject) => {
        const token = getAccessToken()
        const task = uni.uploadFile({
          url: this.baseURL + url,
          filePath,
          name: 'file',
          formData,
          header: { Authorization: token && `Bearer ${token}`, 'Accept-Language': getLocale() },
          success: ({ data }) => resolve(data),
          fail: () => reject(createRequestError(say('uploadNetworkFailed'))),
        })
        if (onProgress) task?.onProgressUpdate?.(({ progress }) => onProgress(progress))
      })
      const body = JSON.parse(text) as ApiEnvelope<T>
      if (isEnvelopeSuccess(body)) return toPlainValues(body.data as T)
      throw createRequestError((body as ApiEnvelope | null)?.message || say('uploadFailed'))
    } catch (failure) {
      const error = toRequestError(failure, say('uploadFailed'))
      release()
      // A proxy's error page is no JSON, and what the parser says of it is for nobody.
      toast(reasonOr(error, say('uploadFailed')))
      throw error
    } finally {
      release()
    }
  }

  upload = this.uploadFile
}

export const requestClient = new RequestClient()
