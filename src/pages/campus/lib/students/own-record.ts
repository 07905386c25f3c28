import { getAccessToken } from '@/utils/auth'
import { isRefusal, isSilent401 } from '@/utils/request/errors'

/**
 * What the server says of the member. `guest` is for who has no session, or one that has ended, `unknown` for whom it
 * refuses to speak of or knows nothing yet; any other failure is one.
 */
export async function ownRecord<T, Guest>(read: () => Promise<T>, guest: Guest, unknown?: Guest): Promise<T | Guest> {
  if (!getAccessToken()) return guest
  try {
    return (await read()) ?? unknown ?? ({} as T)
  } catch (error) {
    if (isSilent401(error as Error)) return guest
    if (unknown && isRefusal(error)) return unknown
    throw error
  }
}
