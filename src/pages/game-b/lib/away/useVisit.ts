/**
 * A round that begins by itself as soon as a member comes, or once there is a connection. Visitors play without one, and have
 * a way to log in.
 *   const visit = useVisit()
 *   const round = useGameRound('duck_garden', { onOffline: visit.onOffline })
 *   visit.open(begin)                 and `visit.tryAgain()` when the server has answered something
 */
import { ref } from 'vue'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'

export function useVisit() {
  const isVisitor = ref(!getAccessToken())
  let isCutOff = false
  let begin: () => unknown = () => {}

  function open(how: () => unknown) {
    begin = how
    if (!isVisitor.value) void begin()
  }
  function tryAgain() {
    if (!isCutOff || isVisitor.value) return
    isCutOff = false
    void begin()
  }
  onSessionChanged(() => {
    const wasVisitor = isVisitor.value
    isVisitor.value = !getAccessToken()
    if (wasVisitor && !isVisitor.value) void begin()
  })
  return { isVisitor, open, tryAgain, onOffline: () => void (isCutOff = true) }
}
