/** The daily sign-in, as all pages that know of it read it. */
import { isRefused } from '@/api/codes'
import { SIGNIN_REFUSED } from '@/api/codes/signin'
import type { SigninStatus } from '@/api/modules/signin'
import { flagIn, type Foreign } from '@/utils/fields'

/** Servers say it under several names; one that says yes is enough. */
export const isSignedToday = (status: Foreign<SigninStatus>): boolean =>
  flagIn(status, 'has_signed_today', 'today_signed', 'signed', 'is_signed_today')

/** Refused because it was done before, which is what the member wanted. */
export const isSignedAlready = (error: unknown): boolean =>
  isRefused(error, SIGNIN_REFUSED.already) || /已经?签到/.test((error as Error | null)?.message ?? '')

/** A refusal may come inside the answer, of which the client has not told; a success may say nothing. */
export const isRefusedWithin = (answer?: { code?: unknown } | null): boolean => Number(answer?.code ?? 200) !== 200
