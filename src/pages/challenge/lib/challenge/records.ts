/** Sport challenges as their pages read them, whatever a server leaves out or writes as text. */
import type { ChallengeParticipation, ChallengeProduct, ChallengeRecord } from '@/api/modules/challenge'
import { figureIn, flagIn, isPlainObject, numberOf, recordOf, withoutNulls, type Foreign } from '@/utils/fields'

/** None where nothing is said: that is no 0, which waits for an answer. */
export const signupOf = (status: unknown): number | undefined =>
  (status ?? '') === '' || Number.isNaN(Number(status)) ? undefined : Number(status)

/** Where nobody says whether another ride counts today, as many do as the challenge takes. */
const participationOf = (mine: Foreign<ChallengeParticipation>, mostADay: number) => ({
  ...withoutNulls(mine),
  distance_km: numberOf(mine.distance_km),
  checkin_days: numberOf(mine.checkin_days),
  score: numberOf(mine.score),
  today_records: numberOf(mine.today_records),
  can_record_today:
    (mine.can_record_today ?? undefined) === undefined ? numberOf(mine.today_records) < mostADay : flagIn(mine, 'can_record_today'),
})

export function challengeOf(sent: Foreign<ChallengeRecord>): ChallengeRecord {
  const { mine, participant_count, ...challenge } = withoutNulls(sent)
  const daily_punch_limit = numberOf(challenge.daily_punch_limit) || 1
  return {
    ...challenge,
    id: numberOf(challenge.id),
    min_distance_km: numberOf(challenge.min_distance_km),
    daily_punch_limit,
    need_audit: flagIn(challenge, 'need_audit') ? 1 : 0,
    my_join: flagIn(challenge, 'my_join') ? 1 : 0,
    my_audit_status: signupOf(challenge.my_audit_status),
    reward_config: recordOf(challenge.reward_config),
    ...(participant_count !== undefined && { participant_count: numberOf(participant_count) }),
    ...(isPlainObject(mine) && { mine: participationOf(mine, daily_punch_limit) }),
  } as ChallengeRecord
}

export const productOf = (sent: Foreign<ChallengeProduct>): ChallengeProduct => ({
  ...(withoutNulls(sent) as ChallengeProduct),
  score: numberOf(sent.score),
  // Nobody has said that there is none left.
  stock: figureIn(sent, 'stock') ?? Infinity,
})
