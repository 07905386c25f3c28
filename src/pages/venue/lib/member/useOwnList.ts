/** A list of the member's own: a guest is offered the login instead, and the server is not asked. */
import { ref } from 'vue'
import { onSessionChanged } from '@/composables/useSessionChange'
import { usePagedList, type PagedListOptions } from '@/composables/usePagedList'
import { getAccessToken } from '@/utils/auth'

export function useOwnList<Row>(load: (page: number) => Promise<unknown>, options?: PagedListOptions<Row>) {
  const isGuest = ref(!getAccessToken())
  const list = usePagedList<Row>(async (page) => {
    try {
      return getAccessToken() ? await load(page) : { list: [] }
    } finally {
      isGuest.value = !getAccessToken()
    }
  }, options)
  onSessionChanged(list.reset)
  return { ...list, isGuest }
}
