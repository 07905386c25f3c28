/** The next member on this phone finds nothing of the last one. What a visitor did stays theirs as they log in. */
import { getOwnId, onSessionCleared, onSessionSaved } from '@/utils/auth'
import * as memberKeys from '@/subjects/members/member-keys'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

const isMembers = (key: string) => Object.values(memberKeys).some((beginning) => key.startsWith(beginning))

/** What somebody was writing as their login ran out. It waits for them out of sight, and goes as another member logs in. */
const WAITING = 'forms_waiting'
interface Waiting {
  member: number
  forms: [key: string, form: unknown][]
}

onSessionCleared((wasMember, cutOff) => {
  if (!wasMember) return
  const keys = uni.getStorageInfoSync().keys.filter(isMembers)
  const forms = keys.filter((key) => key.startsWith(memberKeys.KEPT_FORMS)).map((key) => [key, readStorageSafe<unknown>(key, {})])
  if (cutOff && forms.length) writeStorageSafe(WAITING, { member: cutOff, forms })
  keys.forEach(removeStorageSafe)
})

onSessionSaved(() => {
  const { member, forms = [] } = readStorageSafe<Partial<Waiting>>(WAITING, {})
  if (!member || !getOwnId()) return
  // What was written on meanwhile is newer.
  const missing = forms.filter(([key]) => !readStorageSafe<unknown>(key, ''))
  if (member === getOwnId()) missing.forEach(([key, form]) => writeStorageSafe(key, form))
  removeStorageSafe(WAITING)
})
