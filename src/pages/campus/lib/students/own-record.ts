import { getAccessToken } from '@/utils/auth'
import { isSilent401 } from '@/utils/request/errors'

/** What the server says of the member. `guest` is for who has no session, or one that has ended; any other failure is one. */
export async function ownRecord<T, Guest>(read: () => Promise<T>, guest: Guest): Promise<T | Guest> {
  if (!getAccessToken()) return guest
  try {
    return await read()
  } catch (error) {
    if (isSilent401(error as Error)) return guest
    throw error
  }
}
