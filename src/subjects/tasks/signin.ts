/** The daily sign-in, as all pages that know of it read it. */
import type { SigninStatus } from '@/api/modules/signin'
import type { Foreign } from '@/utils/fields'

/** Servers say it under several names; one that says yes is enough. */
export const isSignedToday = (status: Foreign<SigninStatus>): boolean =>
  !!(status.has_signed_today || status.today_signed || status.signed || status.is_signed_today)
