/** A round that begins by itself as soon as a member comes. Visitors play without one, and have a way to log in. */
import { ref } from 'vue'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'

export function useVisit(begin: () => unknown) {
  const isVisitor = ref(!getAccessToken())
  if (!isVisitor.value) void begin()
  onSessionChanged(() => {
    const wasVisitor = isVisitor.value
    isVisitor.value = !getAccessToken()
    if (wasVisitor && !isVisitor.value) void begin()
  })
  return { isVisitor }
}
