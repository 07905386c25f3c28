/** The member's login session in storage; nothing else writes it. */
import { REFUSED, SESSION_OVER } from '@/api/codes'
import type { SessionBundle, UserInfo } from '@/api/modules/session'
import { API_BASE_URL, getRequestFunction, logRequestUnavailable, REQUEST_UNAVAILABLE_MESSAGE } from '@/utils/build-env'
import { logger } from '@/utils/log'
import { callPlatform } from '@/utils/platform'
import { isEnvelopeSuccess, isRefusal } from '@/utils/request/errors'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { getDeviceId, isSignedToken, storeScrambled, scrambleToken, unscrambleToken } from './tokens'

const TOKEN_KEY = 'auth_token'
const REFRESH_KEY = 'auth_refresh_token'
const USER_KEY = 'auth_user_info'
const EXPIRE_KEY = 'auth_token_expire'

const DEFAULT_LIFETIME = 604800
const SOON = 24 * 3600 * 1000
/** Some servers renew for an hour or two: each call would ask for the next renewal. There the second half of that time is soon. */
let soon = SOON
export const noteRenewedFor = (seconds = DEFAULT_LIFETIME) => void (soon = Math.min(SOON, seconds * 500))

let memoryToken = ''
let version = 0
let ended = 0
const savedListeners = new Set<() => unknown>()
type OnCleared = (wasMember: boolean, cutOff: number) => void
const clearedListeners = new Set<OnCleared>()

export const setMemoryToken = (token: string) => void (memoryToken = token)

/** Rises at each login, refresh and logout, so that a screen notices them. */
export const getSessionVersion = () => version

/** Rises only at the end of a session: what was asked before belongs to a member who has left. */
export const getEndedSessions = () => ended

let wasByChoice = false
/** Whether the last member left by their own word: nothing of theirs may come after that. */
export const hasLeft = () => wasByChoice

/** For services that follow the member: runs soon after each login and refresh. A failure is the listener's own. */
export const onSessionSaved = (listener: () => unknown) => void savedListeners.add(listener)

/**
 * Stores and services that hold something of the member drop it here. Each login begins with it too: `wasMember` tells whether
 * anybody was logged in, and `cutOff` who didn't ask to leave, and may be back in a minute. Returns the way to stop listening.
 */
export function onSessionCleared(listener: OnCleared): () => void {
  clearedListeners.add(listener)
  return () => clearedListeners.delete(listener)
}

/** Where the device has no room, or a browser keeps nothing, a session lasts as long as the app is open. */
const unkept = new Map<string, unknown>()
function write(key: string, value: unknown): void {
  unkept.delete(key)
  if (!writeStorageSafe(key, value)) unkept.set(key, value)
}
const read = (key: string): unknown => unkept.get(key) ?? readStorageSafe<unknown>(key, '')
const readText = (key: string) => String(read(key))

export function getAccessToken(): string {
  const stored = readText(TOKEN_KEY)
  if (!stored) return memoryToken
  const token = unscrambleToken(stored, TOKEN_KEY)
  if (token) return token
  if (!isSignedToken(stored)) return memoryToken
  storeScrambled(TOKEN_KEY, stored)
  return stored
}

export const getRefreshToken = () => unscrambleToken(readText(REFRESH_KEY), REFRESH_KEY)

export function isTokenExpiringSoon(): boolean {
  const expire = Number(readText(EXPIRE_KEY))
  return expire > 0 && expire - Date.now() < soon
}

export function saveSession(token: string, userInfo: unknown, expiresIn = DEFAULT_LIFETIME, refreshToken = ''): void {
  write(TOKEN_KEY, scrambleToken(token))
  if (refreshToken) write(REFRESH_KEY, scrambleToken(refreshToken))
  write(USER_KEY, userInfo)
  write(EXPIRE_KEY, Date.now() + expiresIn * 1000)
  getDeviceId()
  version += 1
  for (const listener of savedListeners)
    Promise.resolve()
      .then(listener)
      .catch(() => {})
}

export function clearSession({ isByChoice = false } = {}): void {
  const wasMember = !!getAccessToken()
  const cutOff = isByChoice ? 0 : getOwnId()
  if (wasMember) wasByChoice = isByChoice
  for (const key of [TOKEN_KEY, USER_KEY, EXPIRE_KEY, REFRESH_KEY]) removeStorageSafe(key)
  unkept.clear()
  memoryToken = ''
  version += 1
  ended += 1
  for (const listener of [...clearedListeners]) {
    try {
      listener(wasMember, cutOff)
    } catch (error) {
      logger.error('清除会话后的步骤失败:', error)
    }
  }
}

/** The server answered without a new token, for whatever reason. As long as the old one serves, nothing is lost. */
export class RenewalRefused extends Error {}

/** The server's word that this session is over, unlike a network that failed. */
export class SessionRefused extends RenewalRefused {}

/** The login is over or not allowed, or the member is gone. */
const REFUSALS = [
  ...SESSION_OVER,
  REFUSED.accountBlocked,
  REFUSED.accountInactive,
  REFUSED.loginExpired,
  REFUSED.renewalExpired,
  REFUSED.memberMissing,
]

const isGood = (code: unknown) => /^(?:0|2\d\d)$/.test(String(code))

/** A server that is busy, and whoever else answers in its place, has not judged the token. */
const isJudged = (code: unknown) => isRefusal({ bizCode: code }) && Number(code) !== REFUSED.notThere

/** Goes straight to the platform: the request client would show an overlay and a message for a refresh nobody asked for. */
export async function refreshAccessToken(refreshToken = ''): Promise<SessionBundle> {
  const refresh_token = refreshToken || getRefreshToken()
  if (!refresh_token) {
    clearSession()
    throw new SessionRefused('缺少刷新Token')
  }
  if (!getRequestFunction()) {
    logRequestUnavailable()
    throw new Error(REQUEST_UNAVAILABLE_MESSAGE)
  }
  const { statusCode, data } = (await callPlatform('request', {
    url: `${API_BASE_URL}/auth/refresh-token`,
    method: 'POST',
    data: { refresh_token },
    header: { 'Content-Type': 'application/json' },
  })) as unknown as { statusCode: number; data?: { code?: unknown; message?: string; data: SessionBundle } }
  // Not every server gives its good answers a code.
  if (isGood(statusCode) && (isGood(data?.code) || (data?.data && isEnvelopeSuccess(data)))) return data!.data
  const message = data?.message || '刷新Token失败'
  if (statusCode === 401 || REFUSALS.includes(Number(data?.code))) throw new SessionRefused(message)
  // Also a wrong clock is refused like this, so that it doesn't end a session by itself.
  throw isJudged(statusCode) && isJudged(data?.code) ? new RenewalRefused(message) : new Error(message)
}

/** Some records name the `id` of the member `user_id`. */
export function getStoredUserInfo(): UserInfo | null {
  const stored = (read(USER_KEY) || null) as (UserInfo & { user_id?: number }) | null
  return stored?.user_id && !stored.id ? { ...stored, id: stored.user_id } : stored
}

/** 0 for a visitor. */
export const getOwnId = (): number => Number(getStoredUserInfo()?.id) || 0

export function updateStoredUserInfo(patch: Partial<UserInfo> = {}): UserInfo | null {
  const stored = getStoredUserInfo()
  if (!stored || typeof stored !== 'object') return null
  const merged = { ...stored, ...patch }
  write(USER_KEY, merged)
  return merged
}
