/** Who brought this member here, and the code with which this member brings others. */
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { t } from '@/utils/i18n'
import { appendQuery } from '@/utils/query'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

export * from './activity'

const CODE_KEY = 'invite_code'
const HOME = '/pages/home/index'
const LONGEST_CODE = 40

function codeIn(value: unknown): string {
  const code = String(value || '')
  return code.length > LONGEST_CODE ? '' : code
}

export const getStoredInviteCode = (): string => codeIn(readStorageSafe<unknown>(CODE_KEY, ''))

/** Somebody has joined with it, or it is nobody's: the next one may take its place. */
export const dropInviteCode = (): void => removeStorageSafe(CODE_KEY)

/** The first code stays until somebody joins, unless it is to be replaced: members need none. The answer is the one of this visit. */
export function captureInviteCode(
  options?: { invite_code?: unknown; query?: { invite_code?: unknown } | string | null } | null,
  replaces = false,
): string {
  const { query } = options ?? {}
  const code = codeIn(options?.invite_code || (typeof query === 'object' && query?.invite_code))
  const stored = getStoredInviteCode()
  if (!code || (stored && !replaces) || getAccessToken()) return code || stored
  writeStorageSafe(CODE_KEY, code)
  return code
}

export const getInviteCode = (): string => getStoredUserInfo()?.invite_code || getStoredInviteCode()

const codeQuery = () => {
  const code = getInviteCode()
  return code && `invite_code=${encodeURIComponent(code)}`
}

export const appendInviteCode = (path = HOME): string => appendQuery(path, codeQuery())

export interface ShareMenuOptions {
  title?: string
  path?: string
  imageUrl?: string
}

/** The handlers that a page gives to the platform. The code is read when the member shares: they may log in until then. */
export function buildShareMenu({ title, path = HOME, imageUrl = '' }: ShareMenuOptions = {}) {
  const titleOr = () => title ?? t('invite.shareTitle')
  return {
    onShareAppMessage: () => ({ title: titleOr(), path: appendInviteCode(path), imageUrl }),
    onShareTimeline: () => ({ title: titleOr(), query: codeQuery(), imageUrl }),
  }
}
