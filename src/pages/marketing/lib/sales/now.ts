/** The time to the minute, for what a list of sales says of their beginnings and ends. */
import { onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { usePageTimers } from '@/composables/usePageTimers'
import { serverNow } from '@/utils/server-time'

export function useNow() {
  const now = ref(serverNow())
  const read = () => {
    now.value = serverNow()
  }
  usePageTimers().every(60_000, read)
  onShow(read)
  return now
}
