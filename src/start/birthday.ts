/** The next member on this phone has another birthday: a game would write the old one into their profile. */
import { onSessionCleared } from '@/utils/auth'
import { KEPT_BIRTHDAY } from '@/game-kit/birthday/kept'
import { removeStorageSafe } from '@/utils/storage'

onSessionCleared(() => removeStorageSafe(KEPT_BIRTHDAY))
