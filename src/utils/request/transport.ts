/** One call over the platform's request function: sent safely, answered in time, or failed in words for a member. */
import { getRequestFunction, logRequestUnavailable, REQUEST_UNAVAILABLE_MESSAGE } from '@/utils/build-env'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { isSafeAddress } from '@/utils/request-guard/transport'
import { learnOfKeys } from '@/utils/request-key'
import { tellAnswer } from './answers'
import { createRequestError, toRequestError, type ApiEnvelope, type ApiRequestError } from './errors'

const say = textsOf('request')
const REQUEST_FUNCTION_WAIT_MS = 400

export interface Response {
  statusCode: number
  header?: unknown
  data?: ApiEnvelope | ''
}
interface Call {
  url: string
  method: string
  data: object
  header: object
  timeout: number
}

export const delay = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Some hosts add the function a moment after the start. */
async function findRequestFunction() {
  const started = Date.now()
  let request = getRequestFunction()
  while (!request && Date.now() - started < REQUEST_FUNCTION_WAIT_MS) {
    await delay(60)
    request = getRequestFunction()
  }
  if (request) return request
  logRequestUnavailable()
  throw createRequestError(REQUEST_UNAVAILABLE_MESSAGE, { isApiUnavailable: true })
}

/** The platform's own words help a log, not a member. */
function explain(failure: unknown): ApiRequestError {
  const error = Object.assign(toRequestError(failure, say('networkFailed')), { isUnanswered: true })
  logger.error('网络请求错误详情:', error.message)
  if (/timeout/i.test(error.message)) return Object.assign(error, { message: say('timeout'), isTimeout: true })
  return Object.assign(error, { isOffline: true }, error.message.startsWith('request:fail') && { message: say('offline') })
}

/** Platforms would write a value that is not there as an empty one, or as the word "undefined". */
const asQuery = (data: object) => Object.fromEntries(Object.entries(data).filter(([, value]) => value !== undefined && value !== null))

export async function sendRequest(call: Call): Promise<Response> {
  const request = await findRequestFunction()
  if (!isSafeAddress(call.url))
    throw createRequestError(say('insecure'), { code: 'INSECURE_TRANSPORT', url: /^[^/]*\/\/[^/]*/.exec(call.url)?.[0] ?? '' })

  let timer: ReturnType<typeof setTimeout> | undefined
  const answer = new Promise<Response | undefined>((resolve, reject) => {
    timer = setTimeout(() => reject(new Error('timeout')), call.timeout)
    request({ ...call, data: call.method === 'GET' ? asQuery(call.data) : call.data, success: resolve, fail: reject })
  })
  const response = await answer
    .catch((failure) => {
      throw explain(failure)
    })
    .finally(() => clearTimeout(timer))
  if (response?.statusCode) {
    tellAnswer()
    learnOfKeys(response.header)
    return response
  }
  logger.error('服务器无响应，请求结果:', response)
  throw createRequestError(say('noAnswer'), { isUnanswered: true })
}
