/** The stages of the reunion relay: the phone plays by them, and the server tells a won one by the member's own score. */

/** What the team needs, in points. */
export const relayTarget = (stage: number): number => 500 + 200 * (stage - 1)
export const relaySeconds = (stage: number): number => Math.min(200, 90 + 10 * stage)

/** Those who run along from the start. */
export const RELAY_TEAM = 8
/** One more joins after each hundred points of the member's own, and brings some. */
export const PARTNER = { every: 100, points: 50 }
export const partnersFor = (ownScore: number): number => Math.floor(ownScore / PARTNER.every)
export const relayTeamScore = (ownScore: number): number => ownScore + PARTNER.points * partnersFor(ownScore)

/** The own score that wins a stage; points come in tens. */
export function relayOwnTarget(stage: number): number {
  let ownScore = 0
  while (relayTeamScore(ownScore) < relayTarget(stage)) ownScore += 10
  return ownScore
}
