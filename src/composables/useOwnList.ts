/** A list of the member's own: a guest is offered the login instead, and the server is not asked. */
import { ref } from 'vue'
import { getAccessToken } from '@/utils/auth'
import { usePagedList, type PagedListOptions } from './usePagedList'

export function useOwnList<Row>(load: (page: number) => Promise<unknown>, options?: PagedListOptions<Row>) {
  const isGuest = ref(!getAccessToken())
  const look = () => {
    isGuest.value = !getAccessToken()
  }
  const list = usePagedList<Row>(async (page) => {
    look()
    // The answer may end the session.
    return isGuest.value ? [] : load(page).finally(look)
  }, options)
  return { ...list, isGuest }
}
