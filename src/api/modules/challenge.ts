import type { Id } from '@/api/types'
import { getAccessToken } from '@/utils/auth'
import { API_BASE_URL, getMiniProgramAppId } from '@/utils/build-env'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** Nobody asked for it, so nobody hears that it failed. */
const QUIET = { silent401: true, silentFail: true, showLoading: false } as const

/** What a run counts for in a challenge, and what it brought. */
export interface ChallengeRide {
  distance_km: number
  /** Points in the challenge. */
  score: number
  /** Gold eggs. */
  integral: number
  challenge_progress: object
  message: string
}

/** Sport challenges. */
export const challengeApi = {
  recordChallengeRide: (challengeId: Id, distanceKm: number, clientTrackId = '', isQuiet = false): Promise<ChallengeRide> =>
    requestClient.request({
      url: encodePath`/challenge/${challengeId}/ride`,
      method: 'POST',
      data: { distance_km: distanceKm, client_track_id: clientTrackId },
      ...(isQuiet && QUIET),
    }),
  getMyChallenges: (isQuiet = false) => requestClient.request({ url: '/challenge/my', ...(isQuiet && QUIET) }),
}

/** Lists and details are public: a token that the server refuses must not keep a reader out. */
export async function getChallengeJson<T = unknown>(path: string, query: object = {}): Promise<T> {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== '')
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
  const address = API_BASE_URL + path + (pairs.length ? `?${pairs.join('&')}` : '')
  try {
    return await rawGetJson<T>(address, true)
  } catch (error) {
    const { statusCode, businessCode } = error as { statusCode?: number; businessCode?: number | string }
    if (statusCode === 401 || Number(businessCode) === 401) return rawGetJson<T>(address, false)
    throw error
  }
}

export async function rawGetJson<T = unknown>(address: string, withToken: boolean): Promise<T> {
  const answer = await callPlatform('request', { url: address, method: 'GET', timeout: 15000, header: buildRawHeaders(withToken) }).catch(
    (failure) => {
      throw new Error(failure?.errMsg || 'request failed')
    },
  )
  const { code, message, data } = (answer.data ?? {}) as { code?: number | string; message?: string; data?: T }
  if (answer.statusCode !== 200 || code !== 200)
    throw Object.assign(new Error(message || `HTTP ${answer.statusCode}`), { statusCode: answer.statusCode, businessCode: code })
  return data as T
}

export function buildRawHeaders(withToken: boolean): Record<string, string> {
  const headers: Record<string, string> = { Accept: 'application/json' }
  const add = (name: string, read: () => string) => {
    try {
      const value = read()
      if (value) headers[name] = value
    } catch {
      // The server answers without it too.
    }
  }
  if (withToken) add('Authorization', () => getAccessToken() && `Bearer ${getAccessToken()}`)
  add('X-Mp-Appid', getMiniProgramAppId)
  return headers
}
