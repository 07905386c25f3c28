/** The time to the minute, for what begins, ends, opens or closes while a page is looked at. */
import { onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { serverNow } from '@/utils/server-time'
import { usePageTimers } from './usePageTimers'

export function useNow() {
  const now = ref(serverNow())
  const read = () => {
    now.value = serverNow()
  }
  usePageTimers().every(60_000, read)
  onShow(read)
  return now
}
