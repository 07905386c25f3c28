/** Why a call of the staff failed, in the words of the page. */
import { isRefused, REFUSED, SESSION_OVER } from '@/api/codes'
import { reasonOr } from '@/utils/request'

export interface FailureWords {
  /** Nobody with that account, or behind that code, works there. */
  noStaff?: string
  /** The account works for several brands. */
  several?: string
  sessionOver: string
  failed: string
}

/** The account works for several brands, and nobody said for which one it asks. */
export const isForSeveral = (error: unknown): boolean => isRefused(error, REFUSED.conflict)

export function reasonFor(error: unknown, { noStaff, several, sessionOver, failed }: FailureWords): string {
  if (noStaff && isRefused(error, REFUSED.notAllowed)) return noStaff
  if (several && isForSeveral(error)) return several
  return isRefused(error, ...SESSION_OVER) ? sessionOver : reasonOr(error, failed)
}
