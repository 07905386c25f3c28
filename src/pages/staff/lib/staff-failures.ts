/** Why a call of the staff failed, in the words of the page. */
import { reasonOr, type ApiRequestError } from '@/utils/request'

export interface FailureWords {
  /** Nobody with that account, or behind that code, works there. */
  noStaff?: string
  /** The account works for several brands. */
  several?: string
  sessionOver: string
  failed: string
}

const codeOf = (error: unknown): number => {
  const { statusCode, bizCode } = (error ?? {}) as ApiRequestError
  return Number(statusCode || bizCode || 0)
}
/** The account works for several brands, and nobody said for which one it asks. */
export const isForSeveral = (error: unknown): boolean => codeOf(error) === 409

export function reasonFor(error: unknown, { noStaff, several, sessionOver, failed }: FailureWords): string {
  const code = codeOf(error)
  if (code === 403 && noStaff) return noStaff
  if (code === 409 && several) return several
  return [401, 10001, 10002].includes(code) ? sessionOver : reasonOr(error, failed)
}
