/** The next member on this phone finds nothing of the last one. What a visitor did stays theirs as they log in. */
import { onSessionCleared } from '@/utils/auth'
import * as memberKeys from '@/subjects/members/member-keys'
import { removeStorageSafe } from '@/utils/storage'

const isMembers = (key: string) => Object.values(memberKeys).some((beginning) => key.startsWith(beginning))

onSessionCleared((wasMember) => {
  if (wasMember) uni.getStorageInfoSync().keys.filter(isMembers).forEach(removeStorageSafe)
})
