/** The time to the minute, for what begins, ends, opens or closes while a page is looked at. */
import { onShow } from '@dcloudio/uni-app'
import { onScopeDispose, ref } from 'vue'
import { onClockSet, serverNow } from '@/utils/server-time'
import { usePageTimers } from './usePageTimers'

export function useNow() {
  const now = ref(serverNow())
  const read = () => {
    now.value = serverNow()
  }
  usePageTimers().every(60_000, read)
  onShow(read)
  onScopeDispose(onClockSet(read))
  return now
}
