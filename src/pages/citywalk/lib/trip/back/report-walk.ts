/** A walked trip counts as one ride in each sport challenge that the member may ride in. Nobody waits for it or hears of it. */
import { extractList } from '@/api/helpers'
import { challengeApi } from '@/api/modules/challenge'

const APPROVED = 1

export async function reportWalk(metres: number, trackId: string): Promise<void> {
  const km = Math.round(metres / 10) / 100
  const mine = await challengeApi.getMyChallenges(true).catch(() => [])
  for (const { challenge_id, audit_status } of extractList(mine))
    if (Number(audit_status ?? APPROVED) === APPROVED)
      await challengeApi.recordChallengeRide(String(challenge_id), km, trackId, true).catch(() => {})
}
