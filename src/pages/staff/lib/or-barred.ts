/** Figures that the server shows to others only are nothing; an answer without any means noughts. */
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { hushFailure } from '@/utils/request/failure-words'

/** Only "not allowed" says so: a range that can't be read, or a store that is gone, is a failure with words of its own. */
export async function orBarred<T extends object>(request: Promise<T | null>): Promise<(Partial<T> & { is_open: true }) | undefined> {
  try {
    return { ...bodyOf(((await request) ?? {}) as T), is_open: true }
  } catch (error) {
    if (!isRefused(error, REFUSED.notAllowed)) throw error
    hushFailure()
    return undefined
  }
}
