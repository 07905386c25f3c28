/** The birthday that fortune games ask for once: the one of the member's profile, or else what they said last. */
import { gameApi, type CapturedProfile } from '@/api/modules/game'
import { useUserStore } from '@/stores/user'
import { getAccessToken } from '@/utils/auth'
import { normalizeBirthday } from '@/utils/game-birthday/zodiac'
import { logger } from '@/utils/log'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const KEY = 'velquor_profile_birthday'

function inProfile(): string {
  try {
    return normalizeBirthday(useUserStore().userInfo.birthday)
  } catch {
    return ''
  }
}

export const getProfileBirthday = (): string => inProfile() || normalizeBirthday(readStorageSafe<unknown>(KEY, ''))

/** Tells the server, and remembers what it recorded; what a visitor says stays on the device. Never rejects: the game goes on without it. */
export async function captureProfileBirthday(birthday: unknown, gameType: string): Promise<CapturedProfile | undefined> {
  const wanted = normalizeBirthday(birthday)
  if (!wanted) return undefined
  if (!getAccessToken()) {
    writeStorageSafe(KEY, wanted)
    return undefined
  }
  try {
    const answer = await gameApi.captureProfile({ birthday: wanted, game_type: gameType })
    if (!answer) return undefined
    const recorded = normalizeBirthday(answer.birthday || wanted)
    if (recorded) writeStorageSafe(KEY, recorded)
    return answer
  } catch (error) {
    logger.warn('生日没有记下:', error)
    return undefined
  }
}
