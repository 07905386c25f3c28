/** Figures that the server shows to others only are nothing; an answer without any means noughts. */
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'

export async function orBarred<T extends object>(request: Promise<T | null>): Promise<(Partial<T> & { is_open: true }) | undefined> {
  const answer = await orMissing(
    request.then((found) => found ?? {}),
    REFUSED.notAllowed,
  )
  return answer && { ...bodyOf(answer as T), is_open: true }
}
