/** The birthday that fortune games ask for once: the one of the member's profile, or else what they said last. */
import { gameApi, type CapturedProfile } from '@/api/modules/game'
import { useUserStore } from '@/stores/user'
import { KEPT_BIRTHDAY } from '@/subjects/members/member-keys'
import { getAccessToken } from '@/utils/auth'
import { normalizeBirthday } from '@/game-kit/birthday/zodiac'
import { logger } from '@/utils/log'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

function inProfile(): string {
  try {
    return normalizeBirthday(useUserStore().userInfo.birthday)
  } catch {
    return ''
  }
}

export const getProfileBirthday = (): string => inProfile() || normalizeBirthday(readStorageSafe<unknown>(KEPT_BIRTHDAY, ''))

/** Tells the server, and remembers what it recorded; what a visitor says stays on the device. Never rejects: the game goes on without it. */
export async function captureProfileBirthday(birthday: unknown, gameType: string): Promise<CapturedProfile | undefined> {
  const day = normalizeBirthday(birthday)
  if (!day) return undefined
  if (!getAccessToken()) {
    writeStorageSafe(KEPT_BIRTHDAY, day)
    return undefined
  }
  try {
    const answer = await gameApi.captureProfile({ birthday: day, game_type: gameType })
    const recorded = normalizeBirthday(answer?.birthday || day)
    if (recorded) writeStorageSafe(KEPT_BIRTHDAY, recorded)
    return answer ?? undefined
  } catch (error) {
    logger.warn('生日没有记下:', error)
    return undefined
  }
}

/** Whether the profile now knows this very day: asked about a friend's birthday, it keeps the member's own. */
export const isBirthdayNoted = (answer: CapturedProfile | undefined, askedDay: string): boolean =>
  !!(answer?.zodiac || answer?.birthday_written) && normalizeBirthday(answer.birthday || askedDay) === normalizeBirthday(askedDay)
